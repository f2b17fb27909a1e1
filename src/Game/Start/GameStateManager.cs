namespace Vostrane.Game;

/// <summary>What holds for the whole game: the loaded level, shared curves and counters.</summary>
[Order(-2000)]
public partial class GameStateManager : Component
{
    static GameStateManager? instance;

    /// <summary>Grows by one in each physics step.</summary>
    public static int currentFixedFrame;

    /// <summary>Shared spring and damper characteristics over 0 to 1.</summary>
    public Curve linearCurve = Curve.Linear(0, 0, 1, 1);
    public Curve progressiveCurve = Curve.Through(
        (0, 0),
        (0.25f, 0.13f),
        (0.5f, 0.34f),
        (0.75f, 0.63f),
        (1, 1)
    );

    /// <summary>How ropes hang, in metres: half of that for each share by which they are too long.</summary>
    public Curve winchSlackCurve = Curve.Through(
        (0, 0),
        (0.25f, 9),
        (0.5f, 12),
        (0.75f, 9),
        (1, 0)
    );

    /// <summary>Joins the two wheels of a pair: two units long along y, one wide.</summary>
    public static GameObject SpacerPrefab => ModelTemplates.LoadOrStandIn("Rims/Spacer");

    /// <summary>How hard the game is on wheels and suspensions.</summary>
    public float globalWheelSuspensionDamageMult = 10;

    public static GameStateManager Instance => instance!;

    protected override void OnCreated()
    {
        if (instance != null && instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        instance = this;
        Object.SurviveSceneLoads();
    }

    protected override void OnPhysicsStep() => currentFixedFrame++;

    public int loadedLevel => loadedLevelS;

    public string loadedLevelName => loadedLevelNameS;

    /// <summary>Build index of the main scene: 1 is the menu, -1 none.</summary>
    public static int loadedLevelS => GetMainSceneBuildIndex();

    public static string loadedLevelNameS => GetMainSceneName();

    static int GetMainSceneBuildIndex() => GetMainScene()?.BuildIndex ?? -1;

    static string GetMainSceneName() => GetMainScene()?.Name ?? "";

    public static bool isMenu
    {
        get
        {
            // Asked in every step: counting leaves no garbage.
            for (int i = 0; i < Scenes.Loaded.Count; i++)
                if (Scenes.Loaded[i].BuildIndex == LevelList.Menu)
                    return true;
            return false;
        }
    }

    Scene? mainScene;

    /// <summary>The first loaded scene that is neither the interface nor a lighting scene.</summary>
    public static Scene? GetMainScene()
    {
        // Looked for by its name, but asked for many times a frame.
        if (instance != null && instance!.mainScene is { IsLoaded: true } known)
            return known;
        for (int i = 0; i < Scenes.Loaded.Count; i++)
            if (Scenes.Loaded[i] is var scene && !IsDiscardableScene(scene))
                return instance == null ? scene : instance!.mainScene = scene;
        return null;
    }

    public static bool IsDiscardableScene(Scene scene) =>
        !scene.IsLoaded
        || scene.BuildIndex == -1
        || scene.Name.Length == 0
        || scene.Name.Equals(UiLoader.SceneName, StringComparison.OrdinalIgnoreCase)
        || UIManager.ContainsDayNight(scene.Name);
}
