using System.Net;
using System.Net.Sockets;
using Vostrane.Rooms;

namespace Vostrane.Bench;

/// <summary>
/// A friend of the honest players without a game of his own. He leaves the room now and then, and has to get in again at
/// once and by his own name, although strangers wait for each free seat.
/// </summary>
sealed class Commuter
{
    const string Name = "Honest3";

    /// <summary>Seconds for which he stays in the room, and outside of it.</summary>
    const double Stay = 12;
    const double Pause = 5;

    readonly TcpLink link;
    readonly PlayerKey key = PlayerKey.Create();
    readonly string room;
    bool isKnown;
    bool isIn;
    long since = Environment.TickCount64;
    long pinged;

    public int Returns { get; private set; }

    /// <summary>What went wrong: he found no seat, or somebody else had his name.</summary>
    public int Failures { get; private set; }

    public Commuter(string room)
    {
        this.room = room;
        Socket socket = new(SocketType.Stream, ProtocolType.Tcp);
        socket.Connect(IPAddress.Loopback, RoomServer.DefaultPort);
        link = new TcpLink(socket) { Received = Hear, Closed = () => Failures++ };
        link.Start();
    }

    void Say(params object?[] values) => link.Send(Packer.Pack(values));

    void Hear(byte[] message)
    {
        switch (Packer.Unpack(message))
        {
            case [(byte)Op.Challenge, byte[] asked]:
                Say((byte)Op.Hello, RoomServer.Version, key.Public, key.Sign(asked), Name, "eu");
                break;
            case [(byte)Op.Welcome, ..]:
                isKnown = true;
                Say((byte)Op.Join, room);
                break;
            case [(byte)Op.Joined, _, _, object?[] players, _, int number, _]:
                (isIn, since) = (true, Environment.TickCount64);
                Returns++;
                if (!players.Any(p => Player.From(p) is { Name: Name } me && me.Number == number))
                    Failures++;
                break;
            case [(byte)Op.Failed, ..]:
                Failures++;
                break;
        }
    }

    public void Step()
    {
        if (!isKnown)
            return;
        long now = Environment.TickCount64;
        if (now > pinged + 1000)
        {
            pinged = now;
            Say((byte)Op.Ping, 0.0, 0);
        }
        if (now < since + 1000 * (isIn ? Stay : Pause))
            return;
        since = now;
        if (isIn)
            Say((byte)Op.Leave, false);
        else
            Say((byte)Op.Join, room);
        isIn = false;
    }

    public void Leave()
    {
        link.Closed = static () => { };
        link.Close();
    }
}
