namespace Vostrane.Game;

/// <summary>Keeps what the player has earned: loads it at the start and saves it after every change.</summary>
public partial class NativeManager : BaseComponent, IBuildStore
{
    static NativeManager? _instance;

    public static NativeManager Instance => _instance!;

    /// <summary>The garage that is saved; <see cref="GarageManager"/> works on the same one.</summary>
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

    /// <summary>The question about adverts has had its turn in this run.</summary>
    public bool consentProcessed;

    /// <summary>The tutorial is still to be done, and no garage with a vehicle has been loaded.</summary>
    public bool isFirstLaunch;

    /// <summary>
    /// Is given the text id of what the player has to be told about the save, again in each frame until it answers that
    /// it has shown it.
    /// </summary>
    public static Func<string, bool>? Notice { get; set; }

    /// <summary>
    /// Is given the text id of a question and what to do if the player says no, until it answers that it has asked.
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
        // Dirt, damage, washing and kilometres don't ask for a save of their own.
        if (CanSave)
            SaveDataN(false);
        FinishSaves();
    }

    protected override void OnDestroyed()
    {
        GameStateManager.Saving -= SaveBeforeLeaving;
        // Finish writing first: the folder may be read or cleared next.
        writer.Finish();
        if (_instance == this)
            Log.Info("NM releasing");
        if (ReferenceEquals(BuildStore.Current, this))
            BuildStore.Current = null;
    }

    bool IBuildStore.IsLoading => !dataLoaded;

    void IBuildStore.Save() => SaveData(false, false);

    /// <summary>Tells the player by text id, as soon as there is a screen to tell it on.</summary>
    static void Tell(string textId) => untold.Enqueue(textId);
}
