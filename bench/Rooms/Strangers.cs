using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Runtime;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Vostrane.Rooms;

namespace Vostrane.Bench;

/// <summary>
/// Two honest players drive and talk in a room while strangers do what they can to spoil it: "strangers SECONDS [hosted] [siege] [beside
/// PLAYERS] [AIM...]". In a hosted room one of the strangers was first, so that he speaks for the room; in a siege thousands of connections
/// fill the server; the players beside drive in other rooms. Afterwards no line may be missing or forged, nobody may have
/// lost his place, and no frame may have taken longer because of them.
/// </summary>
static partial class Strangers
{
    const string Room = "trial";
    public const int Level = 1;

    /// <summary>Milliseconds that a frame may take.</summary>
    const double Limit = 50;

    /// <summary>The number of a friend's lines that the chat window must still hold.</summary>
    const int Readable = 30;

    /// <summary>
    /// Metres a second at which a thief of crates gets from one to the next, and from how many metres he can open it.
    /// </summary>
    const float FastestTrip = 25;
    const float NearCrate = 40;

    /// <summary>Metres above the ground, and seconds, from which on a truck hangs in the air instead of jumping.</summary>
    const float Highest = 5;
    const double LongestFlight = 5;

    /// <summary>
    /// Seconds in which an honest player drives off at the end, and how many metres he must get away although trucks stand
    /// round him.
    /// </summary>
    const double Departure = 12;
    const float FreeWay = 15;

    /// <summary>A file by which an honest player says that he stands in the room and sees the other.</summary>
    const string Ready = "ready";

    static readonly string[] names = ["Honest1", "Honest2"];

    public static int Run(string[] words)
    {
        if (words is ["player", var name, var folder, var length])
            return Play(name, folder, double.Parse(length, CultureInfo.InvariantCulture));
        if (!GCSettings.IsServerGC)
        {
            // The server is measured in a process of its own, with a server's collector.
            using Process own = StartServer(["strangers", .. words]);
            own.WaitForExit();
            return own.ExitCode;
        }
        double seconds = words.Length > 0 ? double.Parse(words[0]) : 600;
        List<string> rest = [.. words.Skip(1)];
        bool isHosted = rest.Remove("hosted");
        Siege? siege = rest.Remove("siege") ? new() : null;
        string? beside = null;
        if (rest.IndexOf("beside") is >= 0 and int at)
        {
            beside = rest[at + 1];
            rest.RemoveRange(at, 2);
        }
        if (rest.Count > 0)
            aims = [.. rest.Select(Enum.Parse<ChangedGame.Aim>)];
        using RoomServer server = new();
        using Socket? door = MeasuredLink.Open(server);
        if (door is null)
        {
            Console.WriteLine("Another server is running.");
            return 1;
        }
        ChangedGame? host = isHosted ? new ChangedGame(ChangedGame.Aim.Throw, Room) : null;
        if (host is not null)
            SpinWait.SpinUntil(() => host.Actor > 0);
        // The crowd is there first: later, strangers on the same machine have used up the rooms that may be made from it.
        using Process? crowd = beside is null
            ? null
            : StartServer("rooms", beside, $"{seconds + 40}", $"{RoomServer.DefaultPort}");
        if (beside is not null)
            SpinWait.SpinUntil(() => server.Figures.Players >= int.Parse(beside), 120_000);
        string[] folders =
        [
            .. names.Select(static name => Directory.CreateTempSubdirectory(name).FullName),
        ];
        Process[] players = [.. names.Zip(folders, (name, folder) => Start(name, folder, seconds))];
        using CancellationTokenSource end = new();
        Task attack = Task.Run(() => Attack(folders, host, siege, end.Token));
        if (crowd is not null)
            players = [.. players, crowd];
        foreach (Process player in players)
            player.WaitForExit();
        end.Cancel();
        attack.Wait();
        Console.WriteLine($"{tries:N0} hostile messages, {thrownOut:N0} connections thrown out");
        Console.WriteLine(
            $"A friend came into the room {friend?.Returns} times, and found no seat or his name taken {friend?.Failures} times"
        );
        if (siege is not null)
            Console.WriteLine(
                $"Siege: {siege.Opened:N0} connections, {siege.ThrownOut:N0} thrown out, "
                    + $"{Environment.WorkingSet >> 20} MB in use"
            );
        Console.WriteLine(
            $"The server passed 99 % of all messages on within {MeasuredLink.Within(99):F1} ms, 99.9 % within {MeasuredLink.Within(99.9):F1} ms; "
                + $"the garbage collector stopped it for {GC.GetTotalPauseDuration().TotalMilliseconds:F0} ms"
        );
        return friend is { Failures: 0 } ? players.Max(static p => p.ExitCode) : 1;
    }

