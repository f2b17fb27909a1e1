using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Connecting to the service for rooms, its regions, and what happens when the connection is lost.</summary>
public partial class MultiplayerManager
{
    public enum RegionsEnum
    {
        Asia,
        Australia,
        Canada,
        Europe,
        India,
        Japan,
        Russia,
        RussiaEast,
        SouthAmerica,
        Korea,
        US,
        USWest,
    }

    const string RegionKey = "lastManualRegion";

    const string Lobby = "myLobby";

    public static readonly string[] regions =
    [
        "asia",
        "au",
        "cae",
        "eu",
        "in",
        "jp",
        "ru",
        "rue",
        "sa",
        "kr",
        "us",
        "usw",
    ];
    public static readonly string[] regionsPretty =
    [
        "Asia",
        "Australia",
        "Canada East",
        "Europe",
        "India",
        "Japan",
        "Russia",
        "RussiaEast",
        "SouthAmerica",
        "Korea",
        "US",
        "USWest",
    ];

    /// <summary>
    /// Code of the region of the server that the game is connected to. The next field is the code of the region that the
    /// player has chosen.
    /// </summary>
    public string? actualRegion { get; private set; }
    string wantedRegion = "";
    bool switchingRegion;
    bool initialConnection;

    /// <summary>
    /// Whether the menu is loaded if the connection ends during a drive. It is set to true again after each disconnection.
    /// </summary>
    bool loadMainAfterDisconnect = true;

    /// <summary>True if the player chose to leave, so that he needn't be told of the lost connection.</summary>
    bool voluntaryDisconnect;

    /// <summary>
    /// Action to run once when the game has connected to the service for rooms again, usually joining another room. If it is
    /// null, the lobby is opened instead.
    /// </summary>
    internal Action? onReconnectToMasterAction;

    /// <summary>
    /// Finds a server for multiplayer rooms. If there is none in the local network, it starts one inside this game.
    /// </summary>
    ServerFinder? finder;

    /// <summary>Display name of the current region.</summary>
    public string RegionName => NameOfRegion(actualRegion ?? "");

    public static string NameOfRegion(string code) =>
        Array.IndexOf(regions, code) is >= 0 and int at ? regionsPretty[at] : code;

    /// <summary>
    /// Codes of the regions that rooms can be created in. That is only the current one, because the game connects to a single
    /// server, which has one region.
    /// </summary>
    public string[] RegionsThere => actualRegion is { } here ? [here] : [];

    public void ConnectToRoomService()
    {
        Log.Detail($"MultiplayerManager:Connecting to Master Server...");
        Search.autoConnect = false;
        if (BackendLogin.Instance is { LoggedIn: true, hello.Length: > 0 } && !Bans.fullBan)
            ConnectToMasterServer();
    }

    void ConnectToMasterServer()
    {
        finder ??= new ServerFinder("");
        RoomConnection way = RoomConnection.Open(
            this,
            BackendLogin.Instance.Server is { } server ? server.OpenRooms : finder.Open
        );
        (way.SerializationRate, way.Client.SendRate) = (SerializationRate, SendRate);
        way.Conduct.Exceeded = ShutOut;
        way.Conduct.UserIdOf = player => FindPlayer(player)?.UserId ?? "";
        way.Conduct.HouseholdOf = player => FindPlayer(player)?.Household ?? 0;
        way.Client.NameFor = Acquaintances.NameFor;
        way.Client.Connect(OwnKey.Read(), Naming.Nickname, wantedRegion);
    }

    public void AutoConnectToRoom()
    {
        Search.autoConnect = true;
        if (!IsConnected)
            ConnectToMasterServer();
    }

    /// <summary>Disconnects, and connects to another region.</summary>
    public void SelectRegion(RegionsEnum regionToSelect)
    {
        switchingRegion = true;
        wantedRegion = regions[(int)regionToSelect];
        Preferences.SetText(RegionKey, wantedRegion);
        Client?.Disconnect();
    }

