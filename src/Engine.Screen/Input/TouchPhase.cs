namespace Vostrane.Engine;

/// <summary>What a finger does in this frame.</summary>
public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    None,
}
