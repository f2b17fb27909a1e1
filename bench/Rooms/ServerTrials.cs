using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Bench;

/// <summary>
/// Calls that servers answer, and what a server costs that is killed while players pay: one with SQLite, then one and two
/// with PostgreSQL, if that and Redis are installed.
/// </summary>
static class ServerTrials
{
    const int Players = 200;
    static readonly TimeSpan time = TimeSpan.FromSeconds(5);

    /// <summary>A player at the wheel asks for about this much.</summary>
    const double CallsOfPlayer = 0.3;

    /// <summary>The most seconds that a player may wait when a server is gone.</summary>
    const double LongestPause = 2;

    /// <summary>Players at the wheel that a server has to carry: a friend's own machine, and one of several.</summary>
    const int PlayersOfFriend = 200;
    const int PlayersOfServer = 1000;

    /// <summary>Calls that one player with a changed game makes at the same time.</summary>
    const int Besiegers = 70;

    static readonly TimeSpan LongestStart = TimeSpan.FromSeconds(30);

    /// <summary>Gold for a place in the truck show.</summary>
    const int PriceOfPlace = 5;

    static readonly Limits limits = new();

    sealed record Server(Process Process, int Port);

    public static int Run()
    {
        string folder = Directory.CreateTempSubdirectory("vostrane-servers").FullName;
        List<Process> started = [];
        try
        {
            Server alone = Start(folder, "alone", "");
            Measure("One server, SQLite", PlayersOfFriend, [alone]).Wait();
            Besiege(alone).Wait();
            if (StartStores() is { } database)
            {
                Server first = Start(folder, "first", database);
                Measure("One server, PostgreSQL", PlayersOfServer, [first]).Wait();
                Server second = Start(folder, "second", database);
                Measure("Two servers, PostgreSQL", PlayersOfServer, [first, second]).Wait();
                Share(first, second).Wait();
                Kill(first, second).Wait();
            }
            else
                Console.WriteLine("For several servers install postgresql and redis-server.");
            return limits.AreHeld ? 0 : 1;
        }
        finally
        {
            foreach (Process process in started)
            {
                process.Kill(true);
                process.WaitForExit();
            }
            Directory.Delete(folder, true);
        }

        Process Begin(string program, string arguments, string database = "")
        {
            ProcessStartInfo how = new(program, arguments) { RedirectStandardOutput = true };
            how.Environment["VOSTRANE_DATABASE"] = database;
            Process process = Process.Start(how)!;
            started.Add(process);
            return process;
        }

        Server Start(string folder, string name, string database)
        {
            int port = FreePort();
            // New players can afford a place in this show.
            string data = Directory.CreateDirectory(Path.Combine(folder, name)).FullName;
            const string told = "titledata.txt";
            File.WriteAllText(
                Path.Combine(data, told),
                File.ReadAllText(Path.Combine(Resources.Folder, "Backend", told))
                    .Replace(
                        "CarShowEntryPriceGold = 500",
                        $"CarShowEntryPriceGold = {PriceOfPlace}"
                    )
            );
            string server = Path.Combine(AppContext.BaseDirectory, "Vostrane.Server.dll");
            string cluster = database == "" ? "" : $"--address 127.0.0.1 --redis 127.0.0.1:{redis}";
            Process process = Begin(
                "dotnet",
                $"{server} --port {port} --data {data} {cluster}",
                database
            );
            while (process.StandardOutput.ReadLine() is { } line && !line.Contains("is open")) { }
            return new(process, port);
        }

        // Both run on data of their own, and answer this machine only.
        string? StartStores()
        {
            string? postgres = Directory.Exists("/usr/lib/postgresql")
                ? Directory.GetDirectories("/usr/lib/postgresql").Max()
                : null;
            if (postgres == null || !File.Exists("/usr/bin/redis-server"))
                return null;
            redis = FreePort();
            Begin("redis-server", $"--port {redis} --bind 127.0.0.1 --save \"\"");
            int port = FreePort();
            string data = Path.Combine(folder, "postgres");
            string make =
                $"{postgres}/bin/initdb -D {data} -A trust -U postgres && exec {postgres}/bin/postgres -D {data} -p {port} -k {folder} 2>/dev/null";
            // It refuses to be run by root.
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(folder, (UnixFileMode)0b111_111_111);
            Begin(
                Environment.UserName == "root" ? "su" : "sh",
                Environment.UserName == "root" ? $"postgres -c \"{make}\"" : $"-c \"{make}\""
            );
            while (!IsOpen(port))
                Thread.Sleep(200);
            return $"Host=127.0.0.1;Port={port};Username=postgres;Database=postgres";
        }
    }

