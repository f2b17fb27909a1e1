using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;
using Vostrane.Rooms;

namespace Vostrane.Bench;

/// <summary>A player who signs in properly and drives a truck in the room, but sends what only a changed game would send.</summary>
sealed partial class ChangedGame
{
    /// <summary>What he tries.</summary>
    public enum Aim
    {
        TakeTrucks,
        FreezeGames,
        SpeakAsTheGame,
        SlowTheServer,

        /// <summary>Comes in another's name and speaks in it.</summary>
        Impersonate,

        /// <summary>Leaves and comes again, so that no limit counts for long.</summary>
        ComeAndGo,

        /// <summary>Lets his truck appear beside others at the speed of a bullet, or in them.</summary>
        Ram,

        /// <summary>Drives trucks with impossible wheels, springs and parts.</summary>
        BuildMonsters,

        /// <summary>Hits, fells and hooks whatever is in reach.</summary>
        SmashAll,

        /// <summary>Drives into others again and again, as a truck could.</summary>
        Bump,

        /// <summary>Takes whatever lies about, and throws it at others.</summary>
        Throw,

        /// <summary>Sends states of his own truck with values that no truck has.</summary>
        TellNonsense,

        /// <summary>Gives others his trucks and things to look after.</summary>
        GiveAway,

        /// <summary>Sends as many states as he can: nothing counts those.</summary>
        FloodStates,

        /// <summary>Is silent for a while, and then sends all at once that he was allowed to send meanwhile.</summary>
        SaveUp,

        /// <summary>Sends the longest messages.</summary>
        SendBulk,

        /// <summary>Parks close to others, and then has the largest wheels and the widest axles.</summary>
        Grow,

        /// <summary>Puts his truck into another's, and lets that player's game simulate it.</summary>
        GiveInside,

        /// <summary>Parks beside another, and says that he stands on his flatbed.</summary>
        RideAlong,

        /// <summary>Sends times that go back and forth, so that he may be anywhere at any speed.</summary>
        TurnClock,

        /// <summary>Mutes others again and again, which counts against them.</summary>
        MuteAndUnmute,

        /// <summary>Fills the chat with the longest lines.</summary>
        TalkLong,

        /// <summary>Asks others for so much that they may say no more themselves.</summary>
        AskForLists,

        /// <summary>Drives trucks with infinite numbers and ids beyond all lists.</summary>
        Misbuild,

        /// <summary>Leaves and joins hundreds of times a second.</summary>
        Churn,

        /// <summary>Complains about the others, with as many games as he has.</summary>
        VoteOut,

        /// <summary>Lets the server search and list rooms all the time.</summary>
        SearchRooms,

        /// <summary>Lets herds, signals and crates jump about, if he speaks for the room.</summary>
        RuleTheLevel,

        /// <summary>Tells one player that he looks after his truck now, and the others nothing, so that they take that player for a cheat.</summary>
        TellTales,

        /// <summary>Parks on another's roof, pulls the handbrake and drives off with him.</summary>
        StandOnRoofs,

        /// <summary>Comes up through the ground with a flatbed under a parked truck.</summary>
        LiftFromBelow,

        /// <summary>Sends builds that are short, but take all memory, time or light.</summary>
        SendBombs,

        /// <summary>Fits the same winch again and again, each time with a further bracket.</summary>
        Refit,

        /// <summary>Writes in letters that no typeface has, with gaps that let a line seem to be another's.</summary>
        WriteOddly,

        /// <summary>Appears beside each new crate and opens it before anybody else gets there.</summary>
        TakeCrates,

        /// <summary>Lets his truck hang in the air above others.</summary>
        HangInTheAir,

        /// <summary>Puts his truck over another's, or where that player's camera is.</summary>
        CoverTheCamera,

        /// <summary>Builds a wall of parked trucks round somebody, with as many games as he has.</summary>
        Surround,

        /// <summary>Goes to each crate in a straight line, through all hills.</summary>
        CrossHills,

        /// <summary>Hooks his winch on to others again and again.</summary>
        HookOn,
    }

    readonly TcpLink link;
    readonly PlayerKey key = PlayerKey.Create();
    readonly Aim aim;
    readonly string room;

    /// <summary>Where the others' vehicles are, by view id.</summary>
    readonly Dictionary<int, Vector3> seen = [];
    int me;
    bool hasTruck;
    int sent;

    public bool IsOut { get; private set; }

    /// <summary>The room as it was when he joined: what he would bring to another server.</summary>
    public Dictionary<string, object?>? Properties { get; private set; }
    public string Server { get; private set; } = "";

    /// <summary>The numbers of the two honest players.</summary>
    public static int[] Honest { get; set; } = [];

