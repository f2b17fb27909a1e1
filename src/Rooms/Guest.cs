namespace Vostrane.Rooms;

/// <summary>A connection to the server, and who is at its other end.</summary>
sealed class Guest(Link link)
{
    public readonly Link Link = link;

    /// <summary>Empty until he has introduced himself.</summary>
    public string UserId = "";
    public string Name = "";
    public bool InLobby;
    public bool IsGone;
    public ServerRoom? Room;
    public ServerRoom.Seat? Seat;
    public DateTimeOffset LastHeard;

    public void Send(Op op, params object?[] values) =>
        Link.Send(Packer.Pack([(byte)op, .. values]));
}
