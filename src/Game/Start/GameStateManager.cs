namespace Vostrane.Game;

/// <summary>Loads scenes, and knows which one is current.</summary>
[Order(-2000)]
public partial class GameStateManager : Component
{
    static GameStateManager? instance;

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

    protected override void OnDestroyed()
    {
        if (instance == this)
            Session.Begin();
    }

    /// <summary>
    /// Index of the loaded level or menu in the game's list of scenes: 1 is the menu, -1 means that none is loaded.
    /// </summary>
    public static int loadedLevelS => GetMainSceneBuildIndex();

    public static string loadedLevelNameS => GetMainSceneName();

    static int GetMainSceneBuildIndex() => GetMainScene()?.BuildIndex ?? -1;

    static string GetMainSceneName() => GetMainScene()?.Name ?? "";

    public static bool isMenu
    {
        get
        {
            // Use a plain loop instead of LINQ, which would allocate memory each time. This property is read many times a
            // second.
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
        // Cache the scene, because it is looked up by name and asked for many times in each frame.
        if (instance != null && instance!.mainScene is { IsLoaded: true } known)
            return known;
        for (int i = 0; i < Scenes.Loaded.Count; i++)
            if (Scenes.Loaded[i] is var scene && !IsDiscardableScene(scene))
                return instance == null ? scene : instance!.mainScene = scene;
        return null;
    }

    /// <summary>Name of the interface's scene, which stays loaded.</summary>
    public const string InterfaceScene = "UIRoot";

    /// <summary>Whether a scene's name is that of a lighting scene.</summary>
    public static bool ContainsDayNight(string? text) =>
        text != null
        && (
            text.Contains("day", StringComparison.OrdinalIgnoreCase)
            || text.Contains("night", StringComparison.OrdinalIgnoreCase)
        );

    public static bool IsDiscardableScene(Scene scene) =>
        !scene.IsLoaded
        || scene.BuildIndex == -1
        || scene.Name.Length == 0
        || scene.Name.Equals(InterfaceScene, StringComparison.OrdinalIgnoreCase)
        || ContainsDayNight(scene.Name);
}