    static int redis;
    static int rooms;

    static int FreePort()
    {
        using TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    static bool IsOpen(int port)
    {
        using TcpClient client = new();
        try
        {
            client.Connect(IPAddress.Loopback, port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>All servers of this trial have the same certificate only if they share a database, so each player knows his own.</summary>
    static ServerLine Line(Server server, PlayerKey key) =>
        new($"127.0.0.1:{server.Port}", key, new KnownServers(Path.GetTempFileName()));

    static async Task<IAccount> LogIn(Server server, PlayerKey key) =>
        (await new RemoteService(Line(server, key)).LogIn("", "")).Account;

    /// <summary>All players ask as fast as they are answered; first they read, then they pay.</summary>
    static async Task Measure(string name, int expected, Server[] servers)
    {
        IAccount[] players = await Task.WhenAll(
            Enumerable
                .Range(0, Players)
                .Select(i => LogIn(servers[i % servers.Length], PlayerKey.Create()))
        );
        double reads = await Count(static player => player.Inventory());
        double changes = await Count(static player =>
            player.UpdateStatistics(new Dictionary<string, int> { ["MD"] = 1 })
        );
        Console.WriteLine(name);
        double needed = expected * CallsOfPlayer;
        limits.Hold("reads a second", reads, needed, true);
        limits.Hold("stored changes a second", changes, needed, true);

        async Task<double> Count<T>(Func<IAccount, Task<T>> ask)
        {
            int calls = 0;
            long start = Stopwatch.GetTimestamp();
            await Task.WhenAll(
                players.Select(async player =>
                {
                    while (Stopwatch.GetElapsedTime(start) < time)
                        try
                        {
                            await ask(player);
                            Interlocked.Increment(ref calls);
                        }
                        catch (BackendException)
                        {
                            // Each player may ask only so often.
                            await Task.Delay(50);
                        }
                })
            );
            return calls / Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
    }

    /// <summary>
    /// A player with a changed game asks for what costs the server most, many calls at a time, while others play: they must be served,
    /// and the server mustn't run out of memory.
    /// </summary>
    static async Task Besiege(Server server)
    {
        Console.WriteLine("One player asks for as much as he can");
        OpenAccount stranger = await Open(server);
        IAccount honest = await LogIn(server, PlayerKey.Create());
        byte[] large = new byte[16 << 20];
        Random.Shared.NextBytes(large);
        ItemDraft draft = new("CustomMap")
        {
            Files = new Dictionary<string, byte[]> { ["land"] = large },
            IsPublished = true,
        };
        string id = (await stranger.Items.Store(draft)).Id;
        string words = string.Join(' ', Enumerable.Repeat("a", 100_000));
        string[] ids = [.. Enumerable.Repeat(id, 20_000)];
        await stranger.Account.BeginUpload(["a", "b", "c", "d"]);
        Func<Task>[] tries =
        [
            () => stranger.Items.Download(id, "land"),
            () => stranger.Account.Send("abcd"[Random.Shared.Next(4)].ToString(), large),
            () => stranger.Items.Find(new("CustomMap") { Text = words }),
            () => stranger.Items.Get(ids),
            () => stranger.Account.HasPaid(words),
            () =>
                stranger.Account.Run(
                    "spendArbitraryVc",
                    new()
                    {
                        ["tg"] = 0,
                        ["tr"] = 0,
                        ["order"] = words + Random.Shared.Next(),
                    }
                ),
            () => stranger.Account.Leaderboard($"{Random.Shared.Next()}TimeFastest", 0, 100),
        ];
        long begun = Stopwatch.GetTimestamp();
        Task siege = Task.WhenAll(
            Enumerable.Range(0, Besiegers).Select(first => Task.Run(() => Ask(first)))
        );
        List<double> waits = [];
        long most = 0;
        while (Stopwatch.GetElapsedTime(begun) < 2 * time)
        {
            long start = Stopwatch.GetTimestamp();
            await honest.UpdateStatistics(new Dictionary<string, int> { ["MD"] = 1 });
            waits.Add(Stopwatch.GetElapsedTime(start).TotalSeconds);
            server.Process.Refresh();
            most = Math.Max(most, server.Process.WorkingSet64);
            await Task.Delay(100);
        }
        waits.Sort();
        limits.Hold("usual wait of another player, s", waits[waits.Count / 2], 0.1);
        // The longest of all would also hold the pauses of this program, which has the stranger's files in its memory.
        limits.Hold("slowest of 20 calls of another player, s", waits[waits.Count * 19 / 20], 0.5);
        limits.Hold("most memory of the server, MB", most >> 20, 1500);
        await siege;

        async Task Ask(int first)
        {
            for (int i = first; Stopwatch.GetElapsedTime(begun) < 2 * time; i++)
                try
                {
                    await tries[i % tries.Length]();
                }
                catch (BackendException)
                {
                    await Task.Delay(10);
                }
        }
    }

    /// <summary>Two players on two servers: each sees what the other enters on a board, builds and shows, and both meet in a room.</summary>
    static async Task Share(Server first, Server second)
    {
        Console.WriteLine("Players of two servers, 1 for what they share");
        OpenAccount maker = await Open(first);
        OpenAccount other = await Open(second);
        const float seconds = 12;
        const float gain = 2 * 402 / (seconds * seconds);
        DragRun run = new(
            "1/4",
            (int)(1000 * seconds),
            (int)(gain * seconds / 0.00447f),
            false,
            [.. Enumerable.Range(0, 25).Select(static i => gain / 8 * i * i)]
        );
        await maker.Account.Run("dragRun", new() { ["run"] = run.Write() });
        const string board = "QuarterTimeFastestMotor";
        limits.Hold("board", (await other.Account.Leaderboard(board, 0, 10)).Count, 1, true);
        Dictionary<string, byte[]> files = new() { ["land"] = [1, 2] };
        ItemDraft level = new("CustomMap")
        {
            Title = "Gorge",
            Files = files,
            IsPublished = true,
        };
        await maker.Items.Store(level);
        limits.Hold("level", (await other.Items.Find(new("CustomMap"))).Count, 1, true);
        ItemDraft truck = new("VehiclePreset")
        {
            Title = "MINE",
            Files = files,
            IsPublished = true,
        };
        await maker.Account.EnterShow("one", PriceOfPlace, truck);
        ItemSearch mine = new("VehiclePreset") { Text = "MINE" };
        limits.Hold("show", (await other.Items.Find(mine)).Count, 1, true);
        using CancellationTokenSource end = new(5000);
        limits.Hold(
            "longest silence in a room, s",
            await DriveTogether(end.Token, first, second),
            1
        );
    }

    static Task<OpenAccount> Open(Server server) =>
        new RemoteService(Line(server, PlayerKey.Create())).LogIn("", "");

    /// <summary>
    /// Half of the players are on each server when one is killed: all pay on, two drive on together in a room, and no payment that
    /// was confirmed is gone.
    /// </summary>
    static async Task Kill(Server victim, Server survivor)
    {
        const int each = 100;
        double longest = 0;
        int confirmed = 0;
        int lost = 0;
        using CancellationTokenSource end = new();
        Task<double> room = DriveTogether(end.Token, victim, victim);
        Task players = Task.WhenAll(
            Enumerable.Range(0, 50).Select(i => Pay(i % 2 == 0 ? victim : survivor))
        );
        await Task.Delay(3000);
        victim.Process.Kill();
        await players;
        await end.CancelAsync();
        Console.WriteLine($"One of two killed: {lost} of {confirmed} confirmed payments are gone");
        limits.Hold("payments lost", lost, 0);
        limits.Hold("longest wait for a payment, s", longest, LongestPause);
        limits.Hold("longest silence in a room, s", await room, LongestPause);

        async Task Pay(Server server)
        {
            IAccount player = await LogIn(server, PlayerKey.Create());
            List<string> paid = [];
            for (int i = 0; i < each; i++)
            {
                string order = Guid.NewGuid().ToString("N");
                long start = Stopwatch.GetTimestamp();
                while (!await Try(order))
                    await Task.Delay(100);
                double waited = Stopwatch.GetElapsedTime(start).TotalSeconds;
                lock (limits)
                    longest = Math.Max(longest, waited);
                paid.Add(order);
                await Task.Delay(50);
            }
            foreach (string order in paid)
                if (!await player.HasPaid(order))
                    Interlocked.Increment(ref lost);
            Interlocked.Add(ref confirmed, paid.Count);

            async Task<bool> Try(string order)
            {
                try
                {
                    await player.Run(
                        "spendArbitraryVc",
                        new()
                        {
                            ["tg"] = 0,
                            ["tr"] = 0,
                            ["order"] = order,
                        }
                    );
                    return true;
                }
                catch (BackendException)
                {
                    return false;
                }
            }
        }
    }

    /// <summary>Players on these servers talk to each other in a room. Answers the longest time in which one heard nothing.</summary>
    static async Task<double> DriveTogether(CancellationToken end, params Server[] servers)
    {
        string room = $"trial{rooms++}";
        List<Driver> drivers = [];
        for (int i = 0; i < servers.Length; i++)
        {
            Server server = servers[i];
            PlayerKey key = PlayerKey.Create();
            ServerLine line = Line(server, key);
            await line.LogIn("");
            Driver driver = new(line, room);
            driver.Client.Connect(key, $"driver {i}", "");
            drivers.Add(driver);
            await Until(() => driver.Client.IsReady);
            if (i == 0)
                driver.Client.Create(
                    new RoomOptions { Name = room },
                    new Dictionary<string, object?>()
                );
            else
                driver.Client.Join(room);
            await Until(() => driver.Client.Room != null);
        }
        foreach (Driver driver in drivers)
            driver.Begin();
        while (!end.IsCancellationRequested)
        {
            foreach (Driver driver in drivers)
            {
                driver.Client.Raise(1, "here", To.Others);
                driver.Client.Flush();
                driver.Client.Dispatch();
            }
            await Task.Delay(20, CancellationToken.None);
        }
        double longest = drivers.Max(static driver => driver.End());
        foreach (Driver driver in drivers)
            driver.Client.Dispose();
        return longest;

        async Task Until(Func<bool> done)
        {
            long start = Stopwatch.GetTimestamp();
            while (!done())
            {
                if (Stopwatch.GetElapsedTime(start) > LongestStart)
                    throw new TimeoutException("A player doesn't get into the room");
                foreach (Driver driver in drivers)
                    driver.Client.Dispatch();
                await Task.Delay(10, CancellationToken.None);
            }
        }
    }

    /// <summary>A player in a room who notes how long he hears nothing.</summary>
    sealed class Driver : IRoomCallbacks
    {
        public readonly RoomClient Client;
        long heard;
        double longest;

        readonly string room;

        public Driver(ServerLine line, string room)
        {
            this.room = room;
            Client = new RoomClient(this, line.OpenRooms);
        }

        public void Begin() => (heard, longest) = (Stopwatch.GetTimestamp(), 0);

        public double End()
        {
            OnEvent(0, 0, null);
            return longest;
        }

        public void OnEvent(int sender, byte code, object? content)
        {
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(heard).TotalSeconds);
            heard = Stopwatch.GetTimestamp();
        }

        public void OnDisconnected(DisconnectCause cause) =>
            Console.WriteLine($"A player lost his room: {cause}");

        public void OnLeftRoom() { }

        public void OnMasterClientSwitched(Player newMasterClient) { }

        public void OnCreateRoomFailed(short returnCode, string message) { }

        /// <summary>Asks again: a server hears of another one's new rooms a moment later.</summary>
        public void OnJoinRoomFailed(short returnCode, string message) => Client.Join(room);

        public void OnCreatedRoom() { }

        public void OnJoinedLobby() { }

        public void OnRoomListUpdate(IReadOnlyList<RoomInfo> roomList) { }

        public void OnJoinedRoom() { }

        public void OnPlayerEnteredRoom(Player newPlayer) { }

        public void OnPlayerLeftRoom(Player otherPlayer) { }

        public void OnJoinRandomFailed(short returnCode, string message) { }

        public void OnConnectedToMaster() { }

        public void OnRoomPropertiesUpdate(IReadOnlyDictionary<string, object?> changes) { }

        public void OnCustomAuthenticationFailed(string debugMessage) { }
    }

    /// <summary>Prints figures beside their limits, and remembers whether one was missed.</summary>
    sealed class Limits
    {
        public bool AreHeld { get; private set; } = true;

        public void Hold(string name, double value, double most, bool isLeast = false)
        {
            bool isHeld = isLeast ? value >= most : value <= most;
            AreHeld &= isHeld;
            Console.WriteLine(
                $"{(isHeld ? "  " : "! ")}{name}: {value:0.##} (limit {(isLeast ? "at least " : "")}{most:0.##})"
            );
        }
    }
}
