using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Manages everything on the screen: menus, modal windows and messages. The only instance lives in the scene "UIRoot" as long
/// as the game runs.
/// </summary>
[Order(-1200)]
public partial class UIManager : BaseComponent
{
    static UIManager? instance;

    /// <summary>The canvas that contains all menus and modal windows.</summary>
    public GameObject canvasParent { get; private set; } = null!;
    public LanguageManager? languageManager { get; private set; }

    /// <summary>The driving screen; null until there is one.</summary>
    internal ControlUIManager? controlUIManager =>
        Screen.Of(Menus[(int)MenusEnum.InGameUI]) as ControlUIManager;

    public bool isMenu { get; private set; }

    /// <summary>True if the game was updated since its last start. The main menu then points at what is new.</summary>
    public bool showcaseNewFeatures;

    /// <summary>True in automatic test runs, in which no player is there to answer questions or read the tutorial.</summary>
    public static bool isUnattended;

    // Each of the following objects controls one part of the interface, such as pausing or the camera. They are created when
    // they are first used.
    public Opening Opening => field ??= new(this);
    public Pause Pause => field ??= new(this);
    public Waypoint Waypoint { get; } = new();
    public Travel Travel => field ??= new(this);
    public LevelOpener LevelOpener => field ??= new(this);
    public Viewpoint Viewpoint => field ??= new(this);
    public Checkout Checkout => field ??= new(this);
    public Income Income => field ??= new(this);
    public YardWalk YardWalk => field ??= new(this);
    public VehicleCare VehicleCare => field ??= new(this);
    public Dealership Dealership => field ??= new(this);
    public Workshop Workshop => field ??= new(this);
    public Lesson Lesson => field ??= new(this);
    public DailyVisit DailyVisit => field ??= new(this);
    public ShowVisit ShowVisit => field ??= new(this);
    public ShowEntrance ShowEntrance => field ??= new(this);
    public RunOutcome RunOutcome => field ??= new(this);
    public Lobby Lobby => field ??= new(this);
    public AdConsent AdConsent => field ??= new(this);
    public AccountNews AccountNews => field ??= new(this);
    internal StorePrompts StorePrompts => field ??= new(this);
    SaveNotices SaveNotices => field ??= new(this);
    MenuPreparations MenuPreparations => field ??= new(this);
    public MissionStart MissionStart => field ??= new(this);
    public Story Story => field ??= new(this);
    public Support Support => field ??= new(this);

    public static UIManager? Instance => GetInstance();

    /// <summary>The only instance, searched for in the scene if it isn't known yet; null if there is none.</summary>
    public static UIManager? GetInstance() =>
        instance != null ? instance : instance = GameObject.FindFirst<UIManager>(true);

    /// <summary>Creates the contents of the scene "UIRoot": this manager and its canvas.</summary>
    internal static IEnumerator Build()
    {
        // The objects stay inactive until all components are added, because the manager looks for them when it starts.
        GameObject ui = new("UI", null, false);
        GameObject canvas = new("Canvas", ui);
        canvas.Add<Canvas>();
        canvas.Add<WidthOrHeightByAspect>();
        UIManager made = ui.Add<UIManager>();
        made.canvasParent = canvas;
        made.languageManager = ui.Add<LanguageManager>();
        made.UISM = ui.Add<UISoundManager>();
        ui.Add<MissionSelectionManager>();
        made.showcaseNewFeatures = SettingsDataManager.Instance is { isUpdated: true };
        ui.Active = true;
        ScaleInterface();
        yield break;
    }

    /// <summary>Scales the interface to the size that the player has set.</summary>
    static void ScaleInterface()
    {
        foreach (WidthOrHeightByAspect scaler in GameObject.FindAll<WidthOrHeightByAspect>(true))
        {
            scaler.scaleFactor = 1 / SettingsDataManager.uiScale.Value;
            scaler.Scale();
        }
    }

