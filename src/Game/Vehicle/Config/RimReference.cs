namespace Vostrane.Game;

/// <summary>References to the parts of a rim model.</summary>
public class RimReference : Component
{
    [LevelValue]
    public MeshRenderer? RimRenderer;

    /// <summary>Blurred spokes, shown in place of the real ones while the wheel spins.</summary>
    public MeshRenderer? SpokesSpinRenderer;

    [LevelValue]
    public MeshRenderer? RimCenterRenderer;

    /// <summary>
    /// Whether the rim is painted in the rim colour that the player chooses for his build. Such rims cost 1.5 times as much.
    /// </summary>
    [LevelValue]
    public bool hasPaintableMat;
}
