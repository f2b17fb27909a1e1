using System.Diagnostics;

namespace Vostrane.Rooms;

/// <summary>
/// Methods with which the game joins and leaves rooms, and sends and receives events in them. All of this runs on the game's
/// thread.
/// </summary>
public sealed partial class RoomClient
{
    static readonly Dictionary<Failure, string> reasons = new()
    {
        [Failure.NoMatch] = "No match found",
        [Failure.NoRoom] = "Game does not exist",
        [Failure.Full] = "Game full",
        [Failure.Later] = "Too many ask for games",
        [Failure.NotCreated] = "A game with the specified id already exist.",
    };

    /// <summary>True from the player's request to create a room until the server has answered it.</summary>
    bool creates;

    public void SetName(string nickname)
    {
        name = nickname;
        Post(Op.SetName, nickname);
    }

    public void JoinLobby()
    {
        inLobby = true;
        PostNow(Op.JoinLobby);
        incoming.Enqueue([(byte)Op.JoinLobby]);
    }

    /// <summary>Joins the oldest open room of exactly this size that matches the filter and isn't full.</summary>
    public void JoinRandom(string filter, int maxPlayers) => Go(Op.JoinRandom, filter, maxPlayers);

    public void Join(string roomName) => Go(Op.Join, roomName);

    public void Create(RoomOptions options, IReadOnlyDictionary<string, object?> properties)
    {
        Go(Op.Create, options.ToValues(), properties);
        creates = true;
    }

    void Go(Op op, params object?[] values)
    {
        creates = false;
        lock (gate)
        {
            (asked, askedAt) = (Packer.Pack([(byte)op, .. values]), time.GetTimestamp());
            (isPutOff, beganToAsk) = (false, askedAt);
            outgoing.Add((asked, false));
        }
        Flush();
    }

    /// <summary>Leaves the room. With mayComeBack, the player can return within a short time.</summary>
    public void Leave(bool mayComeBack)
    {
        if (Room is null)
            return;
        // Messages that still arrive from the room will be ignored, so they needn't be held back any more.
        IsPaused = false;
        lock (gate)
        {
            Room = null;
            kept.Clear();
        }
        PostNow(Op.Leave, mayComeBack);
    }

    /// <summary>
    /// Changes properties of the room: immediately here, and for the other players once they are notified. A null value
    /// removes a property.
    /// </summary>
    public void SetProperties(IReadOnlyDictionary<string, object?> changes)
    {
        if (Room is not { } room)
            return;
        lock (gate)
            room.Apply(changes);
        Post(Op.SetProperties, changes);
        incoming.Enqueue([(byte)Op.SetProperties, changes]);
    }

    /// <summary>Sends an event to other players; <see cref="To"/> or a player's number says to whom.</summary>
    public void Raise(byte code, object? content, int whom, Caching caching = Caching.None)
    {
        if (Room is not { } room)
            return;
        byte[] packed = Packer.Pack(content);
        // No server passes on such a long event.
        if (packed.Length > ServerRoom.LongestEvent && whom != room.LocalNumber)
            return;
        byte[] message = Packer.Pack((byte)Op.Raise, code, (byte)caching, whom, packed);
        lock (gate)
        {
            if (!isIntroduced && caching == Caching.Momentary)
                return;
            if (caching == Caching.Keep)
                kept.Add((code, packed, message));
            else if (caching == Caching.Forget)
                kept.RemoveAll(k => k.Code == code && Packer.Begins(k.Content, packed));
            if (whom != room.LocalNumber)
                outgoing.Add((message, caching != Caching.Momentary));
        }
        // Events that a player sends to himself need not go through the server.
        if (whom == room.LocalNumber)
            game.OnEvent(whom, code, content);
    }

    /// <summary>
    /// Gives players the names under which this game shows them, by the ids of their keys and the names that the server gives
    /// them.
    /// </summary>
    public Func<string, string, string> NameFor { get; set; } = static (_, name) => name;

    void Rename(Player player) => player.Name = NameFor(player.UserId, player.Name);

    /// <summary>Ignores everything from the player with this number, until the local player joins another room.</summary>
    public void Ignore(int player)
    {
        lock (gate)
            ignored.Add(player);
    }

    /// <summary>Reports a player who breaks the rules all the time to the server.</summary>
    public void Complain(int player) => Post(Op.Complain, player);

    /// <summary>
    /// Reports an offence of another player against this one, such as ramming. The server counts it in his account.
    /// </summary>
    public void Accuse(int player, string offence) => Post(Op.Accuse, player, offence);

    /// <summary>Mutes or unmutes another player: the server then blocks his chat messages to this one.</summary>
    public void Mute(int player, bool isMuted) => Post(Op.Mute, player, isMuted);

    /// <summary>
    /// Passes incoming messages to the game until none are left, <see cref="IsPaused"/> is set or the time is up. The rest
    /// waits for the next call, so that a flood of messages can't freeze the game.
    /// </summary>
    public void Dispatch(TimeSpan? longest = null)
    {
        long begun = Stopwatch.GetTimestamp();
        while (!IsPaused && incoming.TryDequeue(out object?[]? message))
        {
            if (message is [DisconnectCause cause])
                End(cause);
            else
                Hand(message);
            if (Stopwatch.GetElapsedTime(begun) > longest)
                return;
        }
    }

