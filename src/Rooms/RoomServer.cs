using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Vostrane.Rooms;

/// <summary>
/// Where players meet: keeps rooms with their players, properties and kept events, and passes on what players say to each other.
/// What they say means nothing to it. It works on threads of its own.
/// </summary>
public sealed class RoomServer : IDisposable
{
    /// <summary>Games that speak differently can't meet.</summary>
    public const int Version = 2;
    public const int DefaultPort = 47120;

    /// <summary>Who has no wish is told this one; all regions lead here.</summary>
    const string UsualRegion = "eu";
    const int MostGuests = 4096;

    /// <summary>From one machine elsewhere; a whole house may share an address.</summary>
    const int MostFromOnePlace = 64;

    /// <summary>Connections that haven't said who they are: a game does so at once.</summary>
    const int MostUnknown = 64;
    static readonly TimeSpan LongestSilenceOfUnknown = TimeSpan.FromSeconds(3);

    /// <summary>Rooms without anybody connected. Players on their way back bring theirs along.</summary>
    const int MostDeserted = 64;
    static readonly TimeSpan Tick = TimeSpan.FromSeconds(0.25);

    /// <summary>Everybody says something each second, even while he loads a level.</summary>
    static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(10);

    /// <summary>More players than ever come to one room.</summary>
    const int HighestNumber = 1_000_000;

    /// <summary>Guards who is here and in which room. It comes before a room's own lock, never after it.</summary>
    readonly Lock gate = new();

    /// <summary>Connections that ended, perhaps while somebody was speaking to them.</summary>
    readonly ConcurrentQueue<Guest> lost = new();
    readonly TimeProvider time;
    readonly ITimer timer;
    readonly List<Guest> guests = [];
    readonly Dictionary<string, ServerRoom> rooms = [];
    Socket? listener;
    bool listIsOld;
    volatile int playersInRooms;

    public RoomServer(TimeProvider? time = null)
    {
        this.time = time ?? TimeProvider.System;
        timer = this.time.CreateTimer(_ => LookAround(), null, Tick, Tick);
    }

    /// <summary>Opens a server for others to find, or answers null if there is one already.</summary>
    public static RoomServer? Listen(IPEndPoint at)
    {
        Socket socket = new(at.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            socket.Bind(at);
            socket.Listen();
        }
        catch (SocketException)
        {
            socket.Dispose();
            return null;
        }
        RoomServer server = new() { listener = socket };
        _ = server.Accept(socket);
        return server;
    }

    public int Port => ((IPEndPoint)listener!.LocalEndPoint!).Port;

    /// <summary>Nobody is connected.</summary>
    public bool IsEmpty
    {
        get
        {
            lock (gate)
                return guests.Count == 0;
        }
    }

    /// <summary>How many players are connected, and how many rooms there are.</summary>
    public (int Players, int Rooms) Figures
    {
        get
        {
            lock (gate)
                return (guests.Count(static g => g.IsKnown), rooms.Count);
        }
    }

    async Task Accept(Socket from)
    {
        try
        {
            while (true)
                Admit(new TcpLink(await from.AcceptAsync()));
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The server was closed.
        }
    }

    /// <summary>Takes a new connection.</summary>
    public void Admit(Link link)
    {
        Guest guest = new(link) { LastHeard = time.GetUtcNow() };
        link.Received = message => Hear(guest, message);
        link.Closed = () =>
        {
            lost.Enqueue(guest);
            // Whoever holds a lock sees to it when he is done.
            if (!gate.IsHeldByCurrentThread && guest.Room is not { IsSpeaking: true })
                LetGo();
        };
        lock (gate)
        {
            // Who says nothing makes way for who comes.
            if (guests.Count(static g => !g.IsKnown) >= MostUnknown)
                guests.Find(static g => !g.IsKnown)!.Link.Close();
            guests.Add(guest);
        }
        LetGo();
        link.Start();
        guest.Send(Op.Challenge, guest.Challenge);
    }

    public void Dispose()
    {
        timer.Dispose();
        listener?.Dispose();
        Guest[] all;
        lock (gate)
            all = [.. guests];
        foreach (Guest guest in all)
            guest.Link.Close();
    }

    /// <summary>Takes those out of their rooms whose connections have ended.</summary>
    void LetGo()
    {
        while (!lost.IsEmpty)
            lock (gate)
                while (lost.TryDequeue(out Guest? guest))
                {
                    guests.Remove(guest);
                    guest.IsGone = true;
                    if (guest.Seat is { } seat)
                        Leave(guest.Room!, seat, false);
                }
    }

