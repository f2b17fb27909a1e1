namespace Vostrane.Game;

/// <summary>On each beadlock model: its ring.</summary>
public class BeadlockRef : Component
{
    public MeshRenderer? MainRenderer;

    /// <summary>Takes the build's beadlock paint.</summary>
    public bool hasPaintableMat;
}