    static Process Start(string name, string folder, double seconds) =>
        StartBench("strangers", "player", name, folder, $"{seconds}");

    /// <summary>Starts this program once more, with other words.</summary>
    internal static Process StartBench(params string[] words) => Start(words, false);

    /// <summary>
    /// Starts this program with the garbage collector as a server has it. The game's own settings save memory, and would let
    /// thousands of connections wait all the time.
    /// </summary>
    static Process StartServer(params string[] words) => Start(words, true);

    static readonly Dictionary<string, string> serverCollector = new()
    {
        ["DOTNET_gcServer"] = "1",
        ["DOTNET_gcConcurrent"] = "1",
        ["DOTNET_GCConserveMemory"] = "0",
        // In bytes, as hexadecimal numbers: 256 MB and 4 MB.
        ["DOTNET_GCgen0MaxBudget"] = "10000000",
        ["DOTNET_GCRegionSize"] = "400000",
    };

    static Process Start(string[] words, bool isServer)
    {
        ProcessStartInfo start = new(Environment.ProcessPath!);
        // Started by the dotnet command, which wants the program's name first.
        if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet")
            start.ArgumentList.Add(Environment.GetCommandLineArgs()[0]);
        foreach (string word in words)
            start.ArgumentList.Add(word);
        foreach ((string name, string value) in serverCollector)
            if (isServer)
                start.Environment[name] = value;
            else
                start.Environment.Remove(name);
        return Process.Start(start)!;
    }

    [GeneratedRegex(@"<b>(?:<color=yellow>)?(\w+)(?:</color>)?</b>: (.*?)(?=<br>|\n|$)")]
    private static partial Regex Line();