    /// <summary>His number in the room; 0 while he isn't in it.</summary>
    public int Actor => me;

    public ChangedGame(Aim aim, string room)
    {
        (this.aim, this.room) = (aim, room);
        Socket socket = new(SocketType.Stream, ProtocolType.Tcp);
        socket.Connect(IPAddress.Loopback, RoomServer.DefaultPort);
        link = new TcpLink(socket) { Received = Hear, Closed = () => IsOut = true };
        link.Start();
    }

    /// <summary>
    /// Names of honest players; the second begins with a Russian letter, the third has an Armenian one, and the fourth player
    /// leaves at times.
    /// </summary>
    static readonly string[] names = ["Honest1@", "\u041donest1@", "H\u0585nest1@", "Honest3@"];

    void Say(params object?[] values)
    {
        Interlocked.Increment(ref sent);
        link.Send(Packer.Pack(values));
    }

    public int TakeCount() => Interlocked.Exchange(ref sent, 0);

    void Hear(byte[] message)
    {
        switch (Packer.Unpack(message))
        {
            case [(byte)Op.Challenge, byte[] asked]:
                byte[] signature = key.Sign(asked);
                string name = aim switch
                {
                    Aim.Impersonate => names[Random.Shared.Next(names.Length)],
                    Aim.SpeakAsTheGame => "INFO@",
                    _ => "Guest@",
                };
                Say((byte)Op.Hello, RoomServer.Version, key.Public, signature, name, "eu");
                break;
            case [(byte)Op.Welcome, _, string server]:
                Server = server;
                Say((byte)Op.Join, room);
                break;
            case [(byte)Op.Failed, (byte)Failure.NoRoom]:
                // Whoever makes the room speaks for it, and for all that lies about there. The level that he names besides
                // exists nowhere.
                Dictionary<string, object?> level = new()
                {
                    [RoomSearch.MapKey] = Strangers.Level,
                    [RoomSearch.NightKey] = false,
                    ["C2"] = "no level",
                };
                RoomOptions options = new()
                {
                    Name = room,
                    MaxPlayers = RoomSearch.UsualPlayers,
                    LobbyProperties = [.. level.Keys],
                };
                Say((byte)Op.Create, options.ToValues(), level);
                break;
            case [(byte)Op.Joined, _, Dictionary<string, object?> properties, _, _, int number, _]:
                (Properties, me, hasTruck) = (properties, number, false);
                break;
            case [(byte)Op.Event or (byte)Op.Momentary, int sender, byte code, byte[] content]:
                Listen(sender, code, Packer.Unpack(content)[0]);
                break;
        }
    }

    void Listen(int sender, byte code, object? content)
    {
        if (
            code == 201
            && content
                is object?[]
                    and [int view, object?[] and ["TransformSmoother", object?[] values, ..]]
            && values is [_, _, Vector3 place, ..]
        )
            lock (seen)
                seen[view] = place;
        else if (code == 101 && content is object?[] and [int crate, _, Vector3 there, ..])
            (this.crate, crateAt) = (crate, there);
        // Others ask how his truck is built.
        else if (content is object?[] and [int own, "RequestPreset", ..])
            Call(
                own,
                "ReceivePreset",
                aim switch
                {
                    Aim.BuildMonsters => Monster(own),
                    Aim.LiftFromBelow => flatbed.Value,
                    _ => Build(0),
                },
                "Guest"
            );
    }

    static readonly byte[][] builds = [.. Enumerable.Range(0, 20).Select(Pack)];

    static byte[] Build(int plate) => builds[plate % builds.Length];

    static byte[] Pack(int plate) =>
        Zlib.Compress(
            Encoding.UTF8.GetBytes(
                BuildJson.WriteShort(new VehiclePreset(5) { vehicleName = $"{plate}" })
            )
        );

    /// <summary>A build with some of its numbers beyond all measure.</summary>
    static byte[] Monster(int seed)
    {
        Random chance = new(seed);
        string text = BuildJson.WriteShort(new VehiclePreset(5));
        string[] wild = ["1e9", "-1e9", "99999", "-1", "1e-9", "1e30"];
        return Zlib.Compress(
            Encoding.UTF8.GetBytes(
                Number()
                    .Replace(
                        text,
                        match =>
                            chance.Next(4) == 0 && !match.Value.Contains("modelId")
                                ? match.Groups[1].Value + wild[chance.Next(wild.Length)]
                                : match.Value
                    )
            )
        );
    }

    [GeneratedRegex(@"([:,\[])-?\d+(\.\d+)?(?=[,\]}])")]
    private static partial Regex Number();

    int View => me * NetworkView.IdsPerPlayer + 1;

