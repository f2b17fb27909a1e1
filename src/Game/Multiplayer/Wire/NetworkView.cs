namespace Vostrane.Game;

/// <summary>An object's identity in a room: its id and its owner, and the way on which its messages go.</summary>
public sealed partial class NetworkView : Component
{
    public enum Targets
    {
        Owner,
        Others,
        All,

        // Sends to the others now, and to players who join later.
        OthersBuffered,
        AllBuffered,
    }

    /// <summary>View ids of one player; the first of them are his number times this.</summary>
    public const int IdsPerPlayer = 1000;

    static readonly Dictionary<int, NetworkView> known = [];

    /// <summary>The object's id, the same in all games of the room; 0 without a room.</summary>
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

    // Numbers of players in the room; 0 is the room itself, for which its master acts.
    public int owner;
    public int creator;
    public string ownerName = "";

    /// <summary>Components whose state the connection sends along.</summary>
    public readonly List<IObserved> ObservedComponents = [];

    /// <summary>Fires for every message sent from here.</summary>
    public event Action<string, Targets, object[]>? Called;

    public static NetworkView? Find(int viewId) => known.GetValueOrDefault(viewId).Living();

    /// <summary>Whether an object of a player may get this id: it is one of his, and nothing has it.</summary>
    internal static bool IsFree(int viewId, int creator) =>
        viewId > 0 && viewId / IdsPerPlayer == creator && Find(viewId) == null;

    /// <summary>All objects of the room, in no order.</summary>
    public static NetworkView[] All => [.. known.Values.Where(static view => view != null)];

    public bool IsMine =>
        Membership.Current is { } room && (owner == 0 ? room.IsMaster : owner == room.myActor);

    protected override void OnDestroyed() => viewId = 0;
}
