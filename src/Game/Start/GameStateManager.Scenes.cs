using System.Collections;

namespace Vostrane.Game;

/// <summary>Changes between scenes: every level and the menu are loaded here.</summary>
public partial class GameStateManager
{
    public delegate void ReleaseReferences();

    /// <summary>Raised before a scene is unloaded: listeners drop their references to its objects, and unsubscribe.</summary>
    public static event ReleaseReferences? Releaser;

    /// <summary>Raised before a scene is unloaded, so that unsaved progress is written.</summary>
    public static event Action? Saving;

    /// <summary>Raised when a level or the menu is going to load, with its build index.</summary>
    public static event Action<int>? SceneChosen;

    /// <summary>Raised after a level or the menu has loaded; the interface and lighting scenes don't count.</summary>
    public static event Action? OnMeaningfulSceneLoaded;

    /// <summary>Game time in seconds at which a scene was last loaded.</summary>
    public static double lastSceneLoadTime;

    /// <summary>Game time in seconds at which the loading screen last changed its tip.</summary>
    public double currentHintStartTime;

    /// <summary>True during a test drive that was started from the level editor.</summary>
    public static bool fromMapEditor { get; private set; }

    /// <summary>Marks the next drive as a test drive from the level editor, to which the player returns.</summary>
    public static void BeginTestDrive() => fromMapEditor = true;

    /// <summary>True while a scene is being loaded; other requests are ignored.</summary>
    public bool IsLoading { get; private set; }

    public static float timeSinceLastSceneLoad => (float)(Clock.Time - lastSceneLoadTime);

    protected override void OnEnabled()
    {
        Scenes.SceneLoaded += OnSceneLoaded;
        Scenes.SceneUnloaded += OnSceneUnloaded;
    }

    protected override void OnDisabled()
    {
        Scenes.SceneLoaded -= OnSceneLoaded;
        Scenes.SceneUnloaded -= OnSceneUnloaded;
    }

    public void CallRelease()
    {
        Log.Detail($"GSM Rel");
        Saving?.Invoke();
        Releaser?.Invoke();
    }

    /// <summary>
    /// Replaces the current scene with another one. The interface stays loaded. The player leaves his multiplayer room unless
    /// <c>mp</c> is true.
    /// </summary>
    public void LoadSceneConservatively(int buildIndex, bool mp = false)
    {
        if (IsLoading)
            return;
        if (!Scenes.Exists(buildIndex))
        {
            // The requested scene doesn't exist. Keep the present one, so that the player isn't left with an empty screen.
            Log.Error($"There is no scene {buildIndex}");
            return;
        }
        Log.Info($"Loading scene {buildIndex}");
        SceneChosen?.Invoke(buildIndex);
        StartRoutine(WaitToLoad(buildIndex, mp));
    }

    /// <summary>Longest time in seconds that loading waits for the player's progress to be uploaded to his account.</summary>
    const float LongestUpload = 15;

    IEnumerator WaitToLoad(int buildIndex, bool mp)
    {
        IsLoading = true;
        bool failed;
        try
        {
            // The loading screen is drawn before progress is saved and the old level is freed, which can take seconds on a slow
            // machine. Otherwise the player would press again.
            for (int frame = 0; frame < 2; frame++)
                yield return null;
            CallRelease();
            GameObject.Destroy(GameObject.FindByTag("CarCol"));
            if (!mp && MultiplayerManager.InRoom)
                MultiplayerManager.instance.Leave();
            for (
                float waited = 0;
                BackendLogin.Instance.AccountFiles.uploading && waited < LongestUpload;

            )
            {
                yield return null;
                waited += Clock.RealDelta;
                Log.Detail($"Waited {waited} seconds before loading");
            }
            yield return null;
            Scene[] going = [.. Scenes.Loaded.Where(static s => s.Name != InterfaceScene)];
            foreach (Scene scene in going)
                Log.Detail($"Adding {scene.Name} to unloading list");
            foreach (Scene scene in going)
            {
                Log.Detail($"Unloading {scene.Name}");
                yield return Scenes.Unload(scene);
            }
            RenderTexturePool.Clear();
            Resources.FreeUnused();
            yield return null;
            // Free the old level's textures on the graphics card now that nothing refers to them any more.
            Memory.Free();
            yield return null;
            Log.Detail($"Loading {buildIndex}");
            Loading loading = Scenes.Load(buildIndex);
            yield return loading;
            if (loading.Scene is { } loaded)
                Scenes.Active = loaded;
            failed = loading.Error is not null && buildIndex != LevelList.Menu;
        }
        finally
        {
            IsLoading = false;
        }
        if (failed)
            Notices.Current?.LeaveLevel("LevelDamaged");
    }

    static void OnSceneLoaded(Scene scene)
    {
        Log.Info($"Loaded scene {scene.Name}");
        lastSceneLoadTime = Clock.Time;
        if (loadedLevelS != LevelList.EditorTrial)
            fromMapEditor = false;
        if (!IsDiscardableScene(scene))
            OnMeaningfulSceneLoaded?.Invoke();
    }

    static void OnSceneUnloaded(Scene scene)
    {
        Log.Detail($"Unloaded scene {scene.Name}");
        TexturePool.ClearCache();
    }
}
