using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Logs in to the account service, and gives access to the player's account.</summary>
public partial class BackendLogin : Component
{
    static BackendLogin? _instance;

    public static BackendLogin Instance => _instance!;

    /// <summary>The connection to the account service. Tests can slow it down or cut it.</summary>
    public BackendClient Client { get; private set; } = null!;

    /// <summary>The account service that runs inside the game; null if the account is on a server.</summary>
    public BackendService? Embedded { get; private set; }

    /// <summary>
    /// Whether the account server that the player has chosen is used. False for screenshots and test drives, which always use
    /// the account service inside the game.
    /// </summary>
    public static bool UsesServer { get; set; } = true;

    /// <summary>The server that the player has chosen for his account, or null.</summary>
    public ServerLine? Server { get; private set; }

    /// <summary>The player's devices that can open his account on the server; null if the account is inside the game.</summary>
    public IMachines? Machines => Server is { } line ? new RemoteMachines(line) : null;

    /// <summary>
    /// True if no other machine can open the account on the server, so that it would be lost together with this one.
    /// </summary>
    public bool IsOnlyMachine { get; private set; }

    /// <summary>Copies of the player's files in the account service.</summary>
    public AccountFiles AccountFiles => field ??= new(this);

    /// <summary>The player's statistics for leaderboards and daily limits.</summary>
    public PlayerFigures PlayerFigures => field ??= new(this);

    /// <summary>Prices, missions, versions and limits that the service tells every player.</summary>
    public TitleData TitleData { get; private set; } = null!;

    /// <summary>The date on the account service's clock, and the holidays that fall on it.</summary>
    public Season Season { get; private set; } = null!;

    /// <summary>The service's shop, and the player's balances and items.</summary>
    public AccountShop Shop { get; private set; } = null!;

    /// <summary>Requests rewards from the account service, such as those for finished missions and opened crates.</summary>
    public AccountRewards Rewards { get; private set; } = null!;

    /// <summary>The player's name in rooms, and the record of what he has said there.</summary>
    public AccountConduct Conduct => field ??= new(Client, AccountFiles, PlayerFigures);

    public bool LoggedIn => Client.IsLoggedIn;

    /// <summary>Raised when balances, items or the event of the day have changed.</summary>
    public static event Action? Changed;

    internal static void TellChanged() => Changed?.Invoke();

    protected override void OnCreated()
    {
        if (_instance != null && _instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        _instance = this;
        Object.SurviveSceneLoads();
        Connect();
        (TitleData, Season) = (new(Client), new(Client));
        Shop = new(Client, Season);
        Rewards = new(Client, Shop, this);
        PlayerVehicle.Nitrous = Shop;
    }

    /// <summary>
    /// Connects to the player's account: on the server that he has chosen, or else inside the game. If he chooses another
    /// server, the game uses it from its next start on.
    /// </summary>
    void Connect()
    {
        string address = UsesServer ? SettingsDataManager.server.Value : "";
        (Embedded, Server) = (null, null);
        if (address == "")
        {
            Embedded = OpenEmbedded();
            Client = new(Embedded);
            return;
        }
        KnownServers known = new(Path.Combine(DataFolder.Path, "servers.txt"));
        Server = new(address, OwnKey.Read(), known);
        Client = new(new RemoteService(Server));
    }

    static BackendService OpenEmbedded()
    {
        string? store = NativeManager.isUnsaved ? null : Path.Combine(DataFolder.Path, "backend");
        ServiceRules rules = ServiceRules.Read(Path.Combine(Resources.Folder, "Backend"));
        foreach (string problem in rules.Problems)
            Log.Error(problem);
        return new(
            rules,
            store,
            new ServiceClock(),
            Chance.Game.Range,
            static problem => Log.Error(problem)
        );
    }

    /// <summary>Deletes everything that this machine stores about the player. The game must be closed afterwards.</summary>
    public void DeleteAllHere()
    {
        Client.Dispose();
        // The game goes on until the player has read that everything is deleted. Until then it must send no more requests.
        Client.LogOut();
        NativeManager.DeleteSaves();
        string store = Path.Combine(DataFolder.Path, "backend");
        if (Embedded != null && Directory.Exists(store))
            Directory.Delete(store, true);
        OwnKey.Delete();
        GameEventLogger.DeleteFiles();
        foreach (string key in Preferences.Keys)
            Preferences.Delete(key);
        Preferences.Save();
    }

    protected override void OnFirstFrame() => StartRoutine(LoginWhenKnown());

    protected override void OnFrame() => Client.Answer();

    protected override void OnQuit()
    {
        // Sends the last statistics, such as a best time that is newer than the last regular report.
        PlayerFigures.Send();
        Client.Dispose();
    }

    protected override void OnDestroyed()
    {
        // A duplicate of this component never had a connection to close.
        if (!ReferenceEquals(_instance, this))
            return;
        Client.Dispose();
        _instance = null;
        PlayerVehicle.Nitrous = null;
    }
}
