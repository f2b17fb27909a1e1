using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// Manages the player's connection to multiplayer rooms, the room that he is in, and the players there. It does nothing while
/// he drives alone.
/// </summary>
[Order(-1900)]
public partial class MultiplayerManager : Component, IRoomCallbacks, IMembership
{
    /// <summary>The player's temporary bans, set by the account service.</summary>
    public Bans Bans => field ??= new(this);

    /// <summary>
    /// Counts offences between this player and others, such as ramming and foul chat messages, and reports them to the
    /// account service.
    /// </summary>
    public Reputation Reputation => field ??= new(this, BackendLogin.Instance);

    /// <summary>The player's name in rooms.</summary>
    public PlayerNaming Naming => field ??= new(this);

    public RoomChat Chat => field ??= new(this);

    /// <summary>The players whom this player has blocked.</summary>
    public PlayerBlocks Blocks => field ??= new(this);

    /// <summary>The players whom this player knows from other drives.</summary>
    public Acquaintances Acquaintances => field ??= new(this);

    /// <summary>Finds a room for the player, or creates one.</summary>
    public RoomSearch Search => field ??= new(this);

    /// <summary>The slots of the room's players, which decide where each of them starts.</summary>
    public RoomPlaces Places => field ??= new(this);

    /// <summary>
    /// Number of times per second that messages are sent to the room. The states of vehicles are written <see
    /// cref="SerializationRate"/> times per second.
    /// </summary>
    const int SendRate = 9;
    const int SerializationRate = 20;

    public static MultiplayerManager instance = null!;

    /// <summary>Whether the player is in a multiplayer room.</summary>
    public bool isMultiplayer { get; set; }

    /// <summary>The player's own vehicle. His chat messages are sent as remote calls through its network view.</summary>
    public VehicleInfo? registeredSender;

    /// <summary>Whether the player is in a derby zone, where ramming others is allowed.</summary>
    public bool inDerbyZone;

    // Whether the long explanation of derby zones has been shown in this room.
    public bool showedLongDerbyZoneEntered;
    public bool showedLongDerbyZoneLeft;

    /// <summary>Client of the service for rooms; null until the player wants to play in rooms.</summary>
    internal static RoomClient? Client => RoomConnection.Current.Living()?.Client;

    /// <summary>Whether the player is in a room. False if there is no manager.</summary>
    public static bool InRoom => instance != null && instance.isMultiplayer;

    /// <summary>Whether the service is ready, so that a room can be joined or has been joined.</summary>
    public bool IsConnected => Client is { IsReady: true };

    /// <summary>Whether the service for rooms is ready and has told the game which region its server belongs to.</summary>
    public bool IsInRegion => Client is { IsReady: true, Region.Length: > 1 };

    /// <summary>The player's number in the room.</summary>
    public int myActor
    {
        get => Client?.Room?.LocalNumber ?? field;
        set;
    }

    /// <summary>Whether this game is the room's master, which acts for objects without an owner. Also true without a room.</summary>
    public bool IsMaster => Client?.Room is not { IsMaster: false };

    /// <summary>All players in the room, in the order in which they joined.</summary>
    public IReadOnlyList<Player> Players => Client?.Room?.Players ?? [];

    public Player? FindPlayer(int actor) => Client?.Room?.Find(actor);

    /// <summary>The current room's name, number of players, ping, region and properties, for display.</summary>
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

    /// <summary>
    /// Raised when an event arrives that concerns the whole room and not one object with a <see cref="NetworkView"/>, such as
    /// the news of a new vehicle or crate. The arguments are the sender's number, the event code and the content.
    /// </summary>
    public event Action<int, byte, object?>? EventReceived;

    public void OnEvent(int sender, byte code, object? content)
    {
        RoomConnection way = RoomConnection.Current!;
        if (!way.Conduct.IsShutOut(sender) && !way.Hear(sender, code, content))
            EventReceived?.Invoke(sender, code, content);
    }

    public void OnMomentary(int sender, byte code, object? content)
    {
        RoomConnection way = RoomConnection.Current!;
        if (!way.Conduct.IsShutOut(sender))
            way.HearState(sender, code, content);
    }

    /// <summary>
    /// Called when a player has sent too many forbidden messages: reports him to the server, ignores him from now on, and
    /// removes his objects.
    /// </summary>
    void ShutOut(int player)
    {
        Client?.Complain(player);
        Client?.Ignore(player);
        if (FindPlayer(player) is { } known)
            HandlePlayerDisconnection(known);
    }

    /// <summary>
    /// Sends an event to players in the room that concerns the whole room and not one object with a <see
    /// cref="NetworkView"/>, such as the news of a new vehicle or crate.
    /// </summary>
    public static void RaiseEvent(
        byte code,
        object? content,
        int whom,
        Caching caching = Caching.None
    ) => Client?.Raise(code, content, whom, caching);

    /// <summary>Sends changed room properties to all players. Only the room's master may do this.</summary>
    public static void SetRoomProperties(Dictionary<string, object?> changes) =>
        Client?.SetProperties(changes);

    /// <summary>Whether names are shown above other players' vehicles.</summary>
    public bool showNames { get; set; } = true;

    /// <summary>The player's vehicle in the room, through which his chat messages are sent.</summary>
    public VehicleInfo? GetRegisteredSender() => registeredSender.Living();
}
