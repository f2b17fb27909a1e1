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

    /// <summary>Hears every message that leaves here; the connection to the room carries them on.</summary>
    public event Action<string, Targets, object[]>? Called;

    public bool IsMine =>
        MultiplayerManager.instance != null && owner == MultiplayerManager.instance.myActor;

    /// <summary>Has a routine of this object run by other players.</summary>
    public void Call(string routine, Targets to, params object[] values) =>
        Called?.Invoke(routine, to, values);
}
