namespace Vostrane.Rooms;

/// <summary>
/// Limits for one kind of request from a player to the server. Each takes the lock that all players share, so that a flood of
/// them would hold up everybody. No game comes near these limits, not even after a broken connection.
/// </summary>
/// <param name="Longest">Size in bytes.</param>
/// <param name="AtOnce">How many times he may ask in quick succession.</param>
/// <param name="PerSecond">How many times a second he may ask in the long run.</param>
readonly record struct RequestLimit(int Longest, double AtOnce, double PerSecond)
{
    static readonly Dictionary<Op, RequestLimit> all = new()
    {
        [Op.Hello] = new(4096, 4, 0.1),
        [Op.Ping] = new(64, 60, 5),
        [Op.SetName] = new(1024, 40, 1),
        [Op.JoinLobby] = new(64, 40, 1),
        [Op.JoinRandom] = new(2048, 15, 1),
        [Op.Join] = new(512, 20, 1.2),
        [Op.Create] = new(32 * 1024, 15, 1.2),
        // The room's properties and its signed record come with it.
        [Op.Resume] = new(int.MaxValue, 6, 0.2),
        [Op.Leave] = new(64, 40, 1),
        [Op.SetProperties] = new(32 * 1024, 60, 2),
        [Op.Complain] = new(64, 40, 1),
        [Op.Accuse] = new(256, 40, 2),
        [Op.Mute] = new(64, 200, 10),
    };

    /// <summary>The limits for a kind of request; null for messages that no player sends.</summary>
    public static RequestLimit? Of(Op op) =>
        all.TryGetValue(op, out RequestLimit limit) ? limit : null;
}
