namespace Vostrane.Game;

/// <summary>Marks where a winch sits on a vehicle or a part; the rope leaves it at this very place.</summary>
public sealed class WinchRef : Component
{
    /// <summary>Object that marks the position of the winch's model.</summary>
    [LevelValue]
    public GameObject? ModelPos;

    /// <summary>
    /// Whether extra pieces of the winch's model are attached to its position marker instead of moving with the model.
    /// </summary>
    public bool useModelPosAsParent { get; private set; }

    /// <summary>Whether the winch hangs so low that it needs a bracket up to the vehicle's frame.</summary>
    public bool hangsLow;

    /// <summary>Object hidden while the rope is attached, such as a hook that is parked here.</summary>
    public GameObject? ToHideWhenWinchConnected { get; private set; }
}
