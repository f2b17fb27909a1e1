using System.Collections;

namespace Vostrane.Game;

/// <summary>Runs at the start of each scene: prepares the user interface for it, and opens the scene's first menu.</summary>
public sealed class Opening(UIManager ui)
{
    /// <summary>Whether no scene has been loaded yet.</summary>
    bool firstLoad = true;

    /// <summary>
    /// References to the main objects of the loaded level, such as its camera. Null in the menu, where <see
    /// cref="MenuContext"/> is set instead.
    /// </summary>
    public LevelContext? LevelContext { get; private set; }
    internal MenuContext? MenuContext { get; private set; }

    /// <summary>The pivot in the yard around which the menu's camera turns; null in a level.</summary>
    internal GameObject? GameCameraParent => MenuContext.Living()?.GameCameraParent;

    /// <summary>The menu that a scene opens first.</summary>
    public UIManager.MenusEnum FirstMenu = UIManager.MenusEnum.InGameUI;
    public bool firstMenuShown;

    /// <summary>Whether the player returns from the day's event, whose menu then has to be prepared.</summary>
    bool queueSetupDailyPostRace;

    /// <summary>
    /// Whether the interface has finished starting, in the first scene after the game's start. Only then may screens
    /// be used.
    /// </summary>
    public bool lateStartFinished { get; private set; }

    public void OnSceneLoaded(Scene scene)
    {
        if (scene.Name.Contains(GameStateManager.InterfaceScene))
            return;
        (ui.VehicleCare.WasherObject, ui.VehicleCare.washerPsys) = (null, null);
        LoadContext();
        if (GameStateManager.ContainsDayNight(scene.Name))
        {
            Log.Detail($"Lighting scene added, ignoring");
            return;
        }
        if (GameStateManager.IsDiscardableScene(scene))
            return;
        RenderTexturePool.Clear();
        ui.UnloadSpawnedMenus();
        ui.Viewpoint.ResetCameraRotation();
        firstMenuShown = false;
        Awaken();
        Starter();
        ui.Get<MissionSelectionManager>()?.Awaken();
        ui.Lobby.loadToMp = false;
    }

    void LoadContext()
    {
        LevelContext = GameObject.FindFirst<LevelContext>();
        MenuContext = GameObject.FindFirst<MenuContext>();
        ShowSeason();
    }

    /// <summary>Shows decorations for holidays once the player is logged in, as only the server knows the dates.</summary>
    public void ShowSeason()
    {
        if (MenuContext == null)
            return;
        BackendLogin account = BackendLogin.Instance;
        foreach (GameObject decoration in MenuContext!.WinterHolidayAdditionals)
            decoration.Active = account is { LoggedIn: true, Season.isWinterHoliday: true };
        foreach (GameObject decoration in MenuContext.JulyHolidayAdditionals)
            decoration.Active = account is { LoggedIn: true, Season.isJulyHoliday: true };
    }

    /// <summary>Prepares the interface right after a scene was loaded, and decides which menu opens first.</summary>
    public void Awaken()
    {
        if (firstLoad)
        {
            LoadContext();
            Scenes.SceneLoaded += OnSceneLoaded;
            firstLoad = false;
        }
        Log.Detail($"UI Awake {ui.Object.Name}");
        ui.BeginScene();
        queueSetupDailyPostRace =
            ui.isMenu && Session.Current.postDailyRace && DailyVisit.IsWorthReturning;
        if (ui.isMenu && !queueSetupDailyPostRace)
            Session.Current.LeaveDailyPage();
        FirstMenu =
            GameStateManager.loadedLevelS == LevelList.Editor ? UIManager.MenusEnum.LevelEditor
            : !ui.isMenu ? UIManager.MenusEnum.InGameUI
            : queueSetupDailyPostRace ? UIManager.MenusEnum.DailyRace
            : UIManager.MenusEnum.MainMenu;
        Log.Detail($"UI Awoke");
    }

