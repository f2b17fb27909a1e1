using System.Collections.Concurrent;

namespace Vostrane.Rooms;

/// <summary>
/// A player's connection to the server. It runs on its own threads, so long frames don't interrupt it; incoming messages wait
/// for <see cref="Dispatch"/>. A broken connection is restored without the game noticing, if necessary with another server.
/// </summary>
public sealed partial class RoomClient : IDisposable
{
    /// <summary>Time in milliseconds between two pings.</summary>
    const int PingPause = 1000;

    /// <summary>Time in milliseconds in which a server must answer a login or a request for a room.</summary>
    const int LongestAnswer = 4000;

    readonly IRoomCallbacks game;
    readonly Func<Destination, Task<Link?>> open;

    /// <summary>Ids of the servers that this player has been connected to.</summary>
    readonly HashSet<string> servers = [];

    /// <summary>
    /// Addresses of servers that the player shouldn't be led to again, because they have refused or ignored him.
    /// <c>refusedBy</c> is the address of one that has refused him once, which may have been bad luck.
    /// </summary>
    readonly HashSet<string> shunned = [];
    string refusedBy = "";

    /// <summary>Ids of the current server (server), and of the one that had the player's room last (home).</summary>
    string server = "";
    string home = "";
    readonly TimeProvider time;

    /// <summary>Lock for fields that the game's thread shares with others.</summary>
    readonly Lock gate = new();
    readonly ConcurrentQueue<object?[]> incoming = new();
    readonly List<(byte[] Message, bool MustArrive)> outgoing = [];

    /// <summary>Events stored for players who join later. If the server disappears, they must be sent to the next one.</summary>
    readonly List<(byte Code, byte[] Content, byte[] Message)> kept = [];

    /// <summary>
    /// Messages that this player has sent to the room, but the server hasn't confirmed yet. After a broken connection, they
    /// are sent again.
    /// </summary>
    Unconfirmed said = new(MostUnconfirmed, int.MaxValue, 0);
    const int MostUnconfirmed = 10_000;

    /// <summary>Number of room messages received so far.</summary>
    int heard;

    /// <summary>True once the current server has let the player into his room.</summary>
    bool isInside;

    /// <summary>Numbers of the players whose messages are ignored.</summary>
    readonly HashSet<int> ignored = [];

    Link? link;
    ITimer? sender;
    PlayerKey? key;
    string name = "";
    string wantedRegion = "";
    bool inLobby;

    /// <summary>Number of the current connection; late callbacks of older connections are ignored.</summary>
    int session;
    long lastPing;

    /// <summary>Whether the login has been sent to the current server, which ignores all other messages before that.</summary>
    bool isIntroduced;

    /// <summary>
    /// Whether the current server has accepted the login (isKnown), and whether any server has accepted it since the game
    /// began to connect (wasWelcome).
    /// </summary>
    bool isKnown;
    bool wasWelcome;
    bool isLooking;
    long lostAt;

    /// <summary>
    /// Address of the machine that has the player's room, as a server has named it; empty if the player may connect to any
    /// machine.
    /// </summary>
    string machine = "";

    /// <summary>The player's unanswered request to join a room. If the connection breaks, it is sent again.</summary>
    byte[]? asked;

    /// <summary>When the current server was last sent a login or a request for a room, as a timestamp.</summary>
    long askedAt;

    /// <summary>
    /// Whether the server wants to hear the request again, because others at this player's address ask too much. The next value
    /// is the pause before that, in milliseconds.
    /// </summary>
    bool isPutOff;
    const int PauseBeforeAsking = 1000;

    /// <summary>When the request was first sent, as a timestamp, and for how many milliseconds it is repeated.</summary>
    long beganToAsk;
    const int LongestAsking = 9000;

    /// <summary>Creates a client that isn't connected yet.</summary>
    /// <param name="open">Connects to a server; returns null if there is none.</param>
    public RoomClient(
        IRoomCallbacks game,
        Func<Destination, Task<Link?>> open,
        TimeProvider? time = null
    )
    {
        this.game = game;
        this.open = open;
        this.time = time ?? TimeProvider.System;
    }

    /// <summary>The number of times a second that waiting messages are sent.</summary>
    public int SendRate { get; set; } = 10;

    /// <summary>
    /// Whether incoming messages are held back. They keep their order, and only those are lost that are soon outdated anyway,
    /// such as positions.
    /// </summary>
    public bool IsPaused { get; set; }

    /// <summary>
    /// True once the server has accepted the login, so that the player can join rooms. It stays true while a broken
    /// connection is being restored.
    /// </summary>
    public bool IsReady { get; private set; }
    public string Region { get; private set; } = "";
    public RoomState? Room { get; private set; }

    public void Connect(PlayerKey key, string name, string region)
    {
        Close();
        lock (gate)
        {
            (this.key, this.name, wantedRegion) = (key, name, region);
            TimeSpan pause = TimeSpan.FromSeconds(1.0 / SendRate);
            sender = time.CreateTimer(_ => KeepUp(), null, pause, pause);
        }
        _ = Find(session);
    }