    /// <summary>Ends the connection. Afterwards the menu is loaded if <c>loadMain</c> is true.</summary>
    public void Disconnect(bool loadMain)
    {
        loadMainAfterDisconnect = loadMain;
        Client?.Disconnect();
    }

    /// <summary>Leaves the room and disconnects, so that the player drives alone.</summary>
    public void Leave()
    {
        voluntaryDisconnect = true;
        Disconnect(false);
        isMultiplayer = false;
    }

    public void OnConnectedToMaster()
    {
        if (onReconnectToMasterAction is { } next)
        {
            onReconnectToMasterAction = null;
            next();
            return;
        }
        Bans.RequestBanStates();
        BackendLogin.Instance.Conduct.RefreshBackendCLog();
        if (string.IsNullOrEmpty(NativeManager.playerData3.lastAliases[0]))
        {
            NativeManager.Instance.AddAlias(Naming.myName);
            BackendLogin.Instance.Conduct.LogChangedName();
        }
        Log.Detail($"MultiplayerManager:Connected to Master Server");
        RoomClient client = Client!;
        string reported = client.Region;
        actualRegion = reported.Contains('/') ? reported[..^2] : reported;
        Log.Detail($"rooms on master:{client.Rooms}");
        client.SetName(Naming.Nickname);
        wantedRegion = Preferences.GetText(RegionKey);
        if (initialConnection && reported != wantedRegion && regions.Contains(wantedRegion))
        {
            switchingRegion = true;
            client.Disconnect();
        }
        if (client.IsReady)
            client.JoinLobby();
        initialConnection = false;
    }

    public void OnJoinedLobby()
    {
        Log.Detail($"MultiplayerManager:Joined Lobby {Lobby}");
        Client!.SetName(Naming.Nickname);
    }

    public void OnCustomAuthenticationFailed(string debugMessage) => Log.Error(debugMessage);

    /// <summary>
    /// Raised when the connection ends during a drive: true if the player wanted that, false if it was lost, null if the game
    /// is changing the region.
    /// </summary>
    public static event Action<bool?>? LevelLeft;

    public void OnDisconnected(DisconnectCause cause)
    {
        Blocks.ClearBlockList();
        Chat.End();
        BackendLogin.Instance.Conduct.RefreshBackendCLog();
        GameEventLogger.LogEvent(GameEventLogger.eventType.MPLeave, cause.ToString());
        Log.Warning($"MultiplayerManager:Disconnected {cause}");
        Places.mySlot = -1;
        bool inLevel = !GameStateManager.isMenu;
        if (cause == DisconnectCause.ClientTimeout && inLevel)
        {
            Rejoin();
            return;
        }
        Search.preselectedName = "";
        BackendLogin.Instance.AccountFiles.UploadFiles();
        isMultiplayer = false;
        if (loadMainAfterDisconnect && inLevel)
        {
            LevelLeft?.Invoke(
                voluntaryDisconnect ? true
                : switchingRegion ? null
                : false
            );
            voluntaryDisconnect = false;
        }
        loadMainAfterDisconnect = true;
        if (switchingRegion)
            ConnectToMasterServer();
        else
            Close();
        switchingRegion = false;
    }

    /// <summary>
    /// Joins the same room again as a new player. This is needed if the room has removed him, because his game sent nothing
    /// for too long.
    /// </summary>
    void Rejoin()
    {
        string room = currentRoomName ?? "";
        (Search.isRejoining, Search.autoConnect) = (true, false);
        onReconnectToMasterAction = () => Client!.Join(room);
        ConnectToMasterServer();
    }

    /// <summary>Closes the connection when the player drives alone, unless other players still use the server in his game.</summary>
    void Close()
    {
        if (RoomConnection.Current is { } way)
            GameObject.Destroy(way.Object);
        finder?.Rest();
    }

    protected override void OnDestroyed()
    {
        finder?.Dispose();
        if (ReferenceEquals(Membership.Current, this))
            Membership.Current = null;
    }
}
