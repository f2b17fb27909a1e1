using System.Collections;

namespace Vostrane.Game;

/// <summary>Binds the interface anew to each scene that loads, and opens that scene's first menu.</summary>
public partial class UIManager
{
    public StartGame? startGame;

    /// <summary>What the present scene hands over; one of the two is there.</summary>
    public LevelContext? LevelContext;
    public MenuContext? MenuContext;

    /// <summary>The menu that a scene opens first.</summary>
    public MenusEnum FirstMenu = MenusEnum.InGameUI;
    public bool firstMenuShown;

    /// <summary>The service has stood in a scene once; screens may be used.</summary>
    public bool lateStartFinished;

    protected override void OnEnabled() => Scenes.SceneLoaded += OnSceneLoaded;

    protected override void OnDisabled() => Scenes.SceneLoaded -= OnSceneLoaded;

    protected override void OnFirstFrame()
    {
        if (GameStateManager.GetMainScene() is null)
            return;
        LoadContext();
        Awaken();
    }

    public void OnSceneLoaded(Scene scene)
    {
        if (GameStateManager.IsDiscardableScene(scene))
            return;
        LoadContext();
        UnloadSpawnedMenus();
        camXrotation = camYrotation = 0;
        firstMenuShown = false;
        Awaken();
        loadToMp = false;
    }

    /// <summary>Lighting scenes are known by such names.</summary>
    public static bool ContainsDayNight(string? text) =>
        text != null
        && (
            text.Contains("day", StringComparison.OrdinalIgnoreCase)
            || text.Contains("night", StringComparison.OrdinalIgnoreCase)
        );

    void LoadContext()
    {
        LevelContext = GameObject.FindFirst<LevelContext>();
        MenuContext = GameObject.FindFirst<MenuContext>();
    }

    /// <summary>Finds its way about in a new scene.</summary>
    void Awaken()
    {
        Log.Detail($"UI Awake {Object.Name}");
        // The level editor brings an interface of its own.
        canvasParent.Active = GameStateManager.loadedLevelNameS != "LE_LevelEditor";
        if (!canvasParent.Active)
            return;
        startGame = FindStartGame();
        isMenu = GameStateManager.isMenu;
        FirstMenu = ChooseFirstMenu();
        Starter();
    }

    /// <summary>Begins anew with what each scene begins with.</summary>
    void Starter()
    {
        currentMenu = -1;
        if (isMenu)
            camXrotation = 290;
        else
            Analytics.DesignEvent($"LoadedLevel:{GameStateManager.loadedLevelS - 1}");
        StartRoutine(LateStartCoroutine(GameStateManager.GetMainScene()));
    }

    MenusEnum ChooseFirstMenu()
    {
        GameStateManager game = GameStateManager.Instance;
        if (game.ftueActive)
            return game.ftueStage switch
            {
                1 => MenusEnum.FtueMenu,
                2 => MenusEnum.InGameUI,
                _ => MenusEnum.VehicleShopCategories,
            };
        return !isMenu ? MenusEnum.InGameUI
            : game.postDailyRace ? MenusEnum.DailyRace
            : MenusEnum.MainMenu;
    }

    IEnumerator LateStartCoroutine(Scene? bound)
    {
        while (!NativeManager.dataLoaded)
            yield return Wait.Seconds(0.1f);
        yield return Wait.Seconds(0.01f);
        LateStart();
        yield return LaterStartCoroutine(bound);
    }

    IEnumerator LaterStartCoroutine(Scene? bound)
    {
        yield return Wait.Seconds(0.1f);
        Init();
        yield return WaitASecForMenu(bound);
    }

    void LateStart()
    {
        Log.Detail($"UI LateStart");
        CloseAllMenus();
        if (!firstMenuShown)
            ShowMenuEnum(MenusEnum.LoadingPanel);
        lateStartFinished = true;
        lastMenu = (int)MenusEnum.MainMenu;
        Mixer.TransitionTo(StartGame.ExteriorSnapshot, isMenu ? 2.5f : 0.5f);
        if (!isMenu && startGame != null && !GameStateManager.Instance.dailyRaceMode)
            Analytics.DesignEvent($"VehicleSelected:{startGame!.index}");
    }

    /// <summary>The player's data are there, and the scene has begun.</summary>
    void Init()
    {
        Log.Detail($"UI Init");
        GameStateManager.Instance.CheckQueuedReward();
    }

    /// <summary>Opens the first menu when there is something to see behind it, and tells what has waited for it.</summary>
    IEnumerator WaitASecForMenu(Scene? bound)
    {
        Log.Detail($"UI Init finished, waiting to show first menu");
        yield return WaitForVehicle();
        // The player may have left, or the level was no good.
        if (bound != GameStateManager.GetMainScene())
            yield break;
        if (!isMenu && startGame is { vehicleFailed: true })
        {
            LeaveWithoutVehicle();
            yield break;
        }
        if (!isMenu && !firstMenuShown)
        {
            ShowMenuEnum(FirstMenu);
            firstMenuShown = true;
        }
        // In the yard the menu opens when the vehicles stand.
        while (!firstMenuShown)
            yield return null;
        if (bound != GameStateManager.GetMainScene())
            yield break;
        yield return null;
        GameStateManager.FreeMemory();
        if (LevelInfo.Current is { File.Problems.Count: > 0 })
            QueueSmallInfoModalWithGetText("LevelDamaged");
        if (queuedModal)
            ShowSmallInfoModalWithGetText(queuedModalGetText);
        queuedModal = false;
    }

    /// <summary>A level without the player's vehicle can't be driven: back to the yard, and say why.</summary>
    public void LeaveWithoutVehicle()
    {
        QueueSmallInfoModalWithGetText("VehicleDamaged");
        GoToMainMenu();
    }

    /// <summary>The player's vehicle has been put together and stands where it starts.</summary>
    bool IsPlaced =>
        startGame!.selectedCar != null
        && startGame.selectedCar!.Get<VehicleInfo>() is { spawning: false };

    /// <summary>The loading screen stays until there is something to see. A vehicle that is never finished counts as failed.</summary>
    IEnumerator WaitForVehicle()
    {
        const double patience = 30;
        double last = Clock.Time + patience;
        while (!isMenu && startGame != null && !IsPlaced && !startGame!.vehicleFailed)
        {
            startGame.vehicleFailed = Clock.Time > last;
            yield return null;
        }
    }

    /// <summary>Shows at the upper edge how many pictures a second there are.</summary>
    public void ShowFrameRate()
    {
        Text rate = canvasParent.AddText("", TextStyle.Strong, Tone.Accent);
        rate.Area.Pin(0.5f, 0, down: 4);
        rate.Object.Add<BasicFps>();
    }

    /// <summary>Does something after some seconds of real time.</summary>
    public void StartDelayedAction(float delay, Action? action) =>
        StartRoutine(WaitAndExecute(delay, action));

    static IEnumerator WaitAndExecute(float delay, Action? action)
    {
        yield return Wait.RealSeconds(delay);
        action?.Invoke();
    }
}
