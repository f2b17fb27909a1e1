using System.Collections;

namespace Vostrane.Game;

/// <summary>Binds the interface anew to each scene that loads, and opens that scene's first menu.</summary>
public partial class UIManager
{
    public StartGame? startGame;
    public bool firstMenuShown;

    /// <summary>The service has stood in a scene once; screens may be used.</summary>
    public bool lateStartFinished;
    public bool loadToMp;

    protected override void OnEnabled() => Scenes.SceneLoaded += OnSceneLoaded;

    protected override void OnDisabled() => Scenes.SceneLoaded -= OnSceneLoaded;

    protected override void OnFirstFrame()
    {
        if (GameStateManager.GetMainScene() is not null)
            Bind();
    }

    public void OnSceneLoaded(Scene scene)
    {
        if (GameStateManager.IsDiscardableScene(scene))
            return;
        UnloadSpawnedMenus();
        camXrotation = camYrotation = 0;
        firstMenuShown = false;
        loadToMp = false;
        Bind();
    }

    void Bind()
    {
        startGame = FindStartGame();
        isMenu = GameStateManager.isMenu;
        FirstMenu = isMenu ? MenusEnum.MainMenu : MenusEnum.InGameUI;
        if (isMenu)
            camXrotation = 290;
        currentMenu = -1;
        StartRoutine(LateStartCoroutine());
    }

    IEnumerator LateStartCoroutine()
    {
        Scene? bound = GameStateManager.GetMainScene();
        while (!NativeManager.dataLoaded)
            yield return Wait.Seconds(0.1f);
        yield return Wait.Seconds(0.01f);
        LateStart();
        yield return Wait.Seconds(0.1f);
        yield return WaitForVehicle();
        // The player may have left, or the level was no good.
        if (bound != GameStateManager.GetMainScene())
            yield break;
        if (!isMenu && startGame is { vehicleFailed: true })
        {
            QueueSmallInfoModalWithGetText("VehicleFailed");
            GoToMainMenu();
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

    /// <summary>The player's vehicle has been put together and stands where it starts.</summary>
    bool IsPlaced =>
        startGame!.selectedCar != null
        && startGame.selectedCar!.Get<VehicleInfo>() is { spawning: false };

    /// <summary>The loading screen stays until there is something to see.</summary>
    IEnumerator WaitForVehicle()
    {
        while (!isMenu && startGame != null && !IsPlaced && !startGame!.vehicleFailed)
            yield return null;
    }

    void LateStart()
    {
        CloseAllMenus();
        if (!firstMenuShown)
            ShowMenuEnum(MenusEnum.LoadingPanel);
        lateStartFinished = true;
        lastMenu = (int)MenusEnum.MainMenu;
        Mixer.TransitionTo("exterior", isMenu ? 2.5f : 0.5f);
    }
}
