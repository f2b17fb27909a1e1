using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Vostrane.Rooms;

/// <summary>
/// The server for rooms: it keeps their players, properties and stored events, and forwards the players' messages. It runs on
/// its own threads.
/// </summary>
public sealed partial class RoomServer : IDisposable
{
    /// <summary>The protocol's version. Games with different versions can't play together.</summary>
    public const int Version = 8;
    public const int DefaultPort = 47120;

    /// <summary>Name of the remote call that contains a player's chat message, so that the server can block it.</summary>
    public const string ChatCall = "ReceiveChat";

    /// <summary>Default region; all regions lead to this server.</summary>
    const string UsualRegion = "eu";
    const int MostGuests = 4096;

    /// <summary>
    /// Greatest number of logged-in connections from one address, which a whole household or even a town may share.
    /// </summary>
    const int MostFromOnePlace = 100;

    /// <summary>
    /// Size limits in bytes for messages from a client: before his login (a key, a signature and a name), and after it.
    /// </summary>
    const int LongestGreeting = 4096;
    const int LongestRequest = ServerRoom.LongestEvent + 16 * 1024;

    /// <summary>
    /// Greatest number of values in a message from a client, and in an event. The game's longest ones, such as a vehicle's
    /// state or a list of felled trees, have about 200.
    /// </summary>
    internal const int MostValues = 1000;

    /// <summary>
    /// Greatest number of connections that haven't logged in yet, in all and from one address. The game logs in immediately,
    /// but on a slow line that takes half a second.
    /// </summary>
    const int MostUnknown = 2048;
    const int MostUnknownFromOnePlace = 512;
    static readonly TimeSpan LongestSilenceOfUnknown = TimeSpan.FromSeconds(3);

    /// <summary>
    /// Greatest number of rooms without any connected player whose last one came from the same address. Beyond that, the room
    /// that was in use for the shortest time is removed. So nobody costs others their room while their lines are broken.
    /// </summary>
    const int MostDeserted = 64;
    static readonly TimeSpan Tick = TimeSpan.FromSeconds(0.25);

    /// <summary>
    /// Least time between two room lists that everybody in the lobby is sent, and the size limit of such a list in bytes.
    /// </summary>
    static readonly TimeSpan ListPause = TimeSpan.FromSeconds(1);
    const int LongestList = 64 * 1024;

    /// <summary>
    /// Time without any message after which a connection counts as lost. The game sends something every second, even while it
    /// loads a level.
    /// </summary>
    static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(10);

    /// <summary>Greatest lengths of an offence's name and of a filter for rooms.</summary>
    const int LongestOffence = 40;
    const int LongestFilter = 400;

    /// <summary>
    /// Time after the server's start in which players of its predecessor may return to their rooms, even if somebody else has
    /// created a room with the same name before them.
    /// </summary>
    static readonly TimeSpan returning = TimeSpan.FromSeconds(10);
    readonly DateTimeOffset started;

    /// <summary>
    /// Highest player number that is accepted in a room's record. Players are numbered in the order in which they join, and
    /// no real room gets that far. If anybody may have signed the record, it is HighestUnproven: whoever joins the restored
    /// room gets a higher number, with which he must be able to return.
    /// </summary>
    const int HighestNumber = 1_000_000;
    const int HighestUnproven = HighestNumber / 2;

    /// <summary>Lock for the lists of guests and rooms. It must be taken before a room's own lock, never after it.</summary>
    readonly Lock gate = new();

    /// <summary>Connections that have ended but aren't removed yet: one may end while a message is being sent to it.</summary>
    readonly ConcurrentQueue<Guest> lost = new();
    readonly TimeProvider time;
    readonly ITimer timer;
    readonly List<Guest> guests = [];

    /// <summary>
    /// Connections that may not have logged in yet, the oldest first. Those that have logged in meanwhile are removed when
    /// the next one is added.
    /// </summary>
    readonly List<Guest> newcomers = [];

    /// <summary>Key that signs the room records.</summary>
    readonly PlayerKey key;

    /// <summary>Ids of servers whose room records are trusted; null to trust any.</summary>
    readonly HashSet<string>? predecessors;

