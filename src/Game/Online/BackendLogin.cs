using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>The login at the account service, and the objects through which the game uses the player's account.</summary>
public partial class BackendLogin : Component
{
    static BackendLogin? _instance;

    public static BackendLogin Instance => _instance!;

    /// <summary>The line to the service. Try-outs can slow it down or cut it.</summary>
    public BackendClient Client { get; private set; } = null!;

    /// <summary>The account service inside the game; null while a server has the account.</summary>
    public BackendService? Embedded { get; private set; }

    /// <summary>The account may be on a server. If false, for pictures and trial drives, it is inside the game, whatever the player has chosen.</summary>
    public static bool UsesServer { get; set; } = true;

    /// <summary>The server that the player has chosen, null without one.</summary>
    public ServerLine? Server { get; private set; }

    /// <summary>The machines that open the player's account; null while it is inside the game.</summary>
    public IMachines? Machines => Server is { } line ? new RemoteMachines(line) : null;

    /// <summary>True if the server's account is open on this machine alone, and would be lost with it.</summary>
    public bool IsOnlyMachine { get; private set; }

    /// <summary>The copies of the player's files.</summary>
    public AccountFiles AccountFiles => field ??= new(this);

    /// <summary>The player's figures for leaderboards and daily limits.</summary>
    public PlayerFigures PlayerFigures => field ??= new(this);

    /// <summary>Prices, missions, versions and limits that the service tells every player.</summary>
    public TitleData TitleData { get; private set; } = null!;

    /// <summary>The service's day, and its holidays.</summary>
    public Season Season { get; private set; } = null!;

    /// <summary>The service's shop, and what the player has there.</summary>
    public AccountShop Shop { get; private set; } = null!;

    /// <summary>Rewards that the service gives for runs and crates.</summary>
    public AccountRewards Rewards { get; private set; } = null!;

    /// <summary>The player's names, and the record of what he has said.</summary>
    public AccountConduct Conduct => field ??= new(Client, AccountFiles, PlayerFigures);

    public bool LoggedIn => Client.IsLoggedIn;

    /// <summary>Balances, items or the day's event are others than before.</summary>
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
    /// Opens the line to the account: on the server that the player has chosen, or else inside the game. Another choice
    /// counts from the next start on, when the saves of both are compared.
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

    /// <summary>Removes all that this machine keeps of the player. The game has to end then.</summary>
    public void DeleteAllHere()
    {
        Client.Dispose();
        NativeManager.DeleteSaves();
        string store = Path.Combine(DataFolder.Path, "backend");
        if (Embedded != null && Directory.Exists(store))
            Directory.Delete(store, true);
        OwnKey.Delete();
        foreach (string key in Preferences.Keys)
            Preferences.Delete(key);
        Preferences.Save();
    }

    protected override void OnFirstFrame() => StartRoutine(LoginWhenKnown());

    protected override void OnFrame() => Client.Answer();

    protected override void OnQuit()
    {
        // A best time may be younger than the last regular report.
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