    /// <summary>An honest player: a whole game without a picture.</summary>
    static int Play(string name, string folder, double seconds)
    {
        TextWriter console = Console.Out;
        RoomPlayer me = new(name, folder, Room, Level, new VehiclePreset(1));
        // One of the two lets others hook on, and takes each rope off at once.
        SettingsDataManager.otherWinchAllowed.Value = name != names[0];
        MultiplayerManager rooms = MultiplayerManager.instance;
        string ready = Path.Combine(folder, Ready);
        File.WriteAllText(ready + "_", $"{rooms.myActor}");
        File.Move(ready + "_", ready);
        int place = rooms.Places.mySlot;
        VehicleInfo truck = rooms.GetRegisteredSender()!;
        Vector3 start = truck.Position;
        float moved = 0;
        string other = names.Single(n => n != name);
        HashSet<int> heard = [];
        Dictionary<GameObject, (double Since, Vector3 Place)> crates = [];
        Vector3 lastCrate = default;
        int taken = 0;
        Dictionary<VehicleInfo, double> flying = [];
        List<double> frames = [];
        List<double> work = [];
        List<string> slow = [];
        List<string> wrong = [];
        int said = 0;
        int trucks = 0;
        double began = me.Seconds;
        while (me.Seconds < began + seconds)
        {
            if (me.Seconds > began + said)
            {
                rooms.Chat.SendChat($"line {++said}");
                Listen();
                trucks = Math.Max(trucks, GameObject.FindAll<VehicleInfo>().Count - 1);
            }
            double before = OwnTime();
            frames.Add(me.Frame());
            work.Add(OwnTime() - before);
            if (work[^1] > Limit)
                slow.Add($"{work[^1]:F0} ms after {me.Seconds - began:F1} s");
            if (truck == null || rooms.GetRegisteredSender() != truck)
            {
                wrong.Add("the truck is gone");
                break;
            }
            moved = Math.Max(moved, Vector3.Distance(truck.Position, start));
            if (truck.beingWinched)
                truck.Ropes.DisconnectSomeoneElsesWinch();
            WatchCrates();
            WatchTrucks();
            if (rooms.Places.mySlot != place && wrong.Count < 20)
                wrong.Add($"place {rooms.Places.mySlot} instead of {place}");
        }
        float driven = truck == null ? 0 : DriveOff();
        // The other may have begun a little later or earlier.
        int missing =
            heard.Count == 0
                ? said
                : Enumerable
                    .Range(heard.Min(), heard.Max() - heard.Min() + 1)
                    .Count(n => !heard.Contains(n));
        frames.Sort();
        work.Sort();
        console.WriteLine(
            $"{name}: said {said} lines, heard {heard.Count} of the other and missed {missing}; {frames.Count} frames, median {work[frames.Count / 2]:F1} ms, worst {work[^1]:F1} ms, {slow.Count} over {Limit} ms{string.Concat(slow.Take(10).Select(static s => $" ({s})"))}; with waiting for other programs {frames.Count(static f => f > Limit)} over {Limit} ms, worst {frames[^1]:F1} ms; moved by {moved:F2} m, then drove {driven:F0} m away; up to {trucks} trucks of others, who took {taken} crates{string.Concat(wrong.Distinct().Select(static w => "; " + w))}"
        );
        return
            missing == 0
            && heard.Count > seconds / 2
            && slow.Count == 0
            && moved < 1
            && driven > FreeWay
            && wrong.Count == 0
            ? 0
            : 1;

        // A crate needs a truck that drives there.
        void WatchCrates()
        {
            foreach (
                GameObject? crate in (GameObject?[])
                    [CrateManager.Current!.onlineCrate, CrateManager.Current.onlineCrate2]
            )
                if (crate != null)
                    crates.TryAdd(crate!, (me.Seconds, crate!.Position));
            foreach (GameObject gone in crates.Keys.Where(static crate => crate == null).ToArray())
            {
                crates.Remove(gone, out (double Since, Vector3 Place) it);
                float trip = Vector3.Distance(it.Place, lastCrate) - NearCrate;
                if (me.Seconds - it.Since < Math.Min(trip / FastestTrip, 3))
                    wrong.Add("a crate is gone as soon as it was there");
                (lastCrate, taken) = (it.Place, taken + 1);
            }
        }

        // Trucks jump, but they don't stay in the air.
        void WatchTrucks()
        {
            foreach (VehicleInfo other in GameObject.FindAll<VehicleInfo>())
                if (
                    other == truck
                    || other.spawning
                    || other.Presence is { IsAway: true }
                    || !(
                        other.Position.Y
                        > Highest
                            + LevelInfo.Current!.File.HeightAt(other.Position.X, other.Position.Z)
                    )
                )
                    flying.Remove(other);
                else if (flying.TryAdd(other, me.Seconds))
                    continue;
                else if (me.Seconds > flying[other] + LongestFlight)
                    wrong.Add("a truck hangs in the air");
        }

        // Whoever stands in the way gives way.
        float DriveOff()
        {
            MobileCarController driver = truck!.Get<MobileCarController>()!;
            Vector3 from = truck.Position;
            driver.TouchThrottle(1);
            // Game time: on a busy machine the game runs more slowly, and the truck gets less far in real time.
            double end = Clock.Time + Departure;
            me.Until(() => Clock.Time > end, 5 * Departure);
            driver.TouchThrottle(0);
            return Vector3.Distance(truck.Position, from);
        }

        void Listen()
        {
            if (rooms.Chat.chatHistory.Contains("<color=yellow>INFO</color></b>"))
                wrong.Add("somebody is called like the game");
            HashSet<int> shown = [];
            if (rooms.Bans.GhostMode || rooms.Bans.ChatBan || rooms.Bans.FullBan)
                wrong.Add("banned");
            foreach (Match line in Line().Matches(rooms.Chat.chatHistory))
                if (line.Groups[1].Value != other)
                    continue;
                else if (
                    line.Groups[2].Value.Trim().Split(' ') is ["line", var number]
                    && int.TryParse(number, out int n)
                )
                {
                    heard.Add(n);
                    shown.Add(n);
                }
                else
                    wrong.Add($"\"{line.Groups[2].Value}\" in the other's name");
            // Whoever looks away for a while can still read what his friend has said.
            if (heard.Count > Readable && shown.Count < Readable)
                wrong.Add($"of the other's last {Readable} lines only {shown.Count} can be read");
        }
    }