    /// <summary>
    /// All rooms, the oldest first. Two have the same name if a new server can't tell which of two records of such a room is
    /// true, so that no false one keeps players out.
    /// </summary>
    readonly List<ServerRoom> rooms = [];
    readonly SpareLine spareLine = new();

    /// <summary>The line of each address, shared by the players there; this machine has none.</summary>
    readonly Dictionary<string, AddressLine> addresses = [];
    Socket? listener;

    /// <summary>
    /// The message with the list of rooms, which is packed when somebody first needs it. If <c>listIsOld</c> is true, rooms
    /// have changed since, and the next list is sent to the whole lobby after <see cref="ListPause"/>.
    /// </summary>
    byte[]? list;
    bool listIsOld;
    DateTimeOffset listedAt;
    volatile int playersInRooms;

    /// <summary>Creates a server that doesn't listen to a port: connections are passed to <see cref="Admit"/>.</summary>
    /// <param name="key">Key of a permanent server, which trusts only its own room records.</param>
    /// <param name="predecessors">
    /// Ids of earlier servers whose room records are trusted, as known to the game that starts this server.
    /// </param>
    public RoomServer(
        TimeProvider? time = null,
        PlayerKey? key = null,
        IReadOnlyCollection<string>? predecessors = null
    )
    {
        this.key = key ?? PlayerKey.Create();
        if (key is not null || predecessors is { Count: > 0 })
            this.predecessors = [.. predecessors ?? [], this.key.Id];
        this.time = time ?? TimeProvider.System;
        started = this.time.GetUtcNow();
        timer = this.time.CreateTimer(_ => LookAround(), null, Tick, Tick);
    }

