using System.Net;
using System.Net.Sockets;
using System.Text;
using Vostrane.Rooms;

namespace Vostrane.Bench;

/// <summary>A player who signs in properly and drives a truck in the room, but sends what only a changed game would send.</summary>
sealed class ChangedGame
{
    /// <summary>What he tries.</summary>
    public enum Aim
    {
        TakeTrucks,
        FreezeGames,
        SpeakAsTheGame,
        SlowTheServer,
    }

    readonly TcpLink link;
    readonly PlayerKey key = PlayerKey.Create();
    readonly Aim aim;
    readonly string room;

    /// <summary>Where the others' vehicles are, by view id.</summary>
    readonly Dictionary<int, Vector3> seen = [];
    int me;
    int sent;

    public bool IsOut { get; private set; }

    /// <summary>The room as it was when he joined: what he would bring to another server.</summary>
    public Dictionary<string, object?>? Properties { get; private set; }
    public string Server { get; private set; } = "";

    public ChangedGame(Aim aim, string room)
    {
        (this.aim, this.room) = (aim, room);
        Socket socket = new(SocketType.Stream, ProtocolType.Tcp);
        socket.Connect(IPAddress.Loopback, RoomServer.DefaultPort);
        link = new TcpLink(socket) { Received = Hear, Closed = () => IsOut = true };
        link.Start();
    }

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
                Say((byte)Op.Hello, RoomServer.Version, key.Public, signature, "Guest@", "eu");
                break;
            case [(byte)Op.Welcome, _, string server]:
                Server = server;
                Say((byte)Op.Join, room);
                break;
            case [(byte)Op.Joined, _, Dictionary<string, object?> properties, _, _, int number, _]:
                (Properties, me) = (properties, number);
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
        // Others ask how his truck is built.
        else if (content is object?[] and [int own, "RequestPreset", ..])
            Call(own, "ReceivePreset", Build(0), "Guest");
    }

    static readonly byte[][] builds = [.. Enumerable.Range(0, 20).Select(Pack)];

    static byte[] Build(int plate) => builds[plate % builds.Length];

    static byte[] Pack(int plate) =>
        Zlib.Compress(
            Encoding.UTF8.GetBytes(
                BuildJson.WriteShort(new VehiclePreset(5) { vehicleName = $"{plate}" })
            )
        );

    int View => me * NetworkView.IdsPerPlayer + 1;

    /// <summary>Does the worst he can for a hundredth of a second.</summary>
    public void Annoy(Random chance)
    {
        if (me == 0 || IsOut)
            return;
        KeyValuePair<int, Vector3>[] victims;
        lock (seen)
            victims = [.. seen.Where(s => s.Key / NetworkView.IdsPerPlayer != me)];
        if (victims.Length == 0)
            return;
        (int victim, Vector3 place) = victims[chance.Next(victims.Length)];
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

    void Drive(Vector3 place)
    {
        double now = (DateTimeOffset.UtcNow - DateTimeOffset.UnixEpoch).TotalSeconds;
        object?[] state =
        [
            now,
            1f,
            place,
            Quaternion.Identity,
            new Vector3(0, 300, 0),
            new Vector3(50),
        ];
        Raise(201, new object?[] { View, new object?[] { "TransformSmoother", state } });
    }

    void Call(int view, string routine, params object?[] values) =>
        Raise(200, new object?[] { view, routine, values });

    void Raise(byte code, object? content, Caching caching = Caching.None) =>
        Say((byte)Op.Raise, code, (byte)caching, To.Others, Packer.Pack(content));

    /// <summary>As the first at a new server: says that the room is his alone.</summary>
    public void Resume(Dictionary<string, object?> old) => Say((byte)Op.Resume, room, old, 1, 0);

    public void Leave() => link.Close();
}