    /// <summary>Disconnects for good: the player leaves his room at once.</summary>
    public void Disconnect()
    {
        if (key is null)
            return;
        PostNow(Op.Leave, false);
        Close();
        incoming.Enqueue([DisconnectCause.DisconnectByClientLogic]);
    }

    public void Dispose() => Close();

    /// <summary>Cuts the connection like a network failure, for tests; it is restored automatically.</summary>
    internal void Break() => link?.Close();

    void Close()
    {
        Link? old;
        lock (gate)
        {
            session++;
            (old, link) = (link, null);
            sender?.Dispose();
            sender = null;
            outgoing.Clear();
            kept.Clear();
            incoming.Clear();
            (key, asked, machine) = (null, null, "");
            isIntroduced = isKnown = wasWelcome = isInside = false;
            inLobby = IsReady = IsPaused = false;
            Room = null;
        }
        old?.Close();
    }

    void KeepUp()
    {
        if (link is null && wasWelcome && IsReady && !isLooking)
            _ = Find(session);
        LeaveSilentServer();
        AskAgain();
        Flush();
    }

    void AskAgain()
    {
        lock (gate)
        {
            if (
                !isPutOff
                || asked is null
                || time.GetElapsedTime(askedAt).TotalMilliseconds < PauseBeforeAsking
            )
                return;
            (isPutOff, askedAt) = (false, time.GetTimestamp());
            link?.Send(asked);
        }
    }

    /// <summary>
    /// Closes the connection if the server hasn't answered for too long. Another one is searched then: anybody in the local
    /// network can pretend to be a server.
    /// </summary>
    void LeaveSilentServer()
    {
        Link? silent;
        lock (gate)
        {
            bool isAsked = !isKnown || asked is not null || Room is not null && !isInside;
            if (!isAsked || time.GetElapsedTime(askedAt).TotalMilliseconds < LongestAnswer)
                return;
            silent = link;
            if (silent is not null)
                shunned.Add(silent.Origin);
        }
        silent?.Close();
    }

    /// <summary>Time in milliseconds for which a broken connection is retried.</summary>
    int Patience => Room?.Options.PlayerTtl ?? 3000;

    /// <summary>
    /// Looks for a server and connects to it. <c>mine</c> is the value that <c>session</c> had when the search began. If it
    /// has changed by the end, another connection was begun meanwhile, and this one is closed.
    /// </summary>
    async Task Find(int mine)
    {
        isLooking = true;
        Destination to;
        lock (gate)
            to = new([.. servers], machine) { Shunned = [.. shunned] };
        Link? found = await open(to).ConfigureAwait(false);
        isLooking = false;
        if (found is null)
            machine = "";
        if (found is not null && Take(found, mine))
            return;
        found?.Close();
        if (!wasWelcome)
            Fail(mine, DisconnectCause.ExceptionOnConnect);
        else if (time.GetElapsedTime(lostAt).TotalMilliseconds >= Patience)
            Fail(mine, DisconnectCause.ServerTimeout);
    }

    void Fail(int mine, DisconnectCause cause)
    {
        lock (gate)
        {
            if (mine != session)
                return;
            IsReady = false;
            incoming.Enqueue([cause]);
        }
    }

    bool Take(Link found, int mine)
    {
        lock (gate)
        {
            if (mine != session)
                return false;
            (link, askedAt) = (found, time.GetTimestamp());
            found.Received = message => Hear(message, found);
            found.Closed = () => Lose(found, mine);
        }
        found.Start();
        return true;
    }

    /// <summary>Logs the player in, and returns him to the room in which he was.</summary>
    void Introduce(Link to, byte[] challenge)
    {
        if (isIntroduced || key is null)
            return;
        to.Send(
            Packer.Pack(
                (byte)Op.Hello,
                RoomServer.Version,
                key.Public,
                key.Sign(challenge, to.Server),
                name,
                wantedRegion
            )
        );
        isIntroduced = true;
        if (Room is { } room)
        {
            to.Send(
                Packer.Pack((byte)Op.Resume, room.Name, room.Properties, room.LocalNumber, heard)
            );
        }
        else if (inLobby)
            to.Send(Packer.Pack((byte)Op.JoinLobby));
        if (Room is null && asked is { } request && !outgoing.Exists(o => o.Message == request))
            to.Send(request);
    }

    void Lose(Link lost, int mine)
    {
        bool triesAgain = false;
        lock (gate)
        {
            if (mine != session || link != lost)
                return;
            link = null;
            if (!isKnown && lost.Origin.Length > 0)
            {
                triesAgain = refusedBy != lost.Origin || shunned.Add(lost.Origin);
                refusedBy = lost.Origin;
            }
            if (isKnown)
                lostAt = time.GetTimestamp();
            isIntroduced = isKnown = isInside = false;
        }
        if (wasWelcome)
            return;
        if (triesAgain)
            _ = Find(mine);
        else
            Fail(mine, DisconnectCause.CustomAuthenticationFailed);
    }

