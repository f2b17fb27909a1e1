namespace Vostrane.Game;

/// <summary>Tells the other players of a room what this vehicle has knocked over, and lets it fall here as they tell.</summary>
public sealed class FelledTrees : Component, ITreeFeller
{
    /// <summary>Seconds from one message to the next, and the most trees in one.</summary>
    const float Pause = 0.3f;
    const int MostAtOnce = 32;

    /// <summary>Metres from the vehicle in which it can have felled something, and that a stone may have rolled.</summary>
    const float Reach = 60;
    const float Farthest = 200;

    [NotCopied]
    readonly List<PhysicalTree> news = [];
    double next;

    NetworkView? view;

    protected override void OnCreated() => view = Get<NetworkView>();

    /// <summary>Notes a tree that begins to fall or has come to rest, to tell the room.</summary>
    public void Tell(PhysicalTree tree)
    {
        if (!news.Contains(tree))
            news.Add(tree);
    }

    /// <summary>Trees that still have to fall here, as other players have told: each takes a part of a frame.</summary>
    [NotCopied]
    readonly Queue<(Vector3 Foot, Vector3 Place, Quaternion Attitude, bool Rests)> falling = [];
    const int MostFalling = 300;

    protected override void OnFrame()
    {
        if (falling.TryDequeue(out var tree))
            LevelInfo
                .Current.Living()
                ?.TreeAt(tree.Foot)
                ?.FallAs(tree.Place, tree.Attitude, tree.Rests);
        if (news.Count == 0 || Clock.RealTime < next || !view!.IsMine)
            return;
        next = Clock.RealTime + Pause;
        view.Call(Calls.TreesFell, NetworkView.Targets.Others, (object)Take(news));
        news.RemoveRange(0, Math.Min(news.Count, MostAtOnce));
    }

    /// <summary>Tells a newcomer of everything that this player has felled and that still lies.</summary>
    internal void TellAll(int player)
    {
        foreach (PhysicalTree[] some in GameObject.FindAll<PhysicalTree>().Chunk(MostAtOnce))
            if (Take(some) is { Length: > 0 } fallen)
                view!.Call(Calls.TreesFell, player, (object)fallen);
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
        foreach (object? one in trees.Take(MostAtOnce))
            if (
                falling.Count < MostFalling
                && one
                    is object?[]
                        and [Vector3 foot, Vector3 place, Quaternion attitude, bool rests]
                && Vector3.Distance(place, foot) < Reach
                && attitude.LengthSquared() is > 0.9f and < 1.1f
                // Trees that fell before this player came may be far from the vehicle by now.
                && Vector3.Distance(foot, Position)
                    < (RoomConnection.Current is { IsCatchingUp: true } ? 10 * Farthest : Farthest)
            )
                falling.Enqueue((foot, place, attitude, rests));
    }
}
