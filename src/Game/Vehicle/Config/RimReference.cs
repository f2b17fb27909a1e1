namespace Vostrane.Game;

/// <summary>Parts of a rim model, and the place of its beadlock ring.</summary>
public class RimReference : Component
{
    [LevelValue]
    public MeshRenderer? RimRenderer;
    public MeshRenderer? SpokesRenderer { get; private set; }

    /// <summary>Blurred spokes, shown in place of the real ones while the wheel spins.</summary>
    public MeshRenderer? SpokesSpinRenderer;

    [LevelValue]
    public MeshRenderer? RimCenterRenderer;

    /// <summary>Paintable rim: it takes the build's rim paint, which makes it half as dear again.</summary>
    [LevelValue]
    public bool hasPaintableMat;

    /// <summary>Metres to the left on a left wheel, to the right on a right one.</summary>
    public float beadlockOffset { get; private set; }
}