    /// <summary>
    /// Starts the interface after it was prepared: turns the menu's camera to the yard or, in a level, records for the
    /// statistics which one was loaded.
    /// </summary>
    void Starter()
    {
        Log.Detail($"UI Start");
        if (ui.isMenu)
            ui.Viewpoint.Face(290, 0);
        else
            Analytics.DesignEvent($"LoadedLevel:{LevelList.Current.Number}");
        ui.StartRoutine(LateStartCoroutine(GameStateManager.GetMainScene()));
        Log.Detail($"UI Started");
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
        ui.CloseAllMenus();
        if (!firstMenuShown)
            ui.ShowMenuEnum(UIManager.MenusEnum.LoadingPanel);
        if (Session.Current.ftueActive)
            ui.Lesson.BeginLesson();
        lateStartFinished = true;
        ui.LeadBackTo(UIManager.MenusEnum.MainMenu);
        Log.Detail($"LateStart");
        if (!Session.Current.ftueActive)
        {
            if (!NativeManager.Instance.offline)
                ui.AdConsent.ProcessConsent();
            if (ui.needToAskConsent)
                ui.ShowModalEnum(UIManager.ModalsEnum.Consent);
        }
        Mixer.TransitionTo(MixerStates.Exterior, ui.isMenu ? 2.5f : 0.5f);
        if (!ui.isMenu && VehicleSpawner.Current is { } spawner && !Session.Current.dailyRaceMode)
            Analytics.DesignEvent($"VehicleSelected:{spawner.index}");
    }

    /// <summary>
    /// Called when the player's data are loaded: opens the day's event again if he comes from driving it, pays rewards that
    /// couldn't be paid earlier, and updates the missions that story characters offer.
    /// </summary>
    void Init()
    {
        Log.Detail($"UI Init");
        if (queueSetupDailyPostRace)
            ui.DailyVisit.SetUpDailyRaceMenu();
        queueSetupDailyPostRace = false;
        WaitingReward.Pay();
        SpecialMissionManager.RefreshSpecialMissions();
    }

    /// <summary>
    /// Seconds after a scene's start at which freed memory is returned to the system. By then the graphics driver has
    /// compiled the shaders, for which it needs much memory.
    /// </summary>
    const float SettlingTime = 3;

    /// <summary>
    /// Opens the first menu when the scene behind it is ready. Then shows the messages that were queued until a menu is open.
    /// </summary>
    IEnumerator WaitASecForMenu(Scene? bound)
    {
        Log.Detail($"UI Init finished, waiting to show first menu");
        yield return WaitForVehicle();
        // The player may have left the scene meanwhile, or the level could not be loaded.
        if (bound != GameStateManager.GetMainScene())
            yield break;
        if (!ui.isMenu && VehicleSpawner.Current is { vehicleFailed: true })
        {
            LeaveWithoutVehicle();
            yield break;
        }
        if (!ui.isMenu && ui.Story.Arrive())
            yield return WaitForVehicle();
        yield return ui.MissionStart.BeginPreselected();
        ui.Lesson.ChooseLesson();
        if (Session.Current.ftueActive)
            Log.Detail($"UI Choosing ftue first menu");
        else
            Log.Detail($"UI Choosing non-ftue first menu");
        // After the first drive, the player goes to the shop at once; the yard's vehicles can load behind it.
        bool toShop = Session.Current is { ftueActive: true, ftueStage: 3 };
        if ((!ui.isMenu || toShop) && !firstMenuShown)
        {
            while (!ShaderWarmUp.IsDone(GameStateManager.loadedLevelNameS, !ui.isMenu))
                yield return null;
            ui.ShowMenuEnum(FirstMenu);
            firstMenuShown = true;
            if (GameStateManager.fromMapEditor)
                ui.ShowInfo(Labels.T("EditorTrial"));
        }
        // Waits until the yard has shown its first menu, which opens once the vehicles are there.
        while (!firstMenuShown)
            yield return null;
        if (bound != GameStateManager.GetMainScene())
            yield break;
        if (Session.Current.ftueActive)
            ui.Lesson.WaitForThrottle();
        yield return null;
        Engine.Memory.Free();
        if (LevelInfo.Current is { File.Problems.Count: > 0 })
            ui.QueueSmallInfoModalWithGetText("LevelDamaged");
        ui.TellQueued();
        if (ui.isMenu && Session.Current.postEditor)
        {
            Session.Current.LeaveEditor(false);
            ui.ShowMenuEnum(UIManager.MenusEnum.LevelSelectionMenu);
            ui.ShowModalEnum(UIManager.ModalsEnum.CustomLocalLevelSelection);
        }
        if (ui.isMenu && !Session.Current.ftueActive && NativeManager.Instance.TakeLongAbsence())
            ui.StartRoutine(WelcomeBack(bound));
        ui.StartDelayedAction(SettlingTime, Engine.Memory.Return);
        yield return GreetAccount(bound);
    }

