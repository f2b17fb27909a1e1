namespace Vostrane.Rooms;

/// <summary>A connection to the server, with the player at its other end.</summary>
sealed class Guest(Link link, Rights rights)
{
    public readonly Link Link = link;
    public readonly Rights Rights = rights;
    public readonly byte[] Challenge = PlayerKey.NewChallenge();

    /// <summary>
    /// The limit for messages. A room's master sends the places of all loose objects in its level, up to 300 messages a
    /// second, and after a lost connection all at once.
    /// </summary>
    public readonly Allowance Messages = new(6000, 1500);
    public readonly Allowance Bytes = new(4 << 20, 600_000);

    /// <summary>The limit for events that aren't momentary: all of the room's games have to deal with each.</summary>
    public readonly Allowance Events = new(1000, 60);

    /// <summary>The player's id; empty until he has logged in.</summary>
    public string UserId = "";
    public string Name = "";
    public bool InLobby;
    public volatile bool IsGone;
    public ServerRoom? Room;
    public ServerRoom.Seat? Seat;

    /// <summary>Written by his own thread and read by the server's, so it is one word.</summary>
    long lastHeard;

    public DateTimeOffset LastHeard
    {
        get => new(Interlocked.Read(ref lastHeard), TimeSpan.Zero);
        set => Interlocked.Exchange(ref lastHeard, value.UtcTicks);
    }

    public bool IsKnown => UserId.Length > 0;

    public void Send(Op op, params object?[] values) =>
        Link.Send(Packer.Pack([(byte)op, .. values]));
}