    /// <summary>The attacks to try; all of them, or those of the command line.</summary>
    static ChangedGame.Aim[] aims = Enum.GetValues<ChangedGame.Aim>();

    static ChangedGame.Aim NextAim(Random chance) => aims[chance.Next(aims.Length)];

    [StructLayout(LayoutKind.Sequential)]
    struct Time
    {
        public long Seconds;
        public long Nanoseconds;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int Ask(int clock, out Time time);

    /// <summary>Milliseconds that this thread has worked: a busy machine lets it wait, which no stranger can help.</summary>
    static double OwnTime()
    {
        const int thread = 3;
        _ = Ask(thread, out Time time);
        return 1000.0 * time.Seconds + time.Nanoseconds / 1e6;
    }

    static Commuter? friend;
    static int tries;
    static int thrownOut;

    static void Attack(string[] folders, ChangedGame? host, Siege? siege, CancellationToken end)
    {
        Random chance = new(7);
        // The honest ones were there first.
        while (!Array.TrueForAll(folders, static f => File.Exists(Path.Combine(f, Ready))))
        {
            host?.StayHere();
            if (end.WaitHandle.WaitOne(1000))
                return;
        }
        ChangedGame.Honest =
        [
            .. folders.Select(static f => int.Parse(File.ReadAllText(Path.Combine(f, Ready)))),
        ];
        friend = new Commuter(Room);
        List<Stranger> strangers = [];
        List<ChangedGame> cheats = host is null ? [] : [host];
        while (!end.IsCancellationRequested)
        {
            thrownOut += cheats.RemoveAll(static c => c.IsOut);
            // More of them than the room has seats, so that some always wait for the next one.
            if (cheats.Count < 5 && chance.Next(50) == 0)
                try
                {
                    cheats.Add(new ChangedGame(NextAim(chance), Room));
                }
                catch (SocketException)
                {
                    // The door is shut for a moment.
                }
            foreach (ChangedGame cheat in cheats)
            {
                cheat.Annoy(chance);
                tries += cheat.TakeCount();
            }
            thrownOut += strangers.RemoveAll(static s => s.IsOut);
            if (strangers.Count < 24)
                try
                {
                    // One of them sits in the room; the other places are for those who have a game.
                    strangers.Add(
                        new Stranger(strangers.Exists(static s => s.IsGuest) ? chance.Next(2) : 2)
                    );
                }
                catch (SocketException)
                {
                    // The door is shut for a moment.
                }
            foreach (Stranger stranger in strangers)
                stranger.Annoy(chance);
            friend.Step();
            siege?.Step(chance);
            Thread.Sleep(10);
        }
        friend.Leave();
        strangers.ForEach(static s => s.Leave());
        cheats.ForEach(static c => c.Leave());
        siege?.End();
    }