    /// <summary>
    /// Lets the guide greet a player who was away for a long time, as soon as the main menu shows no other message.
    /// </summary>
    IEnumerator WelcomeBack(Scene? bound)
    {
        while (
            ui.Menus[(int)UIManager.MenusEnum.MainMenu] is not { Active: true }
            || ui.Modals.Any(static modal => modal is { Active: true })
        )
        {
            yield return null;
            if (bound != GameStateManager.GetMainScene())
                yield break;
        }
        ui.ShowCharMessageLocalized("WelcomeBackTitle", "WelcomeBackText", TellNews);

        void TellNews() =>
            ui.ShowCharMessageLocalized("WelcomeBackTitle", "WelcomeBackText2", Shine);

        static void Shine()
        {
            if (UISoundManager.Current is { } sounds)
                sounds.PlayStar();
        }
    }

    /// <summary>
    /// Once the player is logged in, fetches gifts and other changes to his account from the server, and sends it his present
    /// statistics.
    /// </summary>
    IEnumerator GreetAccount(Scene? bound)
    {
        Log.Detail($"Waiting for login for other checks");
        BackendLogin backend = BackendLogin.Instance;
        while (!backend.LoggedIn)
        {
            yield return null;
            if (bound != GameStateManager.GetMainScene())
                yield break;
        }
        while (!backend.Shop.hasInventory)
        {
            yield return null;
            if (bound != GameStateManager.GetMainScene())
                yield break;
        }
        Log.Detail($"Done aiting for login for other checks");
        ui.AccountNews.Inbox.StartCloudGetQueuedModifications();
        int owned = GarageManager.Instance.garageData.ownedVehicles?.Count ?? 0;
        backend.PlayerFigures.UpdatePlayerStat("Most Vehicles", owned);
        backend.AccountFiles.SetCloudPlayerData();
        bool quiet =
            ui.Modals[(int)UIManager.ModalsEnum.Consent] is not { Active: true }
            && ui.Modals[(int)UIManager.ModalsEnum.CharacterMessage] is not { Active: true };
        if (quiet && ui.isMenu && !Session.Current.ftueActive)
        {
            ui.AccountNews.ConvertStarters();
            ui.AccountNews.OfferToAccount();
            if (StoreService.Current != null)
                ui.StorePrompts.ProcessStarterModal();
        }
    }

    /// <summary>Returns to the yard with a message, as a level can't be driven without the player's vehicle.</summary>
    void LeaveWithoutVehicle()
    {
        ui.QueueSmallInfoModalWithGetText("VehicleDamaged");
        ui.Travel.GoToMainMenu();
    }

    /// <summary>Whether the player's vehicle has finished loading and was put down in the level.</summary>
    static bool IsPlaced => PlayerVehicle.Current is { spawning: false };

    /// <summary>
    /// The most frames to wait for a vehicle to come to rest before it is shown; on a steep slope it may never do so.
    /// </summary>
    const int LongestRest = 90;

    /// <summary>
    /// Keeps the loading screen until the player's vehicle is ready to drive. After too long a wait, gives up loading the
    /// vehicle.
    /// </summary>
    IEnumerator WaitForVehicle()
    {
        const double patience = 30;
        // In a multiplayer room this waits longer, as the other players' games may still be loading, too.
        double last = MultiplayerManager.InRoom ? Now() + 2 * patience : Now() + patience;
        while (
            !ui.isMenu && !IsPlaced && VehicleSpawner.Current is { vehicleFailed: false } spawner
        )
        {
            if (Now() > last)
                spawner.GiveUp();
            yield return null;
        }
        // The vehicle was put down a little above the ground: wait until it rests on its springs.
        for (int i = 0; i < LongestRest && !ui.isMenu && IsPlaced && !PlayerVehicle.IsReady; i++)
            yield return null;

        static double Now() => RoomConnection.Current is { } room ? room.Time : Clock.Time;
    }
}
