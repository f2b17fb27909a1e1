using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Vostrane.Rooms;

namespace Vostrane.Bench;

/// <summary>
/// A server with very many players in rooms of six, all driving: how long a word of theirs is on its way. "rooms PLAYERS SECONDS", and the
/// port of a server that others use already.
/// </summary>
static class RoomLoad
{
    const int RoomSize = 6;

    /// <summary>As a game does it: so many packets a second, with so many states in each.</summary>
    const int Packets = 9;
    const int States = 2;

    /// <summary>A vehicle's state.</summary>
    const int StateBytes = 260;

    /// <summary>Milliseconds that a word may be on its way, for 99 of 100.</summary>
    const double Limit = 100;

    sealed class Driver
    {
        readonly TcpLink link;
        readonly PlayerKey key = PlayerKey.Create();
        readonly string room;
        readonly byte[] state = new byte[StateBytes];
        public readonly List<double> Ways = [];
        public volatile bool IsIn;
        public volatile bool IsLost;

        /// <summary>One of some, so that noting it costs nothing.</summary>
        public bool IsMeasured;

        public Driver(int port, string room)
        {
            this.room = room;
            Socket socket = new(SocketType.Stream, ProtocolType.Tcp);
            socket.Connect(IPAddress.Loopback, port);
            link = new TcpLink(socket) { Received = Hear, Closed = () => IsLost = true };
            link.Start();
        }

        void Say(params object?[] values) => link.Send(Packer.Pack(values));

        void Hear(byte[] message)
        {
            if (IsIn)
            {
                if (IsMeasured && message.Length > StateBytes)
                    Note(message);
                return;
            }
            switch (Packer.Unpack(message))
            {
                case [(byte)Op.Challenge, byte[] asked]:
                    Say((byte)Op.Hello, RoomServer.Version, key.Public, key.Sign(asked), "x", "eu");
                    break;
                case [(byte)Op.Welcome, ..]:
                    Say((byte)Op.Join, room);
                    break;
                case [(byte)Op.Failed, ..]:
                    RoomOptions options = new() { Name = room, MaxPlayers = RoomSize };
                    Say((byte)Op.Create, options.ToValues(), new Dictionary<string, object?>());
                    break;
                case [(byte)Op.Joined, ..]:
                    IsIn = true;
                    break;
            }
        }

        void Note(byte[] message)
        {
            if (
                Packer.Unpack(message)
                is not [(byte)Op.Event or (byte)Op.Momentary, _, _, byte[] content]
            )
                return;
            if (Packer.Unpack(content) is [byte[] told])
                lock (Ways)
                    Ways.Add(
                        Stopwatch.GetElapsedTime(BitConverter.ToInt64(told)).TotalMilliseconds
                    );
        }

        public void Drive()
        {
            for (int i = 0; i < States; i++)
            {
                BitConverter.TryWriteBytes(state, Stopwatch.GetTimestamp());
                byte[] content = Packer.Pack(state);
                Say((byte)Op.Raise, (byte)201, (byte)Caching.Momentary, To.Others, content);
            }
        }

        public void StayHere() => Say((byte)Op.Ping, 0.0, 0);

        public void Leave() => link.Close();
    }

    public static int Run(string[] words)
    {
        int players = words.Length > 0 ? int.Parse(words[0]) : 2400;
        double seconds = words.Length > 1 ? double.Parse(words[1]) : 20;
        using RoomServer? server =
            words.Length > 2 ? null : RoomServer.Listen(new IPEndPoint(IPAddress.Loopback, 0));
        int port = server?.Port ?? int.Parse(words[2]);
        List<Driver> drivers = [];
        for (int i = 0; i < players; i++)
        {
            Driver driver = new(port, $"room{i / RoomSize}")
            {
                IsMeasured = i % (RoomSize * 8) == 0,
            };
            SpinWait.SpinUntil(() => driver.IsIn || driver.IsLost, 5000);
            drivers.Add(driver);
            if (i % 200 == 0)
                drivers.ForEach(static d => d.StayHere());
        }
        Console.WriteLine($"{drivers.Count(static d => d.IsIn && !d.IsLost)} players are in rooms");
        Stopwatch clock = Stopwatch.StartNew();
        int turn = 0;
        // Games send whenever it suits them: spread over each ninth of a second.
        const int Parts = 10;
        while (clock.Elapsed.TotalSeconds < seconds)
        {
            for (int i = turn % Parts; i < players; i += Parts)
                drivers[i].Drive();
            if (turn % (Packets * Parts) < Parts)
                for (int i = turn % Parts; i < players; i += Parts)
                    drivers[i].StayHere();
            double next = ++turn / (double)(Packets * Parts);
            double left = next - clock.Elapsed.TotalSeconds;
            if (left > 0)
                Thread.Sleep(TimeSpan.FromSeconds(left));
        }
        double late = clock.Elapsed.TotalSeconds - turn / (double)(Packets * Parts);
        double[] ways = [.. drivers.SelectMany(static d => d.Ways).Order()];
        int lost = drivers.Count(static d => d.IsLost);
        drivers.ForEach(static d => d.Leave());
        TimeSpan paused = GC.GetTotalPauseDuration();
        double usual = ways[ways.Length / 2];
        double worst = ways[(int)(ways.Length * 0.99)];
        Console.WriteLine(
            $"{players} players, {players * Packets * States:N0} states a second to {RoomSize - 1} others each: "
                + $"{usual:F1} ms on the way, {worst:F1} ms for the slowest of 100, {lost} lost, players {late:F1} s late; the garbage collector stopped them for {paused.TotalMilliseconds:F0} ms"
        );
        if (worst <= Limit && lost == 0)
            return 0;
        Console.WriteLine($"Too slow: at most {Limit} ms, and nobody lost.");
        return 1;
    }
}
