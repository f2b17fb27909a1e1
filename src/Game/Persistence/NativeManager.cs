namespace Vostrane.Game;

/// <summary>Loads the player's progress when the game starts, and saves it after every change.</summary>
public partial class NativeManager : BaseComponent, IBuildStore
{
    static NativeManager? _instance;

    public static NativeManager Instance => _instance!;

    /// <summary>The player's garage, as it is written to the save. <see cref="GarageManager"/> changes this same object.</summary>
    public static PlayerGarageData garageData = new();

    public PlayerData PlayerData = new();
    public PlayerData2 PlayerData2 = new();
    public PlayerData3 PlayerData3 { get; private set; } = new();

    public static PlayerData playerData
    {
        get => Instance.PlayerData;
        set => Instance.PlayerData = value;
    }

    public static PlayerData2 playerData2
    {
        get => Instance.PlayerData2;
        set => Instance.PlayerData2 = value;
    }

    public static PlayerData3 playerData3
    {
        get => Instance.PlayerData3;
        set => Instance.PlayerData3 = value;
    }

    /// <summary>True once the player has been asked about adverts, or needn't be asked, in this run.</summary>
    public bool consentProcessed;

    /// <summary>
    /// Whether the tutorial must still be done: it was never completed, and no garage with a vehicle has been loaded.
    /// </summary>
    public bool isFirstLaunch { get; private set; }

    /// <summary>
    /// Shows a message about the save, given by its text id. It is called again in each frame until it returns true, which
    /// means that the message was shown.
    /// </summary>
    public static Func<string, bool>? Notice { get; set; }

    /// <summary>
    /// Shows a question, given by its text id, with the action for the answer no. It is called again until it returns true,
    /// which means that the question was asked.
    /// </summary>
    public static Func<string, Action, bool>? Question { get; set; }

    static readonly Queue<string> untold = [];

    protected override void OnCreated()
    {
        if (_instance != null && _instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        BuildStore.Current = _instance = this;
        Object.SurviveSceneLoads();
        GameStateManager.Saving += SaveBeforeLeaving;
        isFirstLaunch = Preferences.GetInt("FtueComplete") != 1;
        StartRoutine(LoadAllLocalDataCoroutine());
        if (!dataLoaded)
            StartRoutine(WaitForLoadingData());
    }

    protected override void OnFrame()
    {
        WatchSaves();
        if (untold.TryPeek(out string? text) && Notice?.Invoke(text) == true)
            untold.Dequeue();
    }

    protected override void OnQuit()
    {
        // Saves dirt, damage, washing and distance driven, which don't cause a save by themselves.
        if (CanSave)
            SaveDataN(false);
        FinishSaves();
    }

    protected override void OnDestroyed()
    {
        GameStateManager.Saving -= SaveBeforeLeaving;
        // Waits until the last save is on the disk, because the save folder may be read or cleared right after this.
        writer.Finish();
        if (_instance == this)
            Log.Info("NM releasing");
        if (ReferenceEquals(BuildStore.Current, this))
            BuildStore.Current = null;
    }

    bool IBuildStore.IsLoading => !dataLoaded;

    void IBuildStore.Save() => SaveData(false, false);

    /// <summary>Queues a message to the player, given by its text id, until there is a screen to show it on.</summary>
    static void Tell(string textId) => untold.Enqueue(textId);

    /// <summary>
    /// Adds a name at the beginning of the list of names that the player has used. The list has room for 30, so the oldest
    /// one drops out.
    /// </summary>
    public void AddAlias(string name)
    {
        string?[] aliases = PlayerData3.lastAliases;
        Array.Copy(aliases, 0, aliases, 1, aliases.Length - 1);
        aliases[0] = name;
        SaveData(false, false);
    }
}
