namespace Vostrane.Game;

/// <summary>Marks where a winch sits on a vehicle or a part; the rope leaves it at this very place.</summary>
public sealed class WinchRef : Component
{
    /// <summary>Object that marks the position of the winch's model.</summary>
    [LevelValue]
    public GameObject? ModelPos;

    /// <summary>Whether the winch hangs so low that it needs a bracket up to the vehicle's frame.</summary>
    public bool hangsLow;
}
