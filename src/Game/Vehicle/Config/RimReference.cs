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

    /// <summary>Whether the rim takes the build's rim colour; such rims cost half as much again.</summary>
    [LevelValue]
    public bool hasPaintableMat;
}