    void Leave(ServerRoom room, ServerRoom.Seat seat, bool forGood)
    {
        room.Leave(seat, forGood, time.GetUtcNow());
        listIsOld = true;
        if (room.IsInUse)
            return;
        ServerRoom[] deserted = [.. rooms.Values.Where(static r => !r.IsInUse)];
        if (deserted.Length > MostDeserted)
            rooms.Remove(deserted.MinBy(static r => r.EmptySince)!.Options.Name);
    }

    /// <summary>Gives up whoever has been away too long, rooms that nobody uses and connections that say nothing.</summary>
    void LookAround()
    {
        lock (gate)
        {
            DateTimeOffset now = time.GetUtcNow();
            foreach (
                Guest silent in guests
                    .Where(g =>
                        now - g.LastHeard > (g.IsKnown ? LongestSilence : LongestSilenceOfUnknown)
                    )
                    .ToArray()
            )
                silent.Link.Close();
            foreach (ServerRoom room in rooms.Values.ToArray())
            {
                foreach (ServerRoom.Seat seat in room.Seats.ToArray())
                    if (seat.Guest is null && Since(seat.AwaySince) >= room.Options.PlayerTtl)
                        Leave(room, seat, true);
                if (room.Seats.Count == 0 && Since(room.EmptySince) >= room.Options.EmptyRoomTtl)
                {
                    rooms.Remove(room.Options.Name);
                    listIsOld = true;
                }
            }
            if (listIsOld)
                foreach (Guest guest in guests.Where(static g => g.InLobby).ToArray())
                    SendList(guest);
            listIsOld = false;
            playersInRooms = guests.Count(static g => g.Room is not null);

            double Since(DateTimeOffset moment) => (now - moment).TotalMilliseconds;
        }
        LetGo();
    }

    /// <summary>Tells of all rooms, or of as many as a message holds: the fullest first.</summary>
    void SendList(Guest guest)
    {
        int left = Link.LongestMessage / 2;
        object?[] shown =
        [
            .. rooms
                .Values.Where(static r => r.Options.Visible && r.Seats.Count > 0)
                .OrderByDescending(static r => r.Seats.Count)
                .Select(static r => r.Info.ToValues())
                .TakeWhile(info => (left -= Packer.Pack(info).Length) >= 0),
        ];
        guest.Send(Op.RoomList, [shown]);
    }

    void Hear(Guest guest, byte[] message)
    {
        DateTimeOffset now = time.GetUtcNow();
        guest.LastHeard = now;
        try
        {
            if (!guest.Messages.Take(1, now) || !guest.Bytes.Take(message.Length, now))
                throw new InvalidDataException("No game says so much");
            object?[] said = Packer.Unpack(message);
            // Nearly all that is said is for the players of one room.
            if (
                guest.IsKnown
                && said is [(byte)Op.Raise, byte code, byte caching, int whom, byte[] content]
            )
            {
                if (guest is { Room: { } room, Seat: { } seat })
                    room.Raise(seat, code, (Caching)caching, whom, content);
            }
            else
                lock (gate)
                    // His last words may come after the news that he is gone: nobody would ever take him out of a room again.
                    if (!guest.IsGone)
                        Answer(guest, said);
        }
        catch (Exception e) when (e is InvalidDataException or FormatException)
        {
            // Whoever says what nobody can understand is no game of ours.
            guest.Link.Close();
        }
        LetGo();
    }

