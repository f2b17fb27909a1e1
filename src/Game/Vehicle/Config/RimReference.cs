namespace Vostrane.Game;

/// <summary>References to the parts of a rim model, and the position of its beadlock ring.</summary>
public class RimReference : Component
{
    [LevelValue]
    public MeshRenderer? RimRenderer;
    public MeshRenderer? SpokesRenderer { get; private set; }

    /// <summary>Blurred spokes, shown in place of the real ones while the wheel spins.</summary>
    public MeshRenderer? SpokesSpinRenderer;

    [LevelValue]
    public MeshRenderer? RimCenterRenderer;

    /// <summary>Whether the rim takes the build's rim colour; such rims cost half as much again.</summary>
    [LevelValue]
    public bool hasPaintableMat;

    /// <summary>
    /// Offset of the beadlock ring in metres away from the vehicle: to the left on a left wheel, to the right on a right one.
    /// </summary>
    public float beadlockOffset { get; private set; }
}