    /// <summary>Starts a server that others can connect to; null if the port is already in use.</summary>
    public static RoomServer? Listen(
        IPEndPoint at,
        PlayerKey? key = null,
        IReadOnlyCollection<string>? predecessors = null
    )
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
        RoomServer server = new(null, key, predecessors) { listener = socket };
        _ = server.Accept(socket);
        return server;
    }

    public int Port => ((IPEndPoint)listener!.LocalEndPoint!).Port;

    /// <summary>Whether no player is connected.</summary>
    public bool IsEmpty
    {
        get
        {
            lock (gate)
                return guests.Count == 0;
        }
    }

    /// <summary>The number of connected players, and of rooms.</summary>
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
        while (true)
            try
            {
                Socket socket = await from.AcceptAsync();
                Admit(new TcpLink(socket) { Server = TcpLink.AddressOf(socket.LocalEndPoint) });
            }
            catch (ObjectDisposedException)
            {
                return;
            }
            catch (SocketException)
            {
                if (from.SafeHandle.IsClosed)
                    return;
                // Accepting a connection failed: the player is already gone, or too many connections are open. Waits a moment
                // before the next try.
                await Task.Delay(10);
            }
    }

    /// <summary>
    /// Called when a player reports an offence: key id of the reporting player and his address, key id of the offender, name
    /// of the offence.
    /// </summary>
    public Action<string, string, string, string>? Accused { get; set; }

    /// <summary>Called for each chat message: key id of the player who has said it, and its text.</summary>
    public Action<string, string>? Said { get; set; }

    /// <summary>Accepts a new connection.</summary>
    /// <param name="rights">What the player may do; null for everything.</param>
    public void Admit(Link link, Rights? rights = null)
    {
        Guest guest = new(link, rights ?? new(), time.GetUtcNow());
        link.SpareLine = spareLine;
        AddressLine? line = null;
        link.Longest = LongestGreeting;
        link.Received = message => Hear(guest, message);
        link.Closed = () =>
        {
            lost.Enqueue(guest);
            // Players whose connection has ended can't be removed while this thread holds the lock of the server or of the
            // player's room. In that case they stay in the queue of lost connections, and are removed a little later.
            if (!gate.IsHeldByCurrentThread && guest.Room is not { IsSpeaking: true })
                LetGo();
        };
        lock (gate)
        {
            // If too many connections are waiting for a login, the oldest from the address with the most is closed, so that a
            // flood from one machine keeps nobody else out.
            newcomers.RemoveAll(static g => g.IsKnown || g.IsGone);
            string? crowd =
                newcomers.Count >= MostUnknown
                    ? newcomers.GroupBy(static g => g.Link.Origin).MaxBy(Enumerable.Count)!.Key
                : link.Origin.Length > 0
                && newcomers.Count(g => g.Link.Origin == link.Origin) >= MostUnknownFromOnePlace
                    ? link.Origin
                : null;
            if (crowd is not null)
                newcomers.Find(g => g.Link.Origin == crowd)!.Link.Close();
            newcomers.Add(guest);
            guests.Add(guest);
            if (link.Origin.Length > 0 && !addresses.TryGetValue(link.Origin, out line))
                addresses[link.Origin] = line = new();
            link.AddressLine = line;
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

    /// <summary>Removes ended connections, and their players from the rooms.</summary>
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
        ServerRoom[] deserted = [.. rooms.Where(r => !r.IsInUse && r.LeftFrom == room.LeftFrom)];
        if (deserted.Length > MostDeserted)
            rooms.Remove(deserted.MinBy(static r => r.EmptySince - r.MadeAt)!);
    }

    /// <summary>Removes players who have been away too long, unused rooms and silent connections.</summary>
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
            foreach (ServerRoom room in rooms.ToArray())
            {
                room.CatchUp();
                foreach (ServerRoom.Seat seat in room.Seats.ToArray())
                    if (seat.Guest is null && Since(seat.AwaySince) >= room.Options.PlayerTtl)
                        Leave(room, seat, true);
                if (room.Seats.Count == 0 && Since(room.EmptySince) >= room.Options.EmptyRoomTtl)
                {
                    rooms.Remove(room);
                    listIsOld = true;
                }
            }
            if (listIsOld && now - listedAt >= ListPause)
            {
                (list, listIsOld, listedAt) = (null, false, now);
                foreach (Guest guest in guests)
                    if (guest.InLobby && !guest.Link.IsBusy)
                        guest.Link.SendInTurn(list ??= PackList());
            }
            NoteRegulars();
            playersInRooms = guests.Count(static g => g.Room is not null);
            spareLine.Players = guests.Count;
            ShareLines();
            guesses.Forget(now);
            foreach ((string origin, DateTimeOffset last) in votes)
                if (now - last > longestGrudge)
                    votes.Remove(origin);

            double Since(DateTimeOffset moment) => (now - moment).TotalMilliseconds;
        }
        LetGo();
    }

    void ShareLines()
    {
        ILookup<string, Guest> there = guests.ToLookup(static guest => guest.Link.Origin);
        foreach ((string origin, AddressLine line) in addresses)
            if (there.Contains(origin))
                line.Adapt([.. there[origin].Select(static guest => guest.Link)]);
            else
                addresses.Remove(origin);
    }

    /// <summary>
    /// The message with the list of rooms, fullest first. If it gets too long, some are left out: first of those who have opened
    /// several, then the emptiest, then those with long texts. So nobody can push out others' rooms.
    /// </summary>
    byte[] PackList()
    {
        int left = LongestList;
        object?[] shown =
        [
            .. rooms
                .Where(static r => r.Options.Visible && r.Seats.Count > 0)
                .GroupBy(static r => r.MadeFrom)
                .SelectMany(static his =>
                    his.Select(static r => r.Info)
                        .OrderByDescending(static r => r.PlayerCount)
                        .Select(static (r, before) => (Room: r, Before: before))
                )
                .Concat(
                    elsewhere
                        .Where(static r => r.Visible)
                        .Select(static r => (Room: r.Info, Before: 0))
                )
                .Select(static r => (r.Room, r.Before, Values: r.Room.ToValues()))
                .Select(static r =>
                    (r.Room, r.Before, r.Values, Bytes: Packer.Pack(r.Values).Length)
                )
                .OrderBy(static r => r.Before)
                .ThenByDescending(static r => r.Room.PlayerCount)
                .ThenBy(static r => r.Bytes)
                .TakeWhile(r => (left -= r.Bytes) >= 0)
                .OrderByDescending(static r => r.Room.PlayerCount)
                .Select(static r => r.Values),
        ];
        return Packer.Pack((byte)Op.RoomList, shown);
    }

    void Hear(Guest guest, byte[] message)
    {
        DateTimeOffset now = time.GetUtcNow();
        guest.LastHeard = now;
        try
        {
            if (
                message.Length > guest.Link.Longest
                || !guest.Messages.Take(1, now)
                || !guest.Bytes.Take(message.Length, now)
            )
                throw new InvalidDataException("No game says so much");
            if (Packer.FirstByte(message) is not { } kind)
                throw new InvalidDataException("No game begins like that");
            bool isForRoom = guest.IsKnown && kind == (byte)Op.Raise;
            // A message that the player mayn't send now isn't even unpacked: that would halt the game in which the server may run.
            if (isForRoom && guest.Seat is null)
                return;
            if (!isForRoom && !guest.MayAsk((Op)kind, message.Length, now))
            {
                // Messages about the player's room are only dropped, as others can make his game send many: it reports each
                // foul line, for instance.
                if (!guest.IsKnown || !Unconfirmed.MustArrive([kind]))
                    throw new InvalidDataException("No game asks so much");
                if (guest.Seat is { } his)
                    his.Said++;
                return;
            }
            object?[] said = Packer.Unpack(message, MostValues);
            if (guest.Seat is { } place && Unconfirmed.MustArrive(said))
                place.Said++;
            // Messages within a room, which are nearly all, need only that room's lock.
            if (isForRoom)
            {
                if (said is not [_, byte code, byte caching, int whom, byte[] content])
                    throw new InvalidDataException("No event is like that");
                if (guest is not { Room: { } room, Seat: { } seat })
                    return;
                bool isMomentary = (Caching)caching == Caching.Momentary;
                if (
                    (
                        isMomentary
                            ? seat.Limits.States.Take(1, now)
                                && seat.Limits.StateBytes.Take(content.Length, now)
                        : whom == To.Nobody ? seat.Limits.Stores.Take(1, now)
                        : seat.Limits.Events.Take(1, now)
                            && seat.Limits.EventBytes.Take(content.Length, now)
                    ) && room.Raise(seat, code, (Caching)caching, whom, content) is { } line
                )
                    Said?.Invoke(guest.UserId, line);
            }
            // All players receive changed properties, so they count like an event.
            else if (
                kind != (byte)Op.SetProperties
                || guest.Seat?.Limits.EventBytes.Take(message.Length, now) != false
            )
            {
                // Signatures are checked before the lock is taken: this takes long, and would hold up all other players.
                string? id = guest.IsKnown ? null : Identify(guest, said);
                RoomRecord? record = guest.IsKnown ? RecordIn(said) : null;
                lock (gate)
                    // A last message may arrive after its connection has ended. If it let the player join a room, he would
                    // never be removed from it.
                    if (guest.IsGone) { }
                    else if (id is not null)
                        Welcome(guest, id, said);
                    else
                        Answer(guest, said, record);
            }
        }
        catch (Exception e) when (e is InvalidDataException or FormatException)
        {
            // The game never sends malformed messages, so the connection is closed.
            guest.Link.Close();
        }
        LetGo();
    }

    /// <param name="record">The signed record of a room that came with the message.</param>
    void Answer(Guest guest, object?[] message, RoomRecord? record)
    {
        switch (message)
        {
            case [(byte)Op.Ping, double sent, int heard]:
                guest.Room?.Confirm(guest.Seat!, heard);
                guest.Send(
                    Op.Pong,
                    sent,
                    (time.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds,
                    rooms.Count + elsewhere.Length,
                    guests.Count + PlayersElsewhere,
                    playersInRooms + PlayersElsewhere,
                    guest.Seat?.Said ?? 0
                );
                break;
            case [(byte)Op.JoinLobby] when !guest.InLobby:
                guest.InLobby = true;
                guest.Link.SendInTurn(list ??= PackList());
                break;
            case [(byte)Op.SetName, string nickname]:
                guest.Name = PlayerName.Clean(nickname);
                break;
            case [(byte)Op.JoinRandom, string { Length: <= LongestFilter } filter, int players]
                when guest.Room is null:
                RoomFilter wanted = RoomFilter.Parse(filter);
                ServerRoom? match =
                    FindFor(guest, wanted, players, false) ?? FindFor(guest, wanted, players, true);
                if (
                    match is null
                    && Array.Find(
                        elsewhere,
                        r =>
                            r.Visible
                            && r.Info.MaxPlayers == players
                            && r.Info.PlayerCount < players
                            && wanted.Matches(r.Info.Properties)
                    )
                        is { } other
                )
                    guest.Send(Op.Elsewhere, other.Machine);
                else if (match is not null)
                    LetIn(guest, match);
                else
                    guest.Send(Op.Failed, (byte)Failure.NoMatch);
                break;
            case [(byte)Op.Join, string wantedName]
                when guest.Room is null && MachineFor(wantedName) is { } home:
                guest.Send(Op.Elsewhere, home);
                break;
            case [(byte)Op.Join, string wantedName] when guest.Room is null:
                Join(guest, wantedName);
                break;
            case [(byte)Op.Create, object?[] options, Dictionary<string, object?> properties]
                when guest.Room is null:
                Create(guest, options, properties);
                break;
            case [(byte)Op.Resume, ..] when guest.Room is null:
                Resume(guest, message, record);
                break;
            case [(byte)Op.Leave, bool isBack] when guest.Seat is { } seat:
                Leave(guest.Room!, seat, !isBack);
                guest.Send(Op.Left);
                break;
            case [(byte)Op.SetProperties, Dictionary<string, object?> changes]
                when guest.Seat is { } seat:
                guest.Room!.SetProperties(seat, changes);
                break;
            case [(byte)Op.Complain, int number] when guest is { Seat: { } seat, Room: { } room }:
                if (
                    room.Seats.Find(s => s.Player.Number == number) is { } accused
                    && room.Complain(seat, accused)
                )
                {
                    votes[room.MadeFrom] = time.GetUtcNow();
                    Remove(room, accused);
                }
                break;
            case [(byte)Op.Accuse, int number, string { Length: <= LongestOffence } offence]
                when guest.Room is { } here:
                if (here.Seats.Find(s => s.Player.Number == number)?.Player.UserId is { } offender)
                    Accused?.Invoke(guest.UserId, guest.Link.Origin, offender, offence);
                break;
            case [(byte)Op.Mute, int number, bool isMuted] when guest is { Seat: { } seat }:
                guest.Room!.Mute(seat, number, isMuted);
                break;
        }
    }

    /// <summary>
    /// When somebody was last voted out of a room, by the address from which the room was made. Who searches any room comes
    /// into such rooms last: strangers could otherwise vote out everybody, in one room after the other.
    /// </summary>
    readonly Dictionary<string, DateTimeOffset> votes = [];
    static readonly TimeSpan longestGrudge = TimeSpan.FromMinutes(10);

    /// <summary>The oldest open room that suits somebody who searches any.</summary>
    /// <param name="hasVoted">Whether somebody was voted out lately of a room that was made from the same address.</param>
    ServerRoom? FindFor(Guest guest, RoomFilter wanted, int players, bool hasVoted) =>
        rooms.Find(r =>
            r.Options.Visible
            && r.Options.MaxPlayers == players
            && votes.ContainsKey(r.MadeFrom) == hasVoted
            && wanted.Matches(r.Info.Properties)
            && r.IsInUse
            && !IsIn(r, guest)
            // Somebody could otherwise catch all who search in a room that lets nobody in.
            && r.Refusal(guest, time.GetUtcNow()) is null
        );

    /// <summary>
    /// Returns the id of the player who logs in with this message. Throws if his game has another version or his signature is
    /// wrong.
    /// </summary>
    static string Identify(Guest guest, object?[] message) =>
        message is [(byte)Op.Hello, Version, byte[] key, byte[] signature, string, string]
        && PlayerKey.Identify(key, guest.Challenge, guest.Link.Server, signature) is { } id
        && guest.Rights.Keys?.Contains(id) != false
            ? id
            : throw new InvalidDataException("Another version, or not who he says");

    void Welcome(Guest guest, string id, object?[] message)
    {
        if (message is not [_, _, _, _, string name, string { Length: <= 16 } region])
            throw new InvalidDataException("No region is called like that");
        guest.IsRegular = regulars.Contains(id);
        // A player who returns to his seat is let in, however many others are there.
        if (!MakeWayFor(guest, time.GetUtcNow()) && !rooms.Exists(room => room.HasSeatOf(id)))
        {
            guest.Link.Close();
            return;
        }
        guest.Link.Longest = LongestRequest;
        guest.KnownSince = guest.WaitsSince = time.GetUtcNow();
        (guest.UserId, guest.Name) = (id, PlayerName.Clean(name));
        guest.Send(Op.Welcome, region.Length > 0 ? region : UsualRegion, this.key.Id);
    }

    /// <summary>
    /// Ids of players who have played with others here for a while. Strangers could otherwise take all connections of an
    /// address that a player shares with them.
    /// </summary>
    readonly HashSet<string> regulars = [];
    const int MostRegulars = 100_000;
    static readonly TimeSpan regularAfter = TimeSpan.FromMinutes(5);

    /// <summary>Time for which every new connection is safe, so that its player can get into a room.</summary>
    static readonly TimeSpan firstMoments = TimeSpan.FromMinutes(1);

    /// <summary>Notes who has played with others for long enough to be known from now on. Called once a tick.</summary>
    void NoteRegulars()
    {
        foreach (Guest guest in guests)
            if (!guest.IsRegular && !IsAlone(guest) && (guest.InCompany += Tick) >= regularAfter)
            {
                if (regulars.Count >= MostRegulars)
                    regulars.Clear();
                regulars.Add(guest.UserId);
                guest.IsRegular = true;
            }
    }

    /// <summary>Whether a player is in no room, or only with others from his address: strangers could keep each other company.</summary>
    static bool IsAlone(Guest guest) =>
        guest.Room?.Seats.Exists(seat =>
            seat != guest.Seat && (seat.Origin != guest.Link.Origin || seat.Origin.Length == 0)
        ) != true;

    /// <summary>
    /// If the server or a player's address has too many connections, closes one that is needed less than his: on the server
    /// that of somebody who is alone, at his address that of a stranger. False if there is none.
    /// </summary>
    bool MakeWayFor(Guest guest, DateTimeOffset now)
    {
        string origin = guest.Link.Origin;
        return (
                origin.Length == 0
                || MakeWay(
                    MostFromOnePlace,
                    other => other.Link.Origin == origin,
                    other =>
                        !other.IsRegular
                        && (
                            guest.IsRegular
                            || IsAlone(other) && now - other.KnownSince >= firstMoments
                        )
                )
            ) && MakeWay(MostGuests, static _ => true, IsAlone);
    }

    bool MakeWay(int most, Predicate<Guest> counts, Func<Guest, bool> canGo)
    {
        Guest[] known = [.. guests.Where(g => g is { IsKnown: true, IsGone: false } && counts(g))];
        if (known.Length < most)
            return true;
        Guest? last = known
            .Where(canGo)
            .MinBy(static g => (!IsAlone(g), g.IsRegular, g.KnownSince));
        last?.Link.Close();
        return last is not null;
    }

    /// <summary>
    /// Whether the room still keeps a seat for this player because his connection broke. Such a room isn't chosen when he
    /// asks for a random one.
    /// </summary>
    static bool IsIn(ServerRoom room, Guest guest) => PlaceLeft(room, guest) is not null;

    /// <summary>
    /// The seat that the room keeps for this player because his connection broke; null if there is none. Seats that are in
    /// use don't count, because a second game with the same key may be in the room.
    /// </summary>
    static ServerRoom.Seat? PlaceLeft(ServerRoom room, Guest guest) =>
        room.Seats.Find(seat => seat.Player.UserId == guest.UserId && seat.Guest is null);

    void Enter(Guest guest, ServerRoom? room, Failure otherwise)
    {
        if (room is null)
        {
            guest.Send(Op.Failed, (byte)otherwise);
            return;
        }
        // If the player still has a seat in this room but joins anew instead of returning to it, the old seat is given up.
        if (PlaceLeft(room, guest) is { } old)
            Leave(room, old, true);
        if (room.Refusal(guest, time.GetUtcNow()) is { } refusal)
            guest.Send(Op.Failed, (byte)refusal);
        else
            LetIn(guest, room);
    }

    void LetIn(Guest guest, ServerRoom room)
    {
        DateTimeOffset now = time.GetUtcNow();
        (guest.InLobby, guest.WaitsSince) = (false, now);
        // Seats that have to go are removed first, so that the newcomer gets a slot of his own.
        RemoveSurplus(room, 1);
        room.Enter(guest, now);
        listIsOld = true;
    }

    /// <summary>
    /// The room with a name. Of two, it is the one that the player knows, or else the one with more connected players: a
    /// record may name any number of others.
    /// </summary>
    ServerRoom? Named(string name, Guest guest) =>
        rooms
            .Where(room => room.Options.Name == name)
            .MaxBy(room => (room.Knows(guest), room.InUse));

    readonly Guesses guesses = new();

    /// <summary>Lets a player into the room with this name.</summary>
    void Join(Guest guest, string name)
    {
        ServerRoom? named = Named(name, guest);
        if (
            named?.Options.Visible != true
            && named?.Knows(guest) != true
            && guesses.Refusal(guest, time.GetUtcNow()) is { } refusal
        )
        {
            guest.Send(Op.Failed, (byte)refusal);
            return;
        }
        if (named is null)
        {
            guesses.Count(guest, time.GetUtcNow());
            guest.MissedRoom = name;
        }
        Enter(guest, named, Failure.NoRoom);
    }

    bool IsTaken(string name) =>
        rooms.Exists(room => room.Options.Name == name)
        || Array.Exists(elsewhere, room => room.Info.Name == name);

    /// <summary>A name for the new room of somebody who has searched any: a number, which friends can tell each other.</summary>
    string FreeName()
    {
        for (int end = 9999; ; end = Math.Min(2 * end, 1_000_000_000))
            if ($"{Random.Shared.Next(1000, end)}" is var name && !IsTaken(name))
                return name;
    }

    /// <param name="values">The room's options. If its name is empty, the server chooses one.</param>
    void Create(Guest guest, object?[] values, Dictionary<string, object?> properties)
    {
        DateTimeOffset now = time.GetUtcNow();
        bool isNamed = values is not ["", ..];
        RoomOptions? options = RoomOptions.From(isNamed ? values : [FreeName(), .. values[1..]]);
        // Whether a room can be created tells, too, whether there is one.
        if (
            isNamed
            && options is not null
            && options.Name != guest.MissedRoom
            && Named(options.Name, guest)?.Options.Visible != true
        )
        {
            if (guesses.Refusal(guest, now) is { } refusal)
            {
                guest.Send(Op.Failed, (byte)refusal);
                return;
            }
            guesses.Count(guest, now);
        }
        guest.MissedRoom = "";
        if (options is null || IsTaken(options.Name))
        {
            guest.Send(Op.Failed, (byte)Failure.NotCreated);
            return;
        }
        ServerRoom room = new(options, key, time, predecessors is null ? key.Id : null)
        {
            RebuiltUntil = started + returning,
            MadeFrom = guest.Link.Origin,
        };
        // Players of an earlier room with this name may still return with their old numbers. New players must not get the
        // same ones, so their numbers start at a high random value.
        if (now < room.RebuiltUntil)
            room.LastNumber = Random.Shared.Next(HighestNumber / 100, HighestNumber / 10);
        if (!room.Adopt(properties))
        {
            guest.Send(Op.Failed, (byte)Failure.NotCreated);
            return;
        }
        rooms.Add(room);
        Enter(guest, room, Failure.NotCreated);
    }

    /// <summary>
    /// Returns a player to the room in which he was before his connection broke. If the room's server has disappeared, the
    /// first player to return brings a signed record, from which the room is restored with the seats of all its players. Of
    /// several records the newest counts.
    /// </summary>
    void Resume(Guest guest, object?[] message, RoomRecord? record)
    {
        if (
            message
            is not [
                _,
                string name,
                Dictionary<string, object?> properties,
                > 0
                and <= HighestNumber
                and int number,
                int heard,
            ]
        )
            throw new InvalidDataException("Nobody was in such a room");
        DateTimeOffset now = time.GetUtcNow();
        if (
            record?.Options.Name != name
            || record.LastNumber > (predecessors is null ? HighestUnproven : HighestNumber)
            || !record.Has(number, guest.UserId)
        )
            record = null;
        bool isNamed = rooms.Exists(r => r.Options.Name == name);
        ServerRoom? room = record is null
            ? rooms
                .Where(r => r.Options.Name == name)
                .MaxBy(r => r.Remembers(number, guest.UserId, heard))
            : rooms.Find(r => r.Options.Name == name && r.Accepts(OriginOf(record)));
        if (
            !isNamed
            && Array.Find(elsewhere, r => r.Info.Name == name) is { } other
            && (other.Visible || guesses.Refusal(guest, now) is null)
        )
        {
            guest.Send(Op.Elsewhere, other.Machine);
            return;
        }
        if (
            record is not null
            && (room is null ? !isNamed || now < started + returning : now < room.RebuiltUntil)
        )
        {
            room ??= Reopen(record, properties);
            room.Rebuild(record, OriginOf(record), now);
        }
        if (
            room?.Seats.Find(s => s.Player.Number == number) is not { } seat
            || seat.Player.UserId != guest.UserId
        )
        {
            // Somebody may ask for places that he never had, to find out which rooms are on other machines.
            guesses.Count(guest, now);
            guest.Send(Op.Failed, (byte)Failure.PlaceIsGone);
            return;
        }
        if (!seat.Returns.Take(1, now))
        {
            // His game tries again at once, and then it may be allowed.
            seat.Returns.Take(-1, now);
            guest.Link.Close();
            return;
        }
        room.Resume(seat, guest, heard, now);
        listIsOld = true;
        RemoveSurplus(room);
    }

    /// <param name="newcomers">The number of players who are about to come in.</param>
    void RemoveSurplus(ServerRoom room, int newcomers = 0)
    {
        while (room.Surplus(time.GetUtcNow(), newcomers) is { } last)
            Remove(room, last);
    }

    void Remove(ServerRoom room, ServerRoom.Seat seat)
    {
        Link? his = seat.Guest?.Link;
        Leave(room, seat, true);
        his?.Close();
    }

    /// <summary>The signed record of a room that a returning player brings; null if there is none, or nobody trusted has signed it.</summary>
    RoomRecord? RecordIn(object?[] message) =>
        message is [(byte)Op.Resume, _, Dictionary<string, object?> properties, ..]
            ? RoomRecord.Read(properties.GetValueOrDefault(ServerRoom.RecordKey), IsPredecessor)
            : null;

    bool IsPredecessor(string server) => predecessors?.Contains(server) ?? server != key.Id;

    /// <summary>
    /// Origin of a room's record: the server that signed it, or an empty text if all trusted servers count as one. Records from
    /// different origins never change the same room: if this server knows no earlier one, anybody may have signed them, with
    /// any date.
    /// </summary>
    string OriginOf(RoomRecord record) => predecessors is null ? record.Signer : "";

    /// <summary>Restores a room that was on another server.</summary>
    ServerRoom Reopen(RoomRecord record, Dictionary<string, object?> properties)
    {
        ServerRoom room = new(record.Options, key, time)
        {
            RebuiltUntil = time.GetUtcNow() + TimeSpan.FromMilliseconds(record.Options.PlayerTtl),
        };
        foreach ((string name, object? value) in record.LobbyProperties)
            properties[name] = value;
        if (!room.Adopt(properties))
            throw new InvalidDataException("No room is like that");
        rooms.Add(room);
        return room;
    }
}