    void Answer(Guest guest, object?[] message)
    {
        if (!guest.IsKnown)
        {
            Welcome(guest, message);
            return;
        }
        switch (message)
        {
            case [(byte)Op.Ping, double sent]:
                guest.Send(
                    Op.Pong,
                    sent,
                    (time.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds,
                    rooms.Count,
                    guests.Count,
                    playersInRooms
                );
                break;
            case [(byte)Op.JoinLobby]:
                guest.InLobby = true;
                SendList(guest);
                break;
            case [(byte)Op.SetName, string nickname]:
                guest.Name = Short(nickname);
                break;
            case [(byte)Op.JoinRandom, string filter, int players] when guest.Room is null:
                RoomFilter wanted = RoomFilter.Parse(filter);
                Enter(
                    guest,
                    rooms.Values.FirstOrDefault(r =>
                        r.Options.Visible
                        && r.Options.MaxPlayers == players
                        && r.HasRoom
                        && !IsIn(r, guest)
                        && wanted.Matches(r.Info.Properties)
                    ),
                    Failure.NoMatch
                );
                break;
            case [(byte)Op.Join, string wantedName] when guest.Room is null:
                Enter(guest, rooms.GetValueOrDefault(wantedName), Failure.NoRoom);
                break;
            case [(byte)Op.Create, object?[] options, Dictionary<string, object?> properties]
                when guest.Room is null:
                Create(guest, RoomOptions.From(options), properties);
                break;
            case [(byte)Op.Resume, ..] when guest.Room is null:
                Resume(guest, message);
                break;
            case [(byte)Op.Leave, bool isBack] when guest.Seat is { } seat:
                Leave(guest.Room!, seat, !isBack);
                guest.Send(Op.Left);
                break;
            case [(byte)Op.SetProperties, Dictionary<string, object?> changes]
                when guest.Seat is { } seat:
                guest.Room!.SetProperties(seat, changes);
                listIsOld = true;
                break;
        }
    }

    void Welcome(Guest guest, object?[] message)
    {
        if (
            message
                is not [
                    (byte)Op.Hello,
                    Version,
                    byte[] key,
                    byte[] signature,
                    string name,
                    string { Length: <= 16 } region,
                ]
            || PlayerKey.Identify(key, guest.Challenge, signature) is not { } id
        )
            throw new InvalidDataException("Another version, or not who he says");
        string origin = guest.Link.Origin;
        if (
            guests.Count(static g => g.IsKnown) >= MostGuests
            || origin.Length > 0
                && guests.Count(g => g.IsKnown && g.Link.Origin == origin) >= MostFromOnePlace
        )
        {
            guest.Link.Close();
            return;
        }
        (guest.UserId, guest.Name) = (id, Short(name));
        guest.Send(Op.Welcome, region.Length > 0 ? region : UsualRegion);
    }

    static string Short(string name) => name.Length <= 64 ? name : name[..64];

    /// <summary>Whether his place there is still kept: a random room must be another one.</summary>
    static bool IsIn(ServerRoom room, Guest guest) =>
        room.Seats.Exists(seat => seat.Player.UserId == guest.UserId);

    void Enter(Guest guest, ServerRoom? room, Failure otherwise)
    {
        if (room is null)
        {
            guest.Send(Op.Failed, (byte)otherwise);
            return;
        }
        // Who comes anew is no longer the one he was.
        if (room.Seats.Find(s => s.Player.UserId == guest.UserId) is { } old)
        {
            if (old.Guest is not null)
            {
                guest.Send(Op.Failed, (byte)Failure.AlreadyThere);
                return;
            }
            Leave(room, old, true);
        }
        if (!room.HasRoom)
        {
            guest.Send(Op.Failed, (byte)Failure.Full);
            return;
        }
        guest.InLobby = false;
        room.Enter(guest, time.GetUtcNow());
        listIsOld = true;
    }

    void Create(Guest guest, RoomOptions? options, Dictionary<string, object?> properties)
    {
        if (options is null || rooms.ContainsKey(options.Name))
        {
            guest.Send(Op.Failed, (byte)Failure.NotCreated);
            return;
        }
        ServerRoom room = new(options);
        properties.Remove(ServerRoom.PlacesKey);
        properties.Remove(ServerRoom.PlacesVersionKey);
        if (!room.Adopt(properties))
        {
            guest.Send(Op.Failed, (byte)Failure.NotCreated);
            return;
        }
        rooms[options.Name] = room;
        Enter(guest, room, Failure.NotCreated);
    }

    /// <summary>
    /// Gives a player his place back. If the server that had the room is gone, the first to come back brings the room along, and
    /// the others find their places kept.
    /// </summary>
    void Resume(Guest guest, object?[] message)
    {
        if (
            message
                is not [
                    _,
                    object?[] optionValues,
                    Dictionary<string, object?> properties,
                    object?[] playerValues,
                    >= 0
                    and <= HighestNumber
                    and int lastNumber,
                    > 0
                    and <= HighestNumber
                    and int number,
                ]
            || RoomOptions.From(optionValues) is not { } options
        )
            throw new InvalidDataException("Nobody was in such a room");
        object? places = properties.GetValueOrDefault(ServerRoom.PlacesKey);
        if (!rooms.TryGetValue(options.Name, out ServerRoom? room))
        {
            room = new ServerRoom(options)
            {
                LastNumber = lastNumber,
                RebuiltUntil = time.GetUtcNow() + TimeSpan.FromMilliseconds(options.PlayerTtl),
            };
            if (!room.Adopt(properties))
                throw new InvalidDataException("No room is like that");
            foreach (
                Player player in playerValues
                    .Select(Player.From)
                    .OfType<Player>()
                    .Where(static p => p.Number <= HighestNumber)
            )
                room.Reserve(player, places, time.GetUtcNow());
            rooms[options.Name] = room;
        }
        // Who came last may be unknown to the one who brought the room.
        if (time.GetUtcNow() < room.RebuiltUntil)
            room.Reserve(new Player(number, guest.UserId, guest.Name), places, time.GetUtcNow());
        if (
            room.Seats.Find(s => s.Player.Number == number) is not { } seat
            || seat.Player.UserId != guest.UserId
        )
        {
            guest.Send(Op.Failed, (byte)Failure.PlaceIsGone);
            return;
        }
        room.Resume(seat, guest);
        listIsOld = true;
    }
}
