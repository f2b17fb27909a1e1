namespace Vostrane.Rooms;

/// <summary>A connection to the server, and who is at its other end.</summary>
sealed class Guest(Link link)
{
    public readonly Link Link = link;
    public readonly byte[] Challenge = PlayerKey.NewChallenge();

    /// <summary>A game says some thirty things a second, and after a broken line all that later players shall hear.</summary>
    public readonly Allowance Messages = new(3000, 300);
    public readonly Allowance Bytes = new(2 << 20, 200_000);

    /// <summary>Empty until he has introduced himself.</summary>
    public string UserId = "";
    public string Name = "";
    public bool InLobby;
    public bool IsGone;
    public ServerRoom? Room;
    public ServerRoom.Seat? Seat;
    public DateTimeOffset LastHeard;

    public bool IsKnown => UserId.Length > 0;

    public void Send(Op op, params object?[] values) =>
        Link.Send(Packer.Pack([(byte)op, .. values]));
}