    /// <summary>Somebody without a game. Some never say who they are, some fill the lobby, and most come into the room.</summary>
    sealed class Stranger
    {
        readonly TcpLink link;
        readonly PlayerKey key = PlayerKey.Create();
        readonly int kind;
        bool isKnown;
        bool isIn;

        public bool IsOut { get; private set; }
        public bool IsGuest => kind > 1;

        public Stranger(int kind)
        {
            this.kind = kind;
            Socket socket = new(SocketType.Stream, ProtocolType.Tcp);
            socket.Connect(IPAddress.Loopback, RoomServer.DefaultPort);
            link = new TcpLink(socket) { Received = Hear, Closed = () => IsOut = true };
            link.Start();
        }

        void Say(params object?[] values)
        {
            tries++;
            link.Send(Packer.Pack(values));
        }

        void Hear(byte[] message)
        {
            if (isIn || kind == 0)
                return;
            switch (Packer.Unpack(message))
            {
                case [(byte)Op.Challenge, byte[] asked]:
                    Say(
                        (byte)Op.Hello,
                        RoomServer.Version,
                        key.Public,
                        key.Sign(asked),
                        names[0],
                        "eu"
                    );
                    break;
                case [(byte)Op.Welcome, ..]:
                    isKnown = true;
                    if (kind > 1)
                        Say((byte)Op.Join, Room);
                    break;
                case [(byte)Op.Joined, ..]:
                    isIn = true;
                    break;
            }
        }

        public void Annoy(Random chance)
        {
            if (kind == 1 && isKnown)
                Say(
                    (byte)Op.Create,
                    new RoomOptions
                    {
                        Name = $"{chance.Next()}",
                        LobbyProperties = ["C0"],
                    }.ToValues(),
                    new Dictionary<string, object?> { ["C0"] = new string('x', 60) }
                );
            if (!isIn)
                return;
            int victim = chance.Next(1, 3);
            int view = victim * NetworkView.IdsPerPlayer + chance.Next(1, 4);
            switch (chance.Next(12))
            {
                case 0:
                    Raise(201, new object?[] { view, new object?[] { float.NaN, "x", -1, null } });
                    break;
                case 1:
                    Raise(202, new object?[] { view, 99 });
                    break;
                case 2:
                    Raise(203, new object?[] { view });
                    break;
                case 3:
                    Call(view, "ReceiveChat", names[victim - 1], "I am a fool", victim);
                    break;
                case 4:
                    Call(
                        view,
                        "ReceiveChat",
                        $"<color=yellow>{names[victim - 1]}</color>",
                        "<size=400>X",
                        -1
                    );
                    break;
                case 5:
                    Call(view, "ReceivePreset", new byte[20_000], names[0]);
                    break;
                case 6:
                    Call(view, "RelayMutePlayer", victim, 3 - victim, true, true);
                    break;
                case 7:
                    Call(view, "ResetAttachments");
                    break;
                case 8:
                    Say(
                        (byte)Op.SetProperties,
                        new Dictionary<string, object?> { ["SlotMap"] = "mine", ["C0"] = 3 }
                    );
                    break;
                case 9:
                    Raise(
                        (byte)chance.Next(256),
                        new object?[] { chance.Next(), "?", new byte[100] }
                    );
                    break;
                case 10:
                    Call(view, "UpdateSlavePosition", "?", 3, new object?[] { null });
                    break;
                case 11 when chance.Next(200) == 0:
                    byte[] noise = new byte[64];
                    chance.NextBytes(noise);
                    link.Send(noise);
                    break;
            }
        }

        void Call(int view, string routine, params object?[] values) =>
            Raise(200, new object?[] { view, routine, values });

        void Raise(byte code, object? content) =>
            Say((byte)Op.Raise, code, (byte)Caching.None, To.Others, Packer.Pack(content));

        public void Leave() => link.Close();
    }
}
