namespace Vostrane.Rooms;

/// <summary>A client that is connected to the server. The player may not have logged in yet, or not be in a room.</summary>
sealed class Guest(Link link, Rights rights, DateTimeOffset now)
{
    public readonly Link Link = link;
    public readonly Rights Rights = rights;
    public readonly byte[] Challenge = PlayerKey.NewChallenge();

    /// <summary>
    /// Rate limit for messages of any kind: 6000 at once, and 1500 a second on average. The game never sends so many, so a
    /// client that exceeds the limit is disconnected.
    /// </summary>
    public readonly Allowance Messages = new(6000, 1500);
    public readonly Allowance Bytes = new Allowance(4 << 20, 300_000).StartWith(256 * 1024, now);

    readonly Dictionary<Op, Allowance> requests = [];

    /// <summary>Counts a request to the server itself, and answers whether it is within the limits for its kind.</summary>
    public bool MayAsk(Op op, int bytes, DateTimeOffset now)
    {
        if (RequestLimit.Of(op) is not { } limit || bytes > limit.Longest)
            return false;
        if (!requests.TryGetValue(op, out Allowance? left))
            requests[op] = left = new Allowance(limit.AtOnce, limit.PerSecond);
        return left.Take(1, now);
    }

    /// <summary>The player's id; empty until he has logged in.</summary>
    public string UserId = "";
    public string Name = "";
    public bool InLobby;

    /// <summary>When the player logged in.</summary>
    public DateTimeOffset KnownSince;

    /// <summary>
    /// How long the player has been in rooms with others since he logged in, and whether he has played with them long enough to
    /// be known here, now or earlier.
    /// </summary>
    public TimeSpan InCompany;
    public bool IsRegular;

    /// <summary>When the player logged in, last came into a room, or last tried a wrong name.</summary>
    public DateTimeOffset WaitsSince;

    /// <summary>Name of the room that the player has looked for in vain, which he may create now.</summary>
    public string MissedRoom = "";
    public volatile bool IsGone;
    public ServerRoom? Room;
    public ServerRoom.Seat? Seat;

    /// <summary>
    /// Time of the last message from the player, in ticks. It is stored as a plain number, because one thread writes it while
    /// others read it, which wouldn't be safe with a DateTimeOffset.
    /// </summary>
    long lastHeard = now.UtcTicks;

    public DateTimeOffset LastHeard
    {
        get => new(Interlocked.Read(ref lastHeard), TimeSpan.Zero);
        set => Interlocked.Exchange(ref lastHeard, value.UtcTicks);
    }

    public bool IsKnown => UserId.Length > 0;

    public void Send(Op op, params object?[] values) =>
        Link.Send(Packer.Pack([(byte)op, .. values]));
}