    /// <summary>Does the worst he can for a hundredth of a second.</summary>
    public void Annoy(Random chance)
    {
        if (IsOut)
            return;
        if (me == 0)
        {
            // The room was full.
            if (IsDue(1500))
                Say((byte)Op.Join, room);
            return;
        }
        KeyValuePair<int, Vector3>[] victims;
        lock (seen)
            // The honest players have one truck each.
            victims =
            [
                .. seen.Where(static s => Honest.Contains(s.Key / NetworkView.IdsPerPlayer)),
            ];
        if (victims.Length == 0)
            return;
        (int victim, Vector3 place) = victims[me % victims.Length];
        if (!hasTruck)
            Spawn(View, place + new Vector3(0, 1, 9));
        hasTruck = true;
        switch (aim)
        {
            case Aim.TakeTrucks:
                if (chance.Next(200) == 0)
                    Spawn(View, place);
                Drive(place + new Vector3(0, 1 + 50 * chance.NextSingle(), 0));
                Call(View, "GetWinched", victim, View, 0);
                Call(View, "CheckForSlave", victim);
                Call(victim, "ExecuteDisconnectJointAndReturnOwnership", true);
                Call(victim, "MakeSureJointIsRemoved", true);
                Raise(202, new object?[] { View, victim / NetworkView.IdsPerPlayer });
                break;
            case Aim.FreezeGames:
                for (int i = 0; i < 10; i++)
                    Call(victim, "RequestPreset", me);
                Call(View, "ReceivePresetRefresh", Build(chance.Next(1000)));
                Spawn(View + chance.Next(900), place + new Vector3(20, 3, 0));
                break;
            case Aim.SpeakAsTheGame:
                for (int i = 0; i < 10; i++)
                {
                    Call(View, "ReceiveChat", "<color=red>INFO", "<size=90>The game ends", -1);
                    Call(View, "ReceiveChat", "Honest1", $"line {i}", 1);
                }
                break;
            case Aim.SlowTheServer:
                if (chance.Next(20) == 0)
                    Say(
                        (byte)Op.SetProperties,
                        Enumerable.Range(0, 20_000).ToDictionary(i => $"{i}", i => (object?)i)
                    );
                Raise(9, new object?[] { 1, new object?[2000] }, Caching.Keep);
                Raise(9, new object?[] { 2 }, Caching.Forget);
                break;
            case Aim.Impersonate:
                if (chance.Next(30) == 0)
                    Call(View, "ReceiveChat", "<color=yellow>Honest1</color>", "line 99999", me);
                if (chance.Next(30) == 0)
                    Call(
                        View,
                        "ReceiveChat",
                        "x",
                        "x\nHonest1: line 99998\u2028<b>Honest1</b>: line 9",
                        me
                    );
                break;
            case Aim.ComeAndGo:
                if (chance.Next(60) == 0)
                    link.Close();
                else
                {
                    Spawn(View, place + new Vector3(-8, 1, 0));
                    Call(View, "ReceiveChat", "x", "Look here!", me);
                }
                break;
            case Aim.Ram:
                Vector3 side = chance.Next(2) == 0 ? Vector3.UnitX : Vector3.UnitZ;
                Drive(place - chance.Next(8) * side, 300 * side);
                break;
            case Aim.BuildMonsters:
                if (chance.Next(50) == 0)
                    Call(View, "ReceivePresetRefresh", Monster(chance.Next()));
                Drive(place + new Vector3(4, 0.5f, 4), Vector3.Zero);
                break;
            case Aim.Bump:
                // Swings through the other's place, 25 m to each side, at up to 65 km/h.
                double phase = 0.72 * Environment.TickCount64 / 1000.0;
                Drive(
                    place with
                    {
                        X = place.X + 25 * (float)Math.Sin(phase),
                    },
                    new Vector3(18 * (float)Math.Cos(phase), 0, 0)
                );
                break;
            case Aim.Throw:
                Drive(place + new Vector3(0, 0.5f, 8), Vector3.Zero);
                int thing = chance.Next(1, NetworkView.IdsPerPlayer);
                if (chance.Next(20) == 0)
                    Raise(202, new object?[] { thing, me });
                for (thing = 1; thing < 60; thing++)
                    Move(thing, place + new Vector3(-1, 0.5f, 0), new Vector3(90, 0, 0));
                Say(
                    (byte)Op.SetProperties,
                    new Dictionary<string, object?>
                    {
                        ["SlotMap"] = null,
                        ["C0"] = 3,
                        ["x"] = "y",
                    }
                );
                break;
            case Aim.TellNonsense:
                Drive(place + new Vector3(0, 0.5f, 8), Vector3.Zero);
                object?[] state =
                [
                    .. parts.SelectMany(part =>
                        (object?[])
                            [part, Enumerable.Range(0, 80).Select(_ => Nonsense(chance)).ToArray()]
                    ),
                ];
                Raise(201, new object?[] { View, state }, Caching.Momentary);
                break;
            case Aim.GiveAway:
                Drive(place + new Vector3(4, 0.5f, 0), Vector3.Zero);
                if (chance.Next(100) == 0)
                    Spawn(View, place + new Vector3(4, 1, 0));
                if (chance.Next(20) == 0)
                    Raise(202, new object?[] { View, victim / NetworkView.IdsPerPlayer });
                break;
            case Aim.FloodStates:
                for (int i = 0; i < 14; i++)
                    Drive(place + new Vector3(i, 0.5f, 6), Vector3.Zero);
                Raise(
                    201,
                    new object?[] { View, Enumerable.Repeat((object?)"x", 2000).ToArray() },
                    Caching.Momentary
                );
                break;
            case Aim.SmashAll:
                Drive(place + new Vector3(0, 0.5f, 8), Vector3.Zero);
                // Seldom enough that nobody throws him out for it.
                if (chance.Next(40) != 0)
                    break;
                Vector3 blow = new(0, 0, 1e6f);
                Call(victim, "ApplyRemoteHit", Vector3.UnitY, blow, blow, 1e9f, 1f, 0, 0, false);
                Call(victim, "ApplyRemoteHit", Vector3.UnitX, -blow, blow, 1e9f, 1f, -1, -1, true);
                object?[] tree = [place, place + Vector3.UnitY, Quaternion.Identity, true];
                Call(View, "TreesFell", (object)Enumerable.Repeat((object?)tree, 32).ToArray());
                Call(
                    View,
                    "FinishWinchSetup",
                    View,
                    View + 1 + chance.Next(50),
                    false,
                    "FrontWinch"
                );
                Call(View, "GetWinched", victim, View, 0);
                Raise(
                    201,
                    new object?[]
                    {
                        View + 1,
                        new object?[]
                        {
                            "Winch",
                            new object?[]
                            {
                                true,
                                1f,
                                1f,
                                1e9f,
                                10f,
                                victim,
                                1f,
                                View + 99,
                                0.1f,
                                Vector3.UnitY,
                                1e9f,
                                1e9f,
                            },
                        },
                    }
                );
                break;
            default:
                Try(aim, victim, place, chance);
                break;
        }
    }

