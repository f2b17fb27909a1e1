using System.Net;
using System.Net.Sockets;
using Vostrane.Rooms;

namespace Vostrane.Bench;

/// <summary>
/// A crowd of connections that fills the server, its memory and its lists: some claim to send a long message and send a byte now and
/// then, others log in and stay, create rooms with the longest texts, or ask for everything that costs the server work.
/// </summary>
sealed class Siege
{
    const int Most = 6000;
    const int NewAtOnce = 5;

    sealed class Besieger
    {
        public required Socket Socket { get; init; }
        public TcpLink? Link { get; set; }
        public volatile bool IsKnown;
        public volatile bool IsOut;
    }

    readonly List<Besieger> all = [];
    int turn;

    /// <summary>The number of connections that were opened, and of those that the server has closed.</summary>
    public int Opened { get; private set; }
    public int ThrownOut { get; private set; }

    /// <summary>Does the worst it can for a hundredth of a second.</summary>
    public void Step(Random chance)
    {
        turn++;
        ThrownOut += all.RemoveAll(static one => one.IsOut);
        for (int i = 0; i < NewAtOnce && all.Count < Most; i++)
            try
            {
                all.Add(Open(chance.Next(3) == 0));
                Opened++;
            }
            catch (SocketException)
            {
                // The door is shut for a moment.
            }
        for (int i = turn % 100; i < all.Count; i += 100)
            Annoy(all[i], chance);
    }

    static Besieger Open(bool isSlow)
    {
        Socket socket = new(SocketType.Stream, ProtocolType.Tcp);
        socket.Connect(IPAddress.Loopback, RoomServer.DefaultPort);
        Besieger one = new() { Socket = socket };
        if (isSlow)
        {
            socket.Send(BitConverter.GetBytes(Vostrane.Rooms.Link.LongestMessage));
            return one;
        }
        PlayerKey key = PlayerKey.Create();
        TcpLink link = new(socket) { Closed = () => one.IsOut = true };
        link.Received = message =>
        {
            if (one.IsKnown)
                return;
            object?[] said = Packer.Unpack(message);
            if (said is [(byte)Op.Challenge, byte[] asked])
                link.Send(
                    Packer.Pack(
                        (byte)Op.Hello,
                        RoomServer.Version,
                        key.Public,
                        key.Sign(asked),
                        "crowd",
                        "eu"
                    )
                );
            one.IsKnown = said is [(byte)Op.Welcome, ..];
        };
        one.Link = link;
        link.Start();
        return one;
    }

    static void Annoy(Besieger one, Random chance)
    {
        if (one.Link is not { } link)
        {
            try
            {
                one.Socket.Send([0]);
            }
            catch (SocketException)
            {
                one.IsOut = true;
                one.Socket.Dispose();
            }
            return;
        }
        if (!one.IsKnown)
            return;
        link.Send(Packer.Pack((byte)Op.Ping, 0.0, 0));
        switch (chance.Next(40))
        {
            case 0:
                string[] texts = [.. Enumerable.Range(0, 8).Select(static i => $"{i}")];
                RoomOptions options = new() { Name = $"{chance.Next()}", LobbyProperties = texts };
                link.Send(
                    Packer.Pack(
                        (byte)Op.Create,
                        options.ToValues(),
                        texts.ToDictionary(static t => t, static _ => (object?)new string('x', 64))
                    )
                );
                break;
            case 1:
                string filter = string.Join(" AND ", Enumerable.Repeat("C0!=1", 30));
                for (int i = 0; i < 40; i++)
                    link.Send(Packer.Pack((byte)Op.JoinRandom, filter, 6));
                break;
            case 2:
                for (int i = 0; i < 20; i++)
                {
                    link.Send(Packer.Pack((byte)Op.JoinLobby));
                    link.Send(
                        Packer.Pack(
                            (byte)Op.Create,
                            new RoomOptions { Name = "x" }.ToValues(),
                            new Dictionary<string, object?>()
                        )
                    );
                    link.Send(Packer.Pack((byte)Op.Leave, true));
                }
                break;
        }
    }

    public void End()
    {
        foreach (Besieger one in all)
            if (one.Link is { } link)
                link.Close();
            else
                one.Socket.Dispose();
    }
}
