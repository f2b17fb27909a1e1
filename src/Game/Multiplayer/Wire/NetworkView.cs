namespace Vostrane.Game;

/// <summary>Network identity of an object in a room: its id and its owner. Remote calls and states are sent through it.</summary>
public sealed partial class NetworkView : Component
{
    public enum Targets
    {
        Owner,
        Others,
        All,

        // Runs the call in the games of all other players, and also of those who join later.
        OthersBuffered,
        AllBuffered,
    }

    /// <summary>
    /// Size of each player's range of view ids. The first id of a range isn't used, so player 2 has the ids 2001 to 2999.
    /// </summary>
    public const int IdsPerPlayer = 1000;

    static readonly Dictionary<int, NetworkView> known = [];

    /// <summary>The object's id, the same in all games of the room; 0 outside of rooms.</summary>
    public int viewId
    {
        get;
        set
        {
            if (known.GetValueOrDefault(field) == this)
                known.Remove(field);
            field = value;
            if (value > 0)
                known[value] = this;
        }
    }

    // Number of the player who owns the object; 0 for the room itself, for which its master acts.
    public int owner;
    public int creator;
    public string ownerName = "";

    /// <summary>Components whose state is sent to the other players all the time.</summary>
    public readonly List<IObserved> ObservedComponents = [];

    /// <summary>Raised for every remote call that this object sends.</summary>
    public event Action<string, Targets, object[]>? Called;

    public static NetworkView? Find(int viewId) => known.GetValueOrDefault(viewId).Living();

    /// <summary>Whether a player may use this id for a new object: it must be in his range, and not in use.</summary>
    internal static bool IsFree(int viewId, int creator) =>
        viewId > 0 && viewId / IdsPerPlayer == creator && Find(viewId) == null;

    /// <summary>All objects with a network identity, in no particular order.</summary>
    public static NetworkView[] All => [.. known.Values.Where(static view => view != null)];

    public bool IsMine =>
        Membership.Current is { } room && (owner == 0 ? room.IsMaster : owner == room.myActor);

    protected override void OnDestroyed() => viewId = 0;
}