    /// <summary>Shows the picture of the level that is going to load on the loading screen.</summary>
    /// <param name="scene">The level's build index.</param>
    public void ShowDestination(int scene) =>
        ScreenOf<LoadingScreenManager>(MenusEnum.LoadingPanel)
            .ShowDestination(LevelList.Of(scene).Folder);

    static void ShowOpacity() => Instance.Living()?.controlUIManager?.ShowOpacity();

    protected override void OnCreated()
    {
        instance = this;
        (NativeManager.Notice, NativeManager.Question, NativeManager.Choice) = (
            SaveNotices.TellAboutSave,
            SaveNotices.AskAboutSave,
            SaveNotices.ChooseSave
        );
        SettingsDataManager.uiScale.Changed += ScaleInterface;
        SettingsDataManager.controlsOpacity.Changed += ShowOpacity;
        Engine.Interface.Used -= Hear;
        Engine.Interface.Used += Hear;
        RunOutcome.HearOfMissions(true);
        Lobby.HearOfRooms(true);
        GameStateManager.OnMeaningfulSceneLoaded += ChatManager.FollowRoom;
        GameStateManager.SceneChosen += ShowDestination;
        Notices.Current = new PlayerNotices(this);
        AccountNews.Hear(true);
        languageManager!.SetLanguage(LanguageManager.FirstLanguage());
        NameScreenKeys();
        Opening.Awaken();
    }

    protected override void OnDestroyed()
    {
        Scenes.SceneLoaded -= Opening.OnSceneLoaded;
        RunOutcome.HearOfMissions(false);
        Lobby.HearOfRooms(false);
        GameStateManager.OnMeaningfulSceneLoaded -= ChatManager.FollowRoom;
        GameStateManager.SceneChosen -= ShowDestination;
        SettingsDataManager.uiScale.Changed -= ScaleInterface;
        SettingsDataManager.controlsOpacity.Changed -= ShowOpacity;
        Notices.Current = null;
        AccountNews.Hear(false);
        base.OnDestroyed();
        instance = null;
    }

    /// <summary>Changes the language of all texts by recreating all screens.</summary>
    public void SwitchLanguage(int index)
    {
        if (languageManager == null || languageManager!.languageIndex == index)
            return;
        languageManager.SetLanguage(index);
        NameScreenKeys();
        RemakeScreens();
    }

    /// <summary>Gives the gamepad's keyboard the letters of the player's language, and words for its buttons.</summary>
    void NameScreenKeys()
    {
        ScreenKeys.Words = Labels.T("ScreenKeys").Split(", ");
        ScreenKeys.BeginWith($"{(LanguageManager.languages)languageManager!.languageIndex}");
    }

    protected override void OnFrame()
    {
        if (
            Input.MouseWheel != 0
            && !Engine.Interface.ScrollsAt(Input.MousePosition)
            && !(currentMenu == (int)MenusEnum.InGameUI && MouseExtras.TakesWheel)
        )
            Viewpoint.ZoomCamera(Input.MouseWheel * Viewpoint.WheelZoom);
        Viewpoint.TurnCamera();
        Pause.WatchKeys();
        SaveNotices.WatchUpload();
    }

    /// <summary>Shows the frame rate at the top of the screen.</summary>
    public void ShowFrameRate()
    {
        Text rate = canvasParent.AddText("", TextStyle.Strong, Tone.Accent);
        rate.Area.Pin(0.5f, 0, down: 4);
        rate.Object.Add<BasicFps>();
    }

    /// <summary>Runs an action after some seconds of real time.</summary>
    internal void StartDelayedAction(float delay, Action? action) =>
        StartRoutine(WaitAndExecute(delay, action));

    static IEnumerator WaitAndExecute(float delay, Action? action)
    {
        yield return Wait.RealSeconds(delay);
        action?.Invoke();
    }

    internal MenuGarageCarSpawner? Yard => Opening.MenuContext.Living()?.Yard;
}
