namespace Vostrane.Game;

/// <summary>
/// Sends the trees and stones that this vehicle has knocked over to the other players, and lets those fall here that others
/// report.
/// </summary>
public sealed class FelledTrees : Component, ITreeFeller
{
    /// <summary>
    /// Seconds between two messages that tell the other players about felled trees, and the greatest number of trees in one
    /// message.
    /// </summary>
    const float Pause = 0.3f;
    const int MostAtOnce = 32;

    /// <summary>
    /// Limits for trees and stones that another player's game reports as knocked over. Reach: greatest distance in metres
    /// from where one stood to where it lies, and JustFell the same while it still moves. Near: greatest distance in metres
    /// from where it stood to that player's vehicle. Farthest: the same for one that is known to have fallen already.
    /// </summary>
    const float Reach = 60;
    const float JustFell = 10;
    const float Near = 60;
    const float Farthest = 200;

    [NotCopied]
    readonly List<PhysicalTree> news = [];
    double next;

    NetworkView? view;

    protected override void OnCreated() => view = Get<NetworkView>();

    /// <summary>Notes a tree that starts to fall or has come to rest, to send it to the other players.</summary>
    public void Tell(PhysicalTree tree)
    {
        if (!news.Contains(tree))
            news.Add(tree);
    }

    /// <summary>Trees reported by other players that still have to fall here, one per frame, because each takes some time.</summary>
    [NotCopied]
    readonly Queue<(
        Vector3 Foot,
        Vector3 Place,
        Quaternion Attitude,
        bool Rests,
        bool IsNear
    )> falling = [];
    const int MostFalling = 300;

    /// <summary>
    /// Trees that other players have felled, the oldest first. Each takes time in every frame, so beyond MostFelled the oldest
    /// stand up again.
    /// </summary>
    static readonly List<PhysicalTree> felledByOthers = [];
    const int MostFelled = 200;

    static void NoteFelled(PhysicalTree tree)
    {
        if (!felledByOthers.Contains(tree))
            felledByOthers.Add(tree);
        if (felledByOthers.Count <= MostFelled)
            return;
        felledByOthers.RemoveAll(static felled => felled == null || !felled.hasClone);
        if (felledByOthers.Count > MostFelled)
            felledByOthers.Remove(
                felledByOthers.Find(static felled => felled.StandAgain()) ?? felledByOthers[0]
            );
    }

    protected override void OnFrame()
    {
        if (
            falling.TryDequeue(out var tree)
            && LevelInfo.Current.Living()?.TreeAt(tree.Foot) is { } felled
            && (tree.IsNear || felled.HasFallen)
            // A vehicle that hangs on the tree by its winch would be flung about.
            && !felled.HoldsRope
        )
        {
            felled.FallAs(tree.Place, tree.Attitude, tree.Rests);
            NoteFelled(felled);
        }
        if (news.Count == 0 || Clock.RealTime < next || !view!.IsMine)
            return;
        next = Clock.RealTime + Pause;
        view.Call(Calls.TreesFell, NetworkView.Targets.Others, (object)Take(news));
        news.RemoveRange(0, Math.Min(news.Count, MostAtOnce));
    }

    /// <summary>
    /// Number of fallen trees of which a player is told when he joins. Each message counts towards what this player may say,
    /// and his chat messages must still fit.
    /// </summary>
    const int MostTold = 5 * MostAtOnce;

    /// <summary>Sends a player who has just joined what this player has knocked over, the nearest first.</summary>
    internal void TellAll(int player)
    {
        IEnumerable<PhysicalTree> fallen = GameObject
            .FindAll<PhysicalTree>()
            .Where(static tree => tree.ForRoom() is not null)
            .OrderBy(tree => Vector3.DistanceSquared(tree.Position, Position))
            .Take(MostTold);
        foreach (PhysicalTree[] some in fallen.Chunk(MostAtOnce))
            view!.Call(Calls.TreesFell, player, (object)Take(some));
    }

    static object?[] Take(IEnumerable<PhysicalTree> trees) =>
        [
            .. trees
                .Take(MostAtOnce)
                .Select(static tree => tree == null ? null : tree.ForRoom())
                .Where(static tree => tree is not null),
        ];

    [RemoteCall(Calls.TreesFell, AtOnce = 30, PerSecond = 4)]
    void TreesFell(object?[] trees)
    {
        // A player who has just joined is told of all trees felled so far, however many and wherever they stood.
        bool isPast = RoomConnection.Current is { IsCatchingUp: true };
        foreach (object? one in trees.Take(MostAtOnce))
            if (
                falling.Count < MostFalling
                && one
                    is object?[]
                        and [Vector3 foot, Vector3 place, Quaternion attitude, bool rests]
                && Vector3.Distance(place, foot) < (rests ? Reach : JustFell)
                && attitude.LengthSquared() is > 0.9f and < 1.1f
                && Vector3.Distance(foot, Position) is var far
                && far < (isPast ? 10 * Farthest : Farthest)
                && (isPast || view!.MayCause("trees", 50, 4))
            )
                falling.Enqueue((foot, place, attitude, rests, isPast || far < Near));
    }
}
