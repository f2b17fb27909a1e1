using System.Collections;

namespace Vostrane.Game;

/// <summary>The way from scene to scene: every level and the menu are loaded here.</summary>
public partial class GameStateManager
{
    public delegate void ReleaseReferences();

    /// <summary>Raised before a scene goes: all that hold references into it let go, and of this event too.</summary>
    public static event ReleaseReferences? Releaser;

    /// <summary>Raised before a scene goes, so that unsaved progress is written.</summary>
    public static event Action? Saving;

    /// <summary>Raised after a level or the menu has loaded; the interface and lighting scenes don't count.</summary>
    public static event Action? OnMeaningfulSceneLoaded;

    /// <summary>Game time of the last load.</summary>
    public static double lastSceneLoadTime;

    /// <summary>Game time at which the loading screen last moved on to another piece of advice.</summary>
    public double currentHintStartTime;

    /// <summary>Test drive: the level editor tries out its level.</summary>
    public static bool fromMapEditor;

    /// <summary>A scene is being loaded; another load has to wait.</summary>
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

    /// <summary>Leaves the present scene for another one. The interface stays, and so does the player's room if the load is for it.</summary>
    public void LoadSceneConservatively(int buildIndex, bool mp = false)
    {
        if (IsLoading)
            return;
        if (!Scenes.Exists(buildIndex))
        {
            // The scene is checked before anything goes, so that the player is never left with an empty screen.
            Log.Error($"There is no scene {buildIndex}");
            return;
        }
        Log.Info($"Loading scene {buildIndex}");
        CallRelease();
        GameObject.Destroy(GameObject.FindByTag("CarCol"));
        if (!mp && MultiplayerManager.InRoom)
            MultiplayerManager.instance.Leave();
        StartRoutine(WaitToLoad(buildIndex));
    }

    /// <summary>Seconds that progress may be on its way to the player's account before the load goes on without it.</summary>
    const float LongestUpload = 15;

    IEnumerator WaitToLoad(int buildIndex)
    {
        IsLoading = true;
        bool failed;
        try
        {
            for (
                float waited = 0;
                BackendLogin.Instance.AccountFiles.uploading && waited < LongestUpload;

            )
            {
                yield return null;
                waited += Clock.RealDelta;
                Log.Detail($"Waited {waited} seconds before loading");
            }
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
            // The graphics card frees the old level's textures only when nothing refers to them any more.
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