    /// <summary>Handles an incoming message. Pings and logins are processed at once; all others wait for the game.</summary>
    void Hear(byte[] message, Link from)
    {
        object?[] values = Packer.Unpack(message);
        bool isElsewhere = false;
        lock (gate)
        {
            if (from != link)
                return;
            switch (values)
            {
                case [(byte)Op.Challenge, byte[] challenge]:
                    Introduce(from, challenge);
                    break;
                case [
                    (byte)Op.Pong,
                    double sent,
                    double now,
                    int rooms,
                    int players,
                    int inside,
                    int arrived,
                ]:
                    if (isInside)
                        said.Confirm(arrived);
                    Note(sent, now);
                    (Rooms, Players, PlayersInRooms) = (rooms, players, inside);
                    break;
                case [(byte)Op.Welcome, string region, string id]:
                    servers.Add(server = id);
                    // Only the first login is reported to the game, not one that restores a broken connection.
                    if (!wasWelcome)
                        incoming.Enqueue(values);
                    (Region, isKnown, wasWelcome, IsReady) = (region, true, true, true);
                    break;
                case [(byte)Op.Elsewhere, string his]:
                    machine = his;
                    isElsewhere = true;
                    break;
                case [(byte)Op.Failed, (byte)Failure.PlaceIsGone]
                    when server != home && from.Origin.Length > 0 && shunned.Add(from.Origin):
                    // The room's server has disappeared, and this one doesn't let the player return to his room. A false server
                    // would do the same, so he tries others before he gives up.
                    servers.Remove(server);
                    isElsewhere = true;
                    break;
                case [(byte)Op.Failed, (byte)Failure.Later]
                    when time.GetElapsedTime(beganToAsk).TotalMilliseconds < LongestAsking:
                    isPutOff = true;
                    break;
                case [(byte)Op.Event or (byte)Op.Momentary, int player, ..]
                    when ignored.Contains(player):
                    heard += values[0] is (byte)Op.Event ? 1 : 0;
                    break;
                // Positions from before a level was loaded are worth nothing afterwards, and there would be thousands.
                case [(byte)Op.Momentary, ..] when IsPaused:
                    break;
                default:
                    Count(values, from);
                    incoming.Enqueue(values);
                    break;
            }
        }
        // The player's room is on another machine, or may be. Closing this connection makes the client connect to that machine. Closing
        // it runs further code of the client, so the lock must be released before.
        if (isElsewhere)
            from.Close();
    }

    /// <summary>
    /// Counts the messages received from the room. After a broken connection, the server learns from this number which ones
    /// were lost on the way.
    /// </summary>
    void Count(object?[] message, Link from)
    {
        switch (message)
        {
            case [(byte)Op.Joined, .., int sent]:
                (asked, heard, isInside, home) = (null, sent, true, server);
                said = new(MostUnconfirmed, int.MaxValue, 0);
                ignored.Clear();
                break;
            case [(byte)Op.Failed, ..]:
                asked = null;
                break;
            case [(byte)Op.Resumed, .., int arrived, int now]:
                (heard, isInside, home) = (now, true, server);
                SayAgain(from, arrived);
                break;
            case var _ when Unconfirmed.MustArrive(message):
                heard++;
                break;
        }
    }

    /// <summary>
    /// After a broken connection, sends the room the events stored for later players, and all messages that were lost.
    /// </summary>
    void SayAgain(Link to, int arrived)
    {
        said.Confirm(arrived);
        foreach ((byte code, byte[] content, byte[] message) in kept)
            if (!said.Messages.Contains(message) && !outgoing.Exists(o => o.Message == message))
                to.Send(Packer.Pack((byte)Op.Raise, code, (byte)Caching.Keep, To.Nobody, content));
        byte[][] lost = [.. said.Messages];
        said = new(MostUnconfirmed, int.MaxValue, arrived);
        foreach (byte[] message in lost)
        {
            said.Add(message);
            to.Send(message);
        }
    }

    void Post(Op op, params object?[] values)
    {
        object?[] message = [(byte)op, .. values];
        lock (gate)
            outgoing.Add((Packer.Pack(message), Unconfirmed.MustArrive(message)));
    }

    void PostNow(Op op, params object?[] values)
    {
        Post(op, values);
        Flush();
    }

    /// <summary>Sends the waiting messages.</summary>
    public void Flush()
    {
        lock (gate)
        {
            if (link is not { } way || !isIntroduced)
                return;
            if (time.GetElapsedTime(lastPing).TotalMilliseconds >= PingPause)
            {
                lastPing = time.GetTimestamp();
                way.Send(Packer.Pack((byte)Op.Ping, Now, isInside ? heard : 0));
            }
            // After a broken connection, lost messages must be sent again before new ones.
            if (Room is not null && !isInside)
                return;
            foreach ((byte[] message, bool mustArrive) in outgoing)
            {
                if (mustArrive)
                    said.Add(message);
                way.Send(message);
            }
            outgoing.Clear();
        }
    }
}
