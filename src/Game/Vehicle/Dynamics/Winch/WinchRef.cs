namespace Vostrane.Game;

/// <summary>Marks where a winch sits on a vehicle or a part; the rope leaves it at this very place.</summary>
public sealed class WinchRef : Component
{
    /// <summary>Place of the winch's model.</summary>
    [LevelValue]
    public GameObject? ModelPos;

    /// <summary>Extra pieces of the winch's model hang on its place instead of moving with it.</summary>
    public bool useModelPosAsParent { get; private set; }

    /// <summary>The winch needs a bracket up to the vehicle's frame.</summary>
    public bool hangsLow;

    /// <summary>Object hidden while the rope is attached, such as a hook that is parked here.</summary>
    public GameObject? ToHideWhenWinchConnected { get; private set; }
}
