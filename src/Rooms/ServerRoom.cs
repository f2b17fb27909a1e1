using System.Globalization;
using System.Text;

namespace Vostrane.Rooms;

/// <summary>
/// A room as the server keeps it. Its players and options change only under the server's lock; messages between players
/// need only the room's own, so that a full server is as quick as an empty one.
/// </summary>
sealed class ServerRoom(
    RoomOptions options,
    PlayerKey server,
    TimeProvider time,
    string? origin = null
)
{
    readonly Lock gate = new();

    /// <summary>
    /// Limits, each as a number and in bytes: messages kept until a player has received them (MostMissed), events stored from
    /// each player (MostKept), and properties of the room.
    /// </summary>
    const int MostMissed = 8192;
    const int MostMissedBytes = 1 << 20;
    const int MostKept = 256;
    const int MostKeptBytes = 16 * 1024;
    const int MostProperties = 64;
    const int MostPropertyBytes = 16 * 1024;

    /// <summary>
    /// Greatest sizes in bytes of an event that is soon outdated, such as a position (LongestState), and of any other event
    /// (LongestEvent). A vehicle's build takes about 4000.
    /// </summary>
    const int LongestState = 8 * 1024;
    public const int LongestEvent = 64 * 1024;

    /// <summary>
    /// Greatest length of a text property shown in the lobby, and greatest size in bytes of a room there with its name and all
    /// such properties. With longer ones, a few rooms could fill the lobby's list.
    /// </summary>
    const int LongestLobbyText = 64;
    const int LongestLobbyEntry = 400;

    /// <summary>
    /// Names of two room properties that only the server writes: each player's place in the room (slot), and a version number
    /// that rises whenever these places change.
    /// </summary>
    public const string PlacesKey = "SlotMap";
    public const string PlacesVersionKey = "SlotMapVersion";

    /// <summary>
    /// Name of the property with the room's signed record. If this server disappears, players bring the record to the next
    /// one, which restores the room from it.
    /// </summary>
    public const string RecordKey = "SlotMapRecord";
    const int Places = 10;

    static bool IsServers(string key) => key is PlacesKey or PlacesVersionKey or RecordKey;

    /// <summary>A player's seat in the room, which is kept for a while after he has lost his connection.</summary>
    public sealed class Seat(Player player)
    {
        public readonly Player Player = player;

        /// <summary>
        /// The player's slot number, which decides his starting point, for example. Players share a slot only if there are
        /// too few.
        /// </summary>
        public int Place;
        public Guest? Guest;

        /// <summary>Address from which the player came last; empty for the server's own machine.</summary>
        public string Origin = "";
        public DateTimeOffset AwaySince;

        /// <summary>When the player came or returned, and how long he was there before that.</summary>
        public DateTimeOffset PresentSince;
        public TimeSpan PresentBefore;

        /// <summary>How long the player has been in the room, without the times when he was away.</summary>
        public TimeSpan PresenceAt(DateTimeOffset now) =>
            PresentBefore + (Guest is null ? TimeSpan.Zero : now - PresentSince);

        /// <summary>Whether the player joined on this server, instead of returning to a seat that he had on another one.</summary>
        public bool IsNew { get; init; }

        /// <summary>
        /// The number that the player got when he first came to the room. It tells who was there before whom, also after he
        /// has left for a while and got a new number.
        /// </summary>
        public int FirstNumber { get; init; } = player.Number;

        /// <summary>
        /// Messages for this player that he hasn't confirmed yet. If his connection breaks, they are sent again when he
        /// returns.
        /// </summary>
        public readonly Unconfirmed News = new(
            MostMissed,
            MostMissedBytes,
            // Counting starts at a random number. A player who comes from another server reports how many messages he
            // received there, and that number must not look valid here.
            Random.Shared.Next(1 << 30)
        );

        public readonly StateRate States = new();

        /// <summary>How much the player may send to the room.</summary>
        public SenderLimits Limits { get; init; } = new();

        /// <summary>When the player joined, if it was on this server.</summary>
        public DateTimeOffset JoinedAt { get; init; }

        /// <summary>When the player last confirmed messages: until then his connection was sound.</summary>
        public DateTimeOffset HeardAt;

        /// <summary>
        /// How often the player may return after a broken connection: all others are told each time, and he is sent again what he
        /// has missed.
        /// </summary>
        public readonly Allowance Returns = new(30, 1);

        /// <summary>
        /// How many messages for the room the server has received from this player. After a broken connection, his game sends
        /// those again that are missing.
        /// </summary>
        public int Said;

        /// <summary>Numbers of the players whose chat messages this player doesn't want to receive.</summary>
        public readonly HashSet<int> Muted = [];
    }

    /// <summary>An event stored for players who join later.</summary>
    sealed record Kept(int Sender, byte Code, byte[] Content);

    /// <summary>
    /// Who has complained about each player, by their numbers; and the ids of players who were removed and can't return.
    /// </summary>
    readonly Dictionary<int, HashSet<int>> complaints = [];
    readonly HashSet<string> banned = [];

    /// <summary>
    /// Addresses of removed players, and when that was. They could otherwise return with another key at once. It doesn't hold
    /// for long, nor for players who were connected before: others may share the address.
    /// </summary>
    readonly Dictionary<string, DateTimeOffset> bannedOrigins = [];
    static readonly TimeSpan banOfOrigin = TimeSpan.FromSeconds(30);

    bool IsOriginBanned(Guest guest, DateTimeOffset now) =>
        bannedOrigins.TryGetValue(guest.Link.Origin, out DateTimeOffset since)
        && guest.KnownSince >= since
        && now < since + banOfOrigin;

    /// <summary>
    /// If this room was restored from a record: when that record was signed, and its version. Both are zero for a room that
    /// was created here.
    /// </summary>
    (double, int) rebuiltFrom;

    /// <summary>
    /// Origin of the records from which this room may be restored; null for any, as long as none was used. A server that knows
    /// no earlier one gives a room that is created there its own id, so that no stranger's record changes the room.
    /// </summary>
    string? origin = origin;

    /// <summary>Whether a record from this origin can be about this room.</summary>
    public bool Accepts(string from) => origin is null || origin == from;

    /// <summary>
    /// How surely a player was in this room: 2 if he also counts its messages as this server does, 1 if he only has the
    /// number of a seat, 0 if not.
    /// </summary>
    public int Remembers(int number, string userId, int heard) =>
        Seats.Find(s => s.Player.Number == number) is not { } seat || seat.Player.UserId != userId
            ? 0
        : seat.News.CanHaveReceived(heard) ? 2
        : 1;

    readonly List<Kept> cache = [];

    public RoomOptions Options { get; private set; } = options;
    public Dictionary<string, object?> Properties { get; } = [];

    /// <summary>Players' seats, sorted by number: the player who has been in the room longest comes first.</summary>
    public List<Seat> Seats { get; } = [];
    public int LastNumber { get; set; }
    public DateTimeOffset MadeAt { get; } = time.GetUtcNow();

    /// <summary>The address of the player who has made the room; empty if it was restored, or for this machine.</summary>
    public string MadeFrom { get; init; } = "";
    public DateTimeOffset EmptySince { get; set; }

    /// <summary>The address of the last player who was connected.</summary>
    public string LeftFrom { get; private set; } = "";
    public int Master { get; private set; }

    /// <summary>
    /// Until this time, players of a server that has disappeared may restore their room here from its record, and return to
    /// it.
    /// </summary>
    public DateTimeOffset RebuiltUntil { get; init; }

    /// <summary>Whether a player of the room is connected.</summary>
    public bool IsInUse => Seats.Exists(static s => s.Player.Active);

    /// <summary>
    /// Whether a newcomer finds a seat. Seats that are only kept for somebody's return don't count, nor do those of unwanted
    /// players, so that one stranger can't close the room.
    /// </summary>
    /// <param name="origin">His address.</param>
    bool HasRoom(string origin) =>
        HasSeatFor(origin)
        && (
            InUse + Math.Min(AwayBefore(int.MaxValue), AdditionalSeats)
                < Options.MaxPlayers + AdditionalSeats
            || Seats.Exists(IsInCrowd)
        );

    /// <summary>
    /// Whether a newcomer finds a seat. No other address counts for more seats than his would have with him: one person could
    /// otherwise keep friends apart by filling half of their room with his games. A room that was made for less than the usual
    /// number is only full for the address from which it was made: somebody may have made it under the friends' name, to lock
    /// them out.
    /// </summary>
    bool HasSeatFor(string origin)
    {
        string[] there =
        [
            .. Seats.Where(s => s.Guest is not null && !IsUnwanted(s)).Select(static s => s.Origin),
        ];
        int own = there.Count(one => one == origin);
        int taken = there
            .GroupBy(static one => one)
            .Sum(his => his.Key.Length == 0 ? his.Count() : Math.Min(his.Count(), own + 1));
        return taken
            < (
                origin == MadeFrom
                    ? Options.MaxPlayers
                    : Math.Max(Options.MaxPlayers, RoomOptions.UsualPlayers)
            );
    }

    /// <summary>
    /// Whether this is one of several muted games from one address, which make way for newcomers. Somebody could otherwise
    /// close the room with them.
    /// </summary>
    bool IsInCrowd(Seat seat) =>
        seat.Guest?.Link.Origin is { Length: > 0 } origin
        && IsUnwanted(seat)
        && Seats.Count(s => s.Guest?.Link.Origin == origin) > MostInHousehold;

    const int MostInHousehold = 3;

    /// <summary>
    /// The number of players who are away, and first came before the one with this number. In a room with more players than
    /// usual, newcomers would otherwise take the seat of one whose connection is broken.
    /// </summary>
    int AwayBefore(int firstNumber)
    {
        ILookup<bool, Seat> away = Seats
            .Where(s => s.Guest is null && s.FirstNumber < firstNumber)
            .ToLookup(IsSpare);
        // A stranger who was there first could mute somebody whose connection then breaks. So one of these players keeps his
        // seat, too, if he was there for a while.
        return away[false].Count()
            + (away[true].Any(static s => s.PresentBefore >= regularAfter) ? 1 : 0);
    }

    /// <summary>
    /// Whether the seat of this player, who is away, needn't be kept for him: he is unwanted, and one of several from his
    /// address.
    /// </summary>
    bool IsSpare(Seat seat) =>
        IsUnwanted(seat)
        && (seat.Origin.Length == 0 || Seats.Count(s => s.Origin == seat.Origin) > 1);

    /// <summary>The number of connected players.</summary>
    public int InUse => Seats.Count(static s => s.Guest is not null);

    /// <summary>
    /// The seat that has to go because there are too many: that of an unwanted player, or else of who was there for the
    /// shortest time. Null if there is space for all. Seats of players who are away go first: otherwise strangers could
    /// gather many by leaving for a moment in turns, and throw others out when they all return.
    /// </summary>
    /// <param name="newcomers">The number of players who are about to come in.</param>
    public Seat? Surplus(DateTimeOffset now, int newcomers)
    {
        int most = Options.MaxPlayers + AdditionalSeats - newcomers;
        bool isOverfull = InUse > most;
        // While the players of another server return, nobody knows yet which of them will.
        if (!isOverfull && (Seats.Count <= most || now < RebuiltUntil))
            return null;
        return Seats.FindLast(IsInCrowd)
            ?? Seats
                .Where(s => s.Guest is not null == isOverfull)
                .MaxBy(s =>
                    (isOverfull ? IsUnwanted(s) : IsSpare(s), -s.PresenceAt(now), s.FirstNumber)
                );
    }

    /// <summary>Whether somebody who was there before this player has muted him or complained about him.</summary>
    bool IsUnwanted(Seat seat)
    {
        int number = seat.Player.Number;
        HashSet<int>? complained = complaints.GetValueOrDefault(number);
        return Seats.Exists(s =>
            s.FirstNumber < seat.FirstNumber
            && (s.Muted.Contains(number) || complained?.Contains(s.Player.Number) == true)
        );
    }

    /// <summary>The greatest number of seats that one key has, for two games with a copied data folder.</summary>
    const int SeatsForOneKey = 2;

    /// <summary>
    /// Additional seats in a full room, for players who return to it and for newcomers while other seats don't count. Without
    /// them, strangers could separate friends by taking the seat of one who has left for a moment.
    /// </summary>
    const int AdditionalSeats = 4;
    static readonly TimeSpan longestAbsence = TimeSpan.FromMinutes(10);

    /// <summary>A player who has left the room, with the address from which he came and the time that he was there.</summary>
    sealed record Past(
        Player Player,
        int FirstNumber,
        string Origin,
        DateTimeOffset LeftAt,
        TimeSpan Presence
    );

    /// <summary>Players who have left the room and may return to it, those who first came earliest at the front.</summary>
    readonly List<Past> absent = [];

    /// <summary>
    /// Players who have left after at least a minute in the room. Their names stay theirs for a while, even if many others
    /// have left since.
    /// </summary>
    readonly List<Past> regulars = [];
    const int MostRegulars = 30;
    static readonly TimeSpan regularAfter = TimeSpan.FromMinutes(1);

    /// <summary>
    /// Adds a player to one of these lists. If it gets too long, the last one by the given order goes, first of those from the
    /// address with the most entries: so a crowd of strangers pushes out nobody else.
    /// </summary>
    static void Remember(List<Past> list, Past player, int most, Func<Past, double> order)
    {
        list.Add(player);
        if (list.Count > most)
            list.Remove(
                list.MaxBy(one => (list.Count(other => other.Origin == one.Origin), order(one)))!
            );
    }

    /// <summary>Index of a returning player in the list of those who have left; -1 if he is new.</summary>
    int FindAbsent(Guest guest) => absent.FindIndex(a => a.Player.UserId == guest.UserId);

    /// <summary>
    /// Whether there is a seat for this player. If he was here before, only those who have left and had come even earlier take
    /// precedence over him.
    /// </summary>
    bool HasRoomFor(Guest guest, DateTimeOffset now)
    {
        absent.RemoveAll(a => now - a.LeftAt > longestAbsence);
        int ahead = FindAbsent(guest);
        return Seats.Count(s => s.Player.UserId == guest.UserId) < SeatsForOneKey
            && (
                HasRoom(guest.Link.Origin)
                || ahead >= 0
                    && InUse + ahead + AwayBefore(absent[ahead].FirstNumber)
                        < Options.MaxPlayers + AdditionalSeats
            );
    }

    /// <summary>Why a player can't come in; null if he can.</summary>
    public Failure? Refusal(Guest guest, DateTimeOffset now) =>
        banned.Contains(guest.UserId) || !HasRoomFor(guest, now) ? Failure.Full
        : IsOriginBanned(guest, now) || !Expects(guest, now) ? Failure.Later
        : null;

    /// <summary>Whether the player was in this room a short while ago, so that he knows its name.</summary>
    public bool Knows(Guest guest) => HasSeatOf(guest.UserId) || WasHere(guest.UserId);

    public bool HasSeatOf(string userId) => Seats.Exists(s => s.Player.UserId == userId);

    bool WasHere(string userId) =>
        absent.Concat(regulars).Any(past => past.Player.UserId == userId);

    /// <summary>The properties that the lobby shows. They never change after the room was created or restored.</summary>
    Dictionary<string, object?> lobby = [];

    void NoteLobby() => lobby = LobbyOf(Options, Properties);

    static Dictionary<string, object?> LobbyOf(
        RoomOptions options,
        IReadOnlyDictionary<string, object?> properties
    ) =>
        properties
            .Where(p => options.LobbyProperties.Contains(p.Key))
            .ToDictionary(static p => p.Key, static p => p.Value);

    /// <summary>
    /// Whether the lobby can show a room with these properties: only numbers and short texts, and not too much in all.
    /// </summary>
    public static bool FitsLobby(
        RoomOptions options,
        IReadOnlyDictionary<string, object?> properties
    ) =>
        Array.TrueForAll(
            options.LobbyProperties,
            key =>
                !IsServers(key)
                && key.Length <= LongestLobbyText
                && properties.GetValueOrDefault(key)
                    is null
                        or bool
                        or int
                        or string { Length: <= LongestLobbyText }
        )
        && SizeOf(options.Name, LobbyOf(options, properties)) <= LongestLobbyEntry;

    public RoomInfo Info =>
        new(Options.Name, Math.Min(Seats.Count, Options.MaxPlayers), Options.MaxPlayers, lobby);

    /// <summary>
    /// Whether the current thread holds the room's lock, for instance because it is sending messages to the players. Lost
    /// connections must not be removed then.
    /// </summary>
    public bool IsSpeaking => gate.IsHeldByCurrentThread;

    /// <summary>How often players from each address may join: every game in the room has to process each arrival.</summary>
    readonly Dictionary<string, Allowance> arrivals = [];
    const int MostAddresses = 200;
    const int MostArrivals = 10;

    /// <summary>Arrivals of players who have waited, if others at their addresses have used up the rest.</summary>
    readonly Turns turns = new(2);

    /// <summary>
    /// Counts an arrival from the player's address; false if there were too many from there lately. Players who return are
    /// counted one by one, so that strangers at the same address can't keep them out.
    /// </summary>
    bool Expects(Guest guest, DateTimeOffset now)
    {
        if (arrivals.Count > MostAddresses)
            arrivals.Clear();
        string from = WasHere(guest.UserId) ? guest.UserId : guest.Link.Origin;
        if (!arrivals.TryGetValue(from, out Allowance? allowance))
            arrivals[from] = allowance = new Allowance(MostArrivals, 0.5);
        return allowance.TryTake(1, now) || turns.Take(guest, now);
    }

    /// <summary>Lets a player in, and sends him the room's state and stored events.</summary>
    public void Enter(Guest guest, DateTimeOffset now)
    {
        using Lock.Scope held = gate.EnterScope();
        // Former players of a restored room may still return with their old numbers, so new players get much higher ones.
        if (now < RebuiltUntil)
            LastNumber += RoomOptions.MostPlayers;
        LastNumber++;
        int before = FindAbsent(guest);
        Player player = new(LastNumber, guest.UserId, NameFor(guest))
        {
            Household = HouseholdAt(guest.Link.Origin),
        };
        Seat seat = new(player)
        {
            Guest = guest,
            Origin = guest.Link.Origin,
            IsNew = true,
            PresentSince = now,
            JoinedAt = now,
            HeardAt = now,
            FirstNumber = before < 0 ? LastNumber : absent[before].FirstNumber,
            Limits = LimitsFor(guest.UserId, now),
        };
        if (before >= 0)
            absent.RemoveAt(before);
        Take(seat, -1);
        NotePlaces();
        (guest.Room, guest.Seat) = (this, seat);
        ChooseMaster();
        // Properties may be long, and strangers may come and go all the time.
        guest.Link.SendInTurn(
            Packer.Pack([(byte)Op.Joined, .. ToValues(), seat.Player.Number, seat.News.Count])
        );
        foreach (Kept kept in cache)
        {
            byte[] message = Packer.Pack((byte)Op.Event, kept.Sender, kept.Code, kept.Content);
            seat.News.Add(message);
            guest.Link.SendInTurn(message);
        }
        TellPlaces(seat);
        Tell(seat, Op.PlayerEntered, [seat.Player.ToValues()]);
    }

    /// <summary>The limits of players who have just left, by their ids. A new seat would renew them otherwise.</summary>
    readonly List<(string UserId, SenderLimits Limits, DateTimeOffset LeftAt)> limitsOfAbsent = [];

    SenderLimits LimitsFor(string userId, DateTimeOffset now)
    {
        limitsOfAbsent.RemoveAll(left => now - left.LeftAt > SenderLimits.Memory);
        int at = limitsOfAbsent.FindIndex(left => left.UserId == userId);
        if (at < 0)
            return SenderLimits.OfNewcomer(now);
        SenderLimits his = limitsOfAbsent[at].Limits;
        limitsOfAbsent.RemoveAt(at);
        return his;
    }

    /// <summary>
    /// Returns a player's unique name in the room: a number is added if somebody there has a similar one. So nobody can pose
    /// as another player, and two games with the same key, as from a copied data folder, can be told apart. The names of
    /// players who have just left stay theirs.
    /// </summary>
    string NameFor(Guest guest)
    {
        Player[] others =
        [
            .. Seats.Select(static s => s.Player),
            .. absent
                .Select(static a => a.Player)
                .Concat(regulars.Select(static r => r.Player))
                .Where(p => p.UserId != guest.UserId),
        ];
        HashSet<string> looks = [.. others.SelectMany(static p => PlayerName.Looks(p.Name))];
        string name = guest.Name;
        for (int i = 2; PlayerName.Looks(name).Any(looks.Contains); i++)
            name = $"{guest.Name} {i}";
        return name;
    }

    /// <summary>
    /// Gives a player his previous slot if it is free, or else the lowest free one. If all are taken, he shares that of who
    /// came last, so that strangers who come in crowds share theirs.
    /// </summary>
    void Take(Seat seat, int before)
    {
        int[] free = [.. Enumerable.Range(0, Places).Except(Seats.Select(static s => s.Place))];
        seat.Place =
            free.Contains(before) ? before
            : free.Length > 0 ? free[0]
            : Seats[^1].Place;
        Seats.Add(seat);
    }

    void NotePlaces()
    {
        Properties[PlacesKey] = Seats.ToDictionary(
            static s => s.Player.Number.ToString(CultureInfo.InvariantCulture),
            static s => (object?)s.Place
        );
        Properties[PlacesVersionKey] = Properties.GetValueOrDefault(PlacesVersionKey)
            is int
                and < int.MaxValue
                and var version
            ? version + 1
            : 1;
        Properties[RecordKey] = new RoomRecord(
            Options,
            (int)Properties[PlacesVersionKey]!,
            (time.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds,
            LastNumber,
            [.. Seats.Select(static s => (s.Player, s.Place))],
            lobby
        )
        {
            Banned = [.. banned.TakeLast(RoomRecord.MostBanned)],
        }.Seal(server);
    }

    /// <summary>
    /// How often all players are told of changed places: each record takes two kilobytes, and strangers may come and go all the
    /// time. If there were too many changes, they hear of all of them a little later (hasNewPlaces).
    /// </summary>
    readonly Allowance tellings = new(30, 3);
    bool hasNewPlaces;

    void TellPlaces(Seat? except)
    {
        hasNewPlaces = !tellings.TryTake(1, time.GetUtcNow());
        if (hasNewPlaces)
            return;
        byte[] message = Packer.Pack(
            (byte)Op.PropertiesChanged,
            new Dictionary<string, object?>
            {
                [PlacesKey] = Properties[PlacesKey],
                [PlacesVersionKey] = Properties[PlacesVersionKey],
                [RecordKey] = Properties[RecordKey],
            }
        );
        foreach (Seat seat in Seats)
            // A player who is away hears of them when he returns. Until then, strangers who come and go can't push out what
            // others say to him.
            if (seat != except && seat.Guest is not null)
                Send(seat, message);
    }

    /// <summary>
    /// Restores the players' seats from a record that another server has signed, if it is newer than the known one. The seats
    /// are kept until their players return.
    /// </summary>
    public void Rebuild(RoomRecord record, string from, DateTimeOffset now)
    {
        origin ??= from;
        if ((record.SignedAt, record.Version).CompareTo(rebuiltFrom) <= 0)
            return;
        using Lock.Scope held = gate.EnterScope();
        (Options, rebuiltFrom) = (record.Options, (record.SignedAt, record.Version));
        LastNumber = Math.Max(LastNumber, record.LastNumber);
        foreach ((string key, object? value) in record.LobbyProperties)
            Properties[key] = value;
        NoteLobby();
        banned.UnionWith(record.Banned);
        // Players who have already joined this room keep their seats, even if the record doesn't list them.
        Seat[] before = [.. Seats];
        Seats.Clear();
        foreach ((Player player, int place) in record.Seats)
        {
            if (
                banned.Contains(player.UserId)
                || Array.Exists(
                    before,
                    s =>
                        s.IsNew
                        && s.Player.Number == player.Number
                        && s.Player.UserId != player.UserId
                )
            )
                continue;
            Seat seat =
                Array.Find(
                    before,
                    s => s.Player.Number == player.Number && s.Player.UserId == player.UserId
                ) ?? new Seat(player) { AwaySince = now };
            seat.Player.Active = seat.Guest is not null;
            Take(seat, place);
        }
        foreach (Seat seat in before)
            if (seat.Guest is not { } guest || Seats.Contains(seat))
                continue;
            else if (
                banned.Contains(seat.Player.UserId)
                || Seats.Exists(s => s.Player.Number == seat.Player.Number)
            )
            {
                // This player had returned with an older record. In the newer one he is banned, or his number belongs to
                // somebody else, so he is disconnected.
                (guest.Room, guest.Seat) = (null, null);
                guest.Link.Close();
            }
            else
                Take(seat, seat.Place);
        Seats.Sort(static (a, b) => a.Player.Number.CompareTo(b.Player.Number));
        Properties[PlacesVersionKey] = Math.Max(
            Properties.GetValueOrDefault(PlacesVersionKey) as int? ?? 0,
            record.Version
        );
        NotePlaces();
        TellPlaces(null);
    }

    /// <summary>
    /// Handles a complaint about a player who keeps breaking the rules. He is removed once all others in the room have
    /// complained, and players at two addresses were there before him. So newcomers can't throw out players whom they find
    /// there, and nobody is thrown out who has a friend there, even if that friend's connection is broken or he has just left
    /// for a moment.
    /// </summary>
    public bool Complain(Seat from, Seat about)
    {
        (int number, string his) = (about.Player.Number, about.Player.UserId);
        if (!complaints.TryGetValue(number, out HashSet<int>? known))
            complaints[number] = known = [];
        known.Add(from.Player.Number);
        DateTimeOffset now = time.GetUtcNow();
        IEnumerable<Player> others = Seats
            .Select(static s => s.Player)
            .Concat(
                regulars.Where(r => now - r.LeftAt < shortAbsence).Select(static r => r.Player)
            );
        if (
            Seats
                .Where(s => s.Guest is not null && s.FirstNumber < about.FirstNumber)
                .DistinctBy(static s => s.Origin)
                .Count() < 2
            || !others.All(other => other.UserId == his || known.Contains(other.Number))
        )
            return false;
        banned.Add(his);
        if (!Seats.Exists(s => s != about && s.Origin == about.Origin))
            bannedOrigins[about.Origin] = now;
        return true;
    }

    /// <summary>Time for which somebody who has left still protects his friends from being thrown out.</summary>
    static readonly TimeSpan shortAbsence = TimeSpan.FromMinutes(2);

    object?[] ToValues() =>
        [
            Options.ToValues(),
            Properties,
            Seats.Select(s => (object?)s.Player.ToValues()).ToArray(),
            Master,
        ];

    /// <summary>Reconnects a player who returns in time after his connection broke.</summary>
    /// <param name="heard">Number of room messages that he has received.</param>
    public void Resume(Seat seat, Guest guest, int heard, DateTimeOffset now)
    {
        using Lock.Scope held = gate.EnterScope();
        if (seat.Guest is { } old)
        {
            (old.Room, old.Seat) = (null, null);
            seat.PresentBefore += now - seat.PresentSince;
            old.Link.Close();
        }
        // First sends the messages that the player missed, from the oldest to the newest. The room's current state comes
        // last, because it is newer than all of them.
        seat.News.Confirm(heard);
        // Long messages come last, and only as fast as his line takes them.
        seat.News.HoldMuch(sender => Seats.Exists(s => s.Player.Number == sender));
        foreach (byte[] message in seat.News.Messages)
            guest.Link.SendInTurn(message);
        (seat.Guest, seat.PresentSince, seat.HeardAt) = (guest, now, now);
        seat.Origin = guest.Link.Origin;
        seat.Player.Household = HouseholdAt(seat.Origin);
        (guest.Room, guest.Seat) = (this, seat);
        seat.Player.Active = true;
        ChooseMaster();
        guest.Link.SendInTurn(
            Packer.Pack([(byte)Op.Resumed, .. ToValues(), seat.Said, seat.News.Count])
        );
        Tell(seat, Op.PlayerChanged, [seat.Player.ToValues()]);
    }

    /// <summary>Removes a player, either for good or so that he may return.</summary>
    public void Leave(Seat seat, bool forGood, DateTimeOffset now)
    {
        using Lock.Scope held = gate.EnterScope();
        if (seat.Guest is { } guest)
        {
            (guest.Room, guest.Seat, seat.Guest) = (null, null, null);
            seat.PresentBefore += now - seat.PresentSince;
        }
        seat.AwaySince = now;
        seat.Player.Active = false;
        if (forGood)
        {
            Seats.Remove(seat);
            cache.RemoveAll(kept => kept.Sender == seat.Player.Number);
            complaints.Remove(seat.Player.Number);
            foreach (Seat other in Seats)
                other.News.Forget(seat.Player.Number);
            // Nobody waits for a player who was removed.
            if (!banned.Contains(seat.Player.UserId))
                NoteLeaver(seat, now);
            NotePlaces();
        }
        if (!IsInUse)
            (EmptySince, LeftFrom) = (now, seat.Origin);
        // If the room's master has left, another player takes over this role. He must know that before he hears who left.
        ChooseMaster();
        if (!forGood)
        {
            Tell(null, Op.PlayerChanged, [seat.Player.ToValues()]);
            return;
        }
        Tell(null, Op.PlayerLeft, seat.Player.Number);
        TellPlaces(null);
    }

    void NoteLeaver(Seat seat, DateTimeOffset now)
    {
        Past past = new(seat.Player, seat.FirstNumber, seat.Origin, now, seat.PresenceAt(now));
        limitsOfAbsent.Add((seat.Player.UserId, seat.Limits, now));
        absent.RemoveAll(one => one.Player.UserId == seat.Player.UserId);
        Remember(absent, past, AdditionalSeats, static one => one.FirstNumber);
        absent.Sort(static (a, b) => a.FirstNumber.CompareTo(b.FirstNumber));
        regulars.RemoveAll(one =>
            one.Player.UserId == seat.Player.UserId || now - one.LeftAt > longestAbsence
        );
        if (past.Presence >= regularAfter)
            Remember(regulars, past, MostRegulars, static one => -one.Presence.TotalSeconds);
    }

    void ChooseMaster()
    {
        int first = Seats.Find(s => s.Player.Active)?.Player.Number ?? Master;
        if (first == Master)
            return;
        Master = first;
        Tell(null, Op.MasterChanged, Master);
    }

    /// <summary>
    /// Size in bytes of each property that the room's master may change, and the number of the player who set it last.
    /// </summary>
    readonly Dictionary<string, (int Bytes, int Author)> free = [];

    /// <summary>
    /// Whether a property holds only one value. Who returns to the room brings all properties with him, and the server reads
    /// no message with too many values.
    /// </summary>
    static bool IsSingle(object? value) =>
        value is not (object?[] or int[] or IReadOnlyDictionary<string, object?>);

    static int SizeOf(string key, object? value) => Packer.Pack(key, value).Length;

    /// <summary>Sets the properties of a new room; false if they are too many or too large.</summary>
    public bool Adopt(Dictionary<string, object?> properties)
    {
        KeyValuePair<string, object?>[] others =
        [
            .. properties.Where(p => !IsServers(p.Key) && !Options.LobbyProperties.Contains(p.Key)),
        ];
        if (
            others.Length > MostProperties
            || !Array.TrueForAll(others, static p => IsSingle(p.Value))
            || others.Sum(static p => SizeOf(p.Key, p.Value)) > MostPropertyBytes
            || !FitsLobby(Options, properties)
        )
            return false;
        foreach (string key in Options.LobbyProperties)
            if (properties.TryGetValue(key, out object? value))
                Properties[key] = value;
        NoteLobby();
        foreach ((string key, object? value) in others)
            Set(key, value, 0);
        return true;
    }

    void Set(string key, object? value, int author)
    {
        if (value is null)
        {
            Properties.Remove(key);
            free.Remove(key);
            return;
        }
        Properties[key] = value;
        free[key] = (SizeOf(key, value), author);
    }

    bool HasSpace(string key, object? value) =>
        value is null
        || (free.Count < MostProperties || free.ContainsKey(key))
            && free.Sum(p => p.Key == key ? 0 : p.Value.Bytes) + SizeOf(key, value)
                <= MostPropertyBytes;

    /// <summary>
    /// The properties that make way for a new one: those of players who have left, or else those of whoever takes more space
    /// than the room's master with the new one. Anybody may be the master for a moment, while another's connection is broken.
    /// </summary>
    string[] Replaceable(int master, int newBytes)
    {
        IGrouping<int, string>[] others =
        [
            .. free.GroupBy(static p => p.Value.Author, static p => p.Key)
                .Where(his => his.Key != master),
        ];
        IGrouping<int, string>[] gone =
        [
            .. others.Where(his => !Seats.Exists(s => s.Player.Number == his.Key)),
        ];
        if (gone.Length > 0)
            return [.. gone.SelectMany(static his => his)];
        double own = Part(newBytes) + free.Values.Where(p => p.Author == master).Sum(PartOf);
        return others.MaxBy(Parts) is { } most && Parts(most) > own ? [.. most] : [];

        double Parts(IEnumerable<string> keys) => keys.Sum(key => PartOf(free[key]));

        static double PartOf((int Bytes, int) property) => Part(property.Bytes);

        static double Part(double bytes) => 1.0 / MostProperties + bytes / MostPropertyBytes;
    }

    /// <summary>
    /// Changes the room's properties, if the sender is the room's master. Properties that the lobby shows, and those that
    /// only the server writes, can't be changed. If there is no space left, those set by players who have left are removed.
    /// </summary>
    public void SetProperties(Seat sender, Dictionary<string, object?> changes)
    {
        if (changes.Count > MostProperties)
            throw new InvalidDataException("No room is told so much at once");
        using Lock.Scope held = gate.EnterScope();
        Dictionary<string, object?> taken = [];
        Dictionary<string, object?> refused = [];
        foreach ((string key, object? value) in changes)
        {
            bool isFree =
                sender.Player.Number == Master
                && !IsServers(key)
                && IsSingle(value)
                && !Options.LobbyProperties.Contains(key);
            while (
                isFree
                && !HasSpace(key, value)
                && Replaceable(sender.Player.Number, SizeOf(key, value)) is { Length: > 0 } old
            )
                foreach (string name in old)
                    Set(name, refused[name] = taken[name] = null, 0);
            if (isFree && HasSpace(key, value))
            {
                Set(key, taken[key] = value, sender.Player.Number);
                refused.Remove(key);
            }
            else
                refused[key] = Properties.GetValueOrDefault(key);
        }
        if (taken.Count > 0)
        {
            byte[] message = Packer.Pack((byte)Op.PropertiesChanged, taken);
            foreach (Seat seat in Seats)
                // A player who is away hears of them when he returns. Until then they can't push out what others say to him.
                if (seat != sender && seat.Guest is not null)
                    SendInShare(seat, sender, message);
        }
        // The sender's game has already applied the refused changes, so it is sent the real values.
        if (refused.Count > 0)
            Send(sender, Packer.Pack((byte)Op.PropertiesChanged, refused));
    }

    /// <summary>Notes how many of the room's messages a player has received.</summary>
    public void Confirm(Seat seat, int heard)
    {
        using Lock.Scope held = gate.EnterScope();
        seat.News.Confirm(heard);
        seat.HeardAt = time.GetUtcNow();
    }

    /// <summary>Blocks another player's chat messages to this player, or allows them again.</summary>
    public void Mute(Seat seat, int number, bool isMuted)
    {
        using Lock.Scope held = gate.EnterScope();
        // Strangers may come and go all the time: those who have left take no space.
        seat.Muted.RemoveWhere(gone => !Seats.Exists(s => s.Player.Number == gone));
        if (!isMuted)
            seat.Muted.Remove(number);
        else if (seat.Muted.Count < RoomOptions.MostPlayers + AdditionalSeats)
            seat.Muted.Add(number);
    }

    /// <summary>
    /// The text of a chat message; null if an event is none. Only those few that hold the call's name at all are unpacked, and
    /// not the thousands of positions.
    /// </summary>
    static string? LineIn(byte[] content) =>
        content.AsSpan().IndexOf(chatCall) < 0
        || Packer.Unpack(content) is not [object?[] and [_, RoomServer.ChatCall, .. var rest]]
            ? null
        : rest is [object?[] and [_, string line, ..]] ? line
        : "";

    static readonly byte[] chatCall = Encoding.UTF8.GetBytes(RoomServer.ChatCall);

    /// <summary>Passes an event on to other players, or stores it for those who come later.</summary>
    /// <returns>What the sender has said to others, if the event is a chat message.</returns>
    public string? Raise(Seat sender, byte code, Caching caching, int whom, byte[] content)
    {
        if (content.Length > (caching == Caching.Momentary ? LongestState : LongestEvent))
            return null;
        // Nobody can tell each player that he is somewhere else.
        if (caching == Caching.Momentary && whom is not (To.Others or To.All))
            return null;
        // Malformed content is refused here, so that no player's game receives it, nor thousands of little values.
        Packer.CheckOne(content, RoomServer.MostValues);
        string? line = LineIn(content);
        using Lock.Scope held = gate.EnterScope();
        // The sender may have left the room while this thread waited for the lock; his message is dropped then.
        if (sender.Guest is null)
            return null;
        DateTimeOffset now = time.GetUtcNow();
        // Chat isn't kept for players who come later: they would have to read it before anything else.
        if (
            line is not null
            && (
                caching == Caching.Keep
                || sender.Guest.Rights.IsSilenced
                || !sender.Limits.Lines.TryTake(1, now)
            )
        )
            return null;
        int from = sender.Player.Number;
        if (caching == Caching.Keep)
        {
            Kept[] his = [.. cache.Where(kept => kept.Sender == from)];
            // After a broken connection, his game sends again what it wants to have stored.
            if (
                his.Length < MostKept
                && his.Sum(static k => k.Content.Length) + content.Length <= MostKeptBytes
                && !Array.Exists(
                    his,
                    k => k.Code == code && k.Content.AsSpan().SequenceEqual(content)
                )
            )
                cache.Add(new Kept(from, code, content));
        }
        else if (caching == Caching.Forget)
        {
            cache.RemoveAll(kept =>
                kept.Sender == from && kept.Code == code && Packer.Begins(kept.Content, content)
            );
        }
        if (whom == To.Nobody)
            return line;
        bool isMomentary = caching == Caching.Momentary;
        bool isTooMuch = isMomentary && !sender.Limits.ModestBytes.Take(content.Length, now);
        // Dropped messages don't count, so that the rest still arrives.
        if (isTooMuch)
            sender.Limits.ModestBytes.Take(-content.Length, now);
        Op op = isMomentary ? Op.Momentary : Op.Event;
        byte[] message = Packer.Pack((byte)op, from, code, content);
        foreach (Seat seat in Seats)
            if (
                (
                    whom == To.All
                    || (whom == To.Others ? seat != sender : seat.Player.Number == whom)
                ) && !(line is not null && seat.Muted.Contains(from))
            )
                if (!isMomentary)
                    SendInShare(seat, sender, message);
                else if (
                    seat.Guest is { Link: var link }
                    && !(isTooMuch && link.IsBusy)
                    && seat.States.Takes(from, message.Length)
                )
                    link.Send(message, true);
        return line;
    }

    /// <summary>
    /// Sends a message that must arrive, unless its sender's share of the player's unconfirmed messages is used up. On a slow
    /// line it may have to wait until others were heard.
    /// </summary>
    void SendInShare(Seat seat, Seat sender, byte[] message)
    {
        // All who have joined since the player was last heard have smaller shares, one for each address: strangers may join
        // again and again while his connection is broken.
        bool isNew = sender.JoinedAt > seat.HeardAt;
        int share = isNew ? sender.Player.Household : sender.Player.Number;
        int shares = Options.MaxPlayers + AdditionalSeats + Households / PartsOfShare;
        if (!seat.News.HasSpaceFor(share, message.Length, isNew ? PartsOfShare * shares : shares))
            return;
        if (seat.News.MustHold(share, message.Length, seat.Guest?.Link.IsBusy == true))
            seat.News.Hold(message, share, sender.Player.Number);
        else
            Send(seat, message, share, sender.Player.Number);
    }

    /// <summary>
    /// Number of addresses from which players are told apart who have just joined, and how many of these have the share of one
    /// other player.
    /// </summary>
    const int Households = 16;
    const int PartsOfShare = 4;

    /// <summary>A negative number for each address, in the order in which players first came from there.</summary>
    readonly Dictionary<string, int> households = [];

    int HouseholdAt(string origin)
    {
        if (households.Count > MostAddresses)
            households.Clear();
        if (!households.TryGetValue(origin, out int known))
            households[origin] = known = -1 - households.Count % Households;
        return known;
    }

    /// <summary>
    /// Sends what had to wait: messages that were held back on slow lines, and changed places if there were too many changes.
    /// Called four times a second.
    /// </summary>
    public void CatchUp()
    {
        using Lock.Scope held = gate.EnterScope();
        foreach (Seat seat in Seats)
        {
            seat.States.Adapt(seat.Guest?.Link.IsBusy == true);
            while (seat.Guest is { Link.IsBusy: false } guest && seat.News.Release() is { } message)
                guest.Link.Send(message);
        }
        if (hasNewPlaces)
            TellPlaces(null);
    }

    void Tell(Seat? except, Op op, params object?[] values)
    {
        byte[] message = Packer.Pack([(byte)op, .. values]);
        foreach (Seat seat in Seats)
            if (seat != except)
                Send(seat, message);
    }

    /// <param name="share">Whose share the message belongs to; 0 for the server itself.</param>
    /// <param name="sender">Number of the player who has sent it; 0 for the server.</param>
    static void Send(Seat seat, byte[] message, int share = 0, int sender = 0)
    {
        seat.News.Add(message, share, sender);
        seat.Guest?.Link.Send(message);
    }
}