    void End(DisconnectCause cause)
    {
        Close();
        if (cause == DisconnectCause.CustomAuthenticationFailed)
            game.OnCustomAuthenticationFailed("The server wants another version of the game");
        game.OnDisconnected(cause);
    }

    void Hand(object?[] message)
    {
        switch (message)
        {
            case [(byte)Op.Welcome, ..]:
                game.OnConnectedToMaster();
                break;
            case [(byte)Op.JoinLobby]:
                game.OnJoinedLobby();
                break;
            case [(byte)Op.RoomList, object?[] rooms] when Room is null:
                game.OnRoomListUpdate([.. rooms.Select(RoomInfo.From).OfType<RoomInfo>()]);
                break;
            case [(byte)Op.Joined, _, _, _, _, int number, _]
                when RoomState.From(message, number) is { } joined:
                foreach (Player player in joined.Players)
                    Rename(player);
                lock (gate)
                    (Room, inLobby) = (joined, false);
                if (creates)
                    game.OnCreatedRoom();
                creates = false;
                game.OnJoinedRoom();
                break;
            case [(byte)Op.Failed, byte code]:
                Explain((Failure)code);
                break;
            case [(byte)Op.Left]:
                game.OnLeftRoom();
                game.OnConnectedToMaster();
                break;
            default:
                if (Room is { } room)
                    Hand(room, message);
                break;
        }
    }

    void Explain(Failure failure)
    {
        string reason = reasons.GetValueOrDefault(failure, "");
        switch (failure)
        {
            case Failure.PlaceIsGone:
                End(DisconnectCause.ClientTimeout);
                break;
            case Failure.NoMatch:
                game.OnJoinRandomFailed((short)failure, reason);
                break;
            case Failure.NotCreated:
                game.OnCreateRoomFailed((short)failure, reason);
                break;
            default:
                game.OnJoinRoomFailed((short)failure, reason);
                break;
        }
    }

    /// <summary>
    /// Processes a message from the room, and informs the game about it: an event, a changed property, or a player who comes
    /// or goes.
    /// </summary>
    void Hand(RoomState room, object?[] message)
    {
        switch (message)
        {
            case [(byte)Op.Event, int from, byte code, byte[] packed]:
                if (Packer.Unpack(packed) is [var content])
                    game.OnEvent(from, code, content);
                break;
            case [(byte)Op.Momentary, int from, byte code, byte[] packed]:
                if (Packer.Unpack(packed) is [var state])
                    game.OnMomentary(from, code, state);
                break;
            case [(byte)Op.SetProperties, IReadOnlyDictionary<string, object?> own]:
                game.OnRoomPropertiesUpdate(own);
                break;
            case [(byte)Op.PropertiesChanged, Dictionary<string, object?> changes]:
                Change(room, changes);
                break;
            case [(byte)Op.PlayerEntered or (byte)Op.PlayerChanged, object?[] values]
                when Player.From(values) is { } player:
                Update(room, player);
                break;
            case [(byte)Op.PlayerLeft, int number]:
                Remove(room, number);
                break;
            case [(byte)Op.MasterChanged, int number]:
                SetMaster(room, number);
                break;
            case [(byte)Op.Resumed, ..] when RoomState.From(message, room.LocalNumber) is { } now:
                Resume(room, now);
                break;
        }
    }

    void Change(RoomState room, Dictionary<string, object?> changes)
    {
        lock (gate)
            room.Apply(changes);
        game.OnRoomPropertiesUpdate(changes);
    }

    void Update(RoomState room, Player player)
    {
        Rename(player);
        if (room.Find(player.Number) is { } known)
        {
            (known.Name, known.Active) = (player.Name, player.Active);
            known.Household = player.Household;
            return;
        }
        lock (gate)
            room.Add(player);
        game.OnPlayerEnteredRoom(player);
    }

    void Remove(RoomState room, int number)
    {
        if (number == room.LocalNumber || room.Find(number) is not { } player)
            return;
        lock (gate)
            room.Remove(player);
        player.Active = false;
        game.OnPlayerLeftRoom(player);
    }

    void SetMaster(RoomState room, int number)
    {
        if (room.MasterNumber == number || room.Find(number) is not { } player)
            return;
        room.MasterNumber = number;
        game.OnMasterClientSwitched(player);
    }

    /// <summary>
    /// After a broken connection, updates the game's copy of the room to the state that the server has just sent
    /// (<c>now</c>), and tells the game what has changed.
    /// </summary>
    void Resume(RoomState room, RoomState now)
    {
        foreach (Player player in now.Players)
            Update(room, player);
        SetMaster(room, now.MasterNumber);
        foreach (Player gone in room.Players.Where(p => now.Find(p.Number) is null).ToArray())
            Remove(room, gone.Number);
        Dictionary<string, object?> changes = now
            .Properties.Where(p => !IsSame(room.Properties.GetValueOrDefault(p.Key), p.Value))
            .ToDictionary();
        foreach (string gone in room.Properties.Keys.Except(now.Properties.Keys))
            changes[gone] = null;
        if (changes.Count > 0)
            Change(room, changes);

        static bool IsSame(object? a, object? b) =>
            Packer.Pack(a).AsSpan().SequenceEqual(Packer.Pack(b));
    }
}