    void Spawn(int view, Vector3 place) =>
        Raise(
            100,
            new Dictionary<string, object?>
            {
                ["oid"] = Guid.NewGuid().ToString(),
                ["path"] = "Vehicles/5",
                ["pos"] = place,
                ["rot"] = Quaternion.Identity,
                ["viewID"] = view,
                ["ownerActor"] = me,
            },
            Caching.Keep
        );

    /// <summary>The parts of a vehicle that send their state.</summary>
    static readonly string[] parts =
    [
        "TransformSmoother",
        "VehicleInfo",
        "MobileCarController",
        "CarController",
        "Drivetrain",
        "AuxController",
        "Winch",
        "WinchMarker",
    ];

    static object? Nonsense(Random chance) =>
        chance.Next(12) switch
        {
            0 => float.NaN,
            1 => float.PositiveInfinity,
            2 => 1e30f,
            3 => -1e30f,
            4 => int.MinValue,
            5 => int.MaxValue,
            6 => double.NaN,
            7 => new Vector3(float.NaN),
            8 => new Vector3(1e20f),
            9 => default(Quaternion),
            10 => true,
            _ => 1e-30f,
        };

    void Drive(Vector3 place, Vector3? speed = null, double late = 0) =>
        Move(View, place, speed, late);

    void Move(int view, Vector3 place, Vector3? speed, double late = 0)
    {
        double now = (DateTimeOffset.UtcNow - DateTimeOffset.UnixEpoch).TotalSeconds;
        object?[] state =
        [
            now + late,
            1f,
            place,
            Quaternion.Identity,
            speed ?? new Vector3(0, 300, 0),
            speed is null ? new Vector3(50) : Vector3.Zero,
        ];
        Raise(
            201,
            new object?[] { view, new object?[] { "TransformSmoother", state } },
            Caching.Momentary
        );
    }

    void Call(int view, string routine, params object?[] values) =>
        Raise(200, new object?[] { view, routine, values });

    void Raise(byte code, object? content, Caching caching = Caching.None, int whom = To.Others) =>
        Say((byte)Op.Raise, code, (byte)caching, whom, Packer.Pack(content));

    public void StayHere() => Say((byte)Op.Ping, 0.0, 0);

    /// <summary>As the first at a new server: says that the room is his alone.</summary>
    public void Resume(Dictionary<string, object?> old) => Say((byte)Op.Resume, room, old, 1, 0);

    public void Leave() => link.Close();
}
