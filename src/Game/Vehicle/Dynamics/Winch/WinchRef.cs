namespace Vostrane.Game;

/// <summary>Marks where a winch sits on a vehicle or a part, and where its rope begins.</summary>
public sealed class WinchRef : Component
{
    /// <summary>Object that marks the position of the winch's model.</summary>
    [LevelValue]
    public GameObject? ModelPos;

    /// <summary>Whether the winch hangs so low that it needs a bracket up to the vehicle's frame.</summary>
    public bool hangsLow;
}
