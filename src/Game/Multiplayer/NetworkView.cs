namespace Vostrane.Game;

/// <summary>What a room knows of an object: whose it is, and the way on which its messages go.</summary>
public sealed class NetworkView : Component
{
    public enum Targets
    {
        Owner,
        Others,
        All,
    }

    public int viewId;

    // Numbers of players in the room.
    public int owner;
    public int creator;
    public string ownerName = "";

    /// <summary>Whose state the connection sends along, in this order.</summary>
    public readonly List<IObserved> ObservedComponents = [];

    /// <summary>Hears every message that leaves here; the connection to the room carries them on.</summary>
    public event Action<string, Targets, object[]>? Called;

    public bool IsMine =>
        MultiplayerManager.instance != null && owner == MultiplayerManager.instance.myActor;

    /// <summary>Has a routine of this object run by other players.</summary>
    public void Call(string routine, Targets to, params object[] values) =>
        Called?.Invoke(routine, to, values);

    /// <summary>Fills a stream with the object's state, or takes the state from one that its owner has filled.</summary>
    public void Serialize(RoomStream stream)
    {
        ObservedComponents.RemoveAll(static observed => observed is Component part && part == null);
        foreach (IObserved observed in ObservedComponents)
            observed.Serialize(stream);
    }
}
