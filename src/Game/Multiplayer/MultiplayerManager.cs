using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>The player's way into rooms, the room that he is in, and who else is there. Without rooms it does nothing.</summary>
[Order(-1900)]
public partial class MultiplayerManager : Component, IRoomCallbacks, IMembership
{
    /// <summary>The player's bans by the service.</summary>
    public Bans Bans => field ??= new(this);

    /// <summary>Counts of the player's behaviour towards others.</summary>
    public Reputation Reputation => field ??= new(this, BackendLogin.Instance);

    /// <summary>The player's name in rooms.</summary>
    public PlayerNaming Naming => field ??= new(this);

    /// <summary>Chat of the room.</summary>
    public RoomChat Chat => field ??= new(this);

    /// <summary>The players of whom this one wants to hear nothing.</summary>
    public PlayerBlocks Blocks => field ??= new(this);

    /// <summary>How the player finds a room, or makes one.</summary>
    public RoomSearch Search => field ??= new(this);

    /// <summary>Each player's place in the room.</summary>
    public RoomPlaces Places => field ??= new(this);

    /// <summary>Messages sent in a second, and states of vehicles written in a second.</summary>
    const int SendRate = 9;
    const int SerializationRate = 20;

    public static MultiplayerManager instance = null!;

    /// <summary>The game runs in a room.</summary>
    public bool isMultiplayer { get; set; }

    /// <summary>The player's vehicle, in whose name the room's chat is written.</summary>
    public VehicleInfo? registeredSender;

    /// <summary>The player is in a derby zone, where others may be rammed.</summary>
    public bool inDerbyZone;

    // The long notice about derby zones has been shown in this room.
    public bool showedLongDerbyZoneEntered;
    public bool showedLongDerbyZoneLeft;

    /// <summary>The way to the service; null until the player wants rooms.</summary>
    internal static RoomClient? Client => RoomConnection.Current.Living()?.Client;

    /// <summary>The player is in a room; false without a manager too.</summary>
    public static bool InRoom => instance != null && instance.isMultiplayer;

    /// <summary>The service answers: a room can be joined, or is.</summary>
    public bool IsConnected => Client is { IsReady: true };

    /// <summary>The service is ready, and its region is known.</summary>
    public bool IsInRegion => Client is { IsReady: true, Region.Length: > 1 };

    /// <summary>The player's number in the room.</summary>
    public int myActor
    {
        get => Client?.Room?.LocalNumber ?? field;
        set;
    }

    /// <summary>
    /// Whether this game is the room's master, which gives out places and acts for things that belong to nobody; also
    /// true without a room.
    /// </summary>
    public bool IsMaster => Client?.Room is not { IsMaster: false };

    /// <summary>All players in the room, the longest there first.</summary>
    public IReadOnlyList<Player> Players => Client?.Room?.Players ?? [];

    public Player? FindPlayer(int actor) => Client?.Room?.Find(actor);

    /// <summary>The present room's figures.</summary>
    public RoomFigures? Room
    {
        get =>
            field
            ?? (
                Client is { Room: { } room } client
                    ? new RoomFigures(
                        room.Name,
                        room.Players.Count,
                        client.Ping,
                        RegionName,
                        room.Properties
                    )
                    : null
            );
        set;
    }

    protected override void OnCreated()
    {
        if (instance != null && instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        instance = this;
        Membership.Current = this;
        Object.SurviveSceneLoads();
        initialConnection = true;
        wantedRegion = Preferences.GetText(RegionKey);
    }

    /// <summary>Events that belong to no network view: who sent them, their code and what they say.</summary>
    public event Action<int, byte, object?>? EventReceived;

    public void OnEvent(int sender, byte code, object? content)
    {
        RoomConnection way = RoomConnection.Current!;
        if (!way.Conduct.IsShutOut(sender) && !way.Hear(sender, code, content))
            EventReceived?.Invoke(sender, code, content);
    }

    /// <summary>Removes a player who breaks the rules all the time from this game, and tells the server.</summary>
    void ShutOut(int player)
    {
        Client?.Complain(player);
        Client?.Ignore(player);
        if (FindPlayer(player) is { } known)
            HandlePlayerDisconnection(known);
    }

    /// <summary>Sends an event to the room that belongs to no single object.</summary>
    public static void RaiseEvent(
        byte code,
        object? content,
        int whom,
        Caching caching = Caching.None
    ) => Client?.Raise(code, content, whom, caching);

    /// <summary>Sends changed room properties to all players; only the master may.</summary>
    public static void SetRoomProperties(Dictionary<string, object?> changes) =>
        Client?.SetProperties(changes);

    /// <summary>Names stand above the vehicles of others.</summary>
    public bool showNames { get; set; } = true;

    /// <summary>The player's vehicle in the room, in whose name lines are sent.</summary>
    public VehicleInfo? GetRegisteredSender() => registeredSender.Living();
}
