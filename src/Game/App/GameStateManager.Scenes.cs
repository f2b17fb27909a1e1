using System.Collections;

namespace Vostrane.Game;

/// <summary>The way from scene to scene: every level and the menu are loaded here.</summary>
public partial class GameStateManager
{
    public delegate void ReleaseReferences();

    /// <summary>Before a scene goes: whoever holds references into it lets go, and of this event too.</summary>
    public static event ReleaseReferences? Releaser;

    /// <summary>After a level or the menu has loaded; the interface and lighting scenes don't count.</summary>
    public static event Action? OnMeaningfulSceneLoaded;

    /// <summary>Game time of the last load.</summary>
    public static double lastSceneLoadTime;

    /// <summary>Game time at which the loading screen last moved on to another piece of advice.</summary>
    public double currentHintStartTime;

    /// <summary>The vehicles' shared materials were cleaned once in this run.</summary>
    public static bool cleanedMats;
    public static bool fromMapEditor;

    /// <summary>The next level loads by night.</summary>
    public bool night;

    // Choices of the player for driving without a mission.
    public bool mechanicalDamageInFreeRoam = true;
    public bool realisticMechanicalDamageInFreeRoam;
    public bool repairWhenReset = true;
    public bool otherWinchAllowed = true;
    public int queuedReward;

    /// <summary>A load is on its way; another one has to wait.</summary>
    public bool IsLoading { get; private set; }

    public static float timeSinceLastSceneLoad => (float)(Clock.Time - lastSceneLoadTime);

    void ReadPreferences()
    {
        mechanicalDamageInFreeRoam = Preferences.GetBool("mechanicalDamageInFreeRoam", true);
        realisticMechanicalDamageInFreeRoam = Preferences.GetBool(
            "realisticMechanicalDamageInFreeRoam"
        );
        repairWhenReset = Preferences.GetBool("repairWhenReset", true);
        otherWinchAllowed = Preferences.GetBool("otherWinchAllowed", true);
    }

    protected override void OnEnabled()
    {
        ReadPreferences();
        Scenes.SceneLoaded += OnSceneLoaded;
    }

    protected override void OnDisabled() => Scenes.SceneLoaded -= OnSceneLoaded;

    public void CallRelease()
    {
        Log.Info("GSM Rel");
        Releaser?.Invoke();
    }

    /// <summary>Leaves the present scene for another one. The interface stays.</summary>
    public void LoadSceneConservatively(int buildIndex, bool mp = false)
    {
        if (IsLoading)
            return;
        if (!Scenes.Exists(buildIndex))
        {
            // Checked before anything goes, so that the player is never left with an empty screen.
            Log.Error($"There is no scene {buildIndex}");
            return;
        }
        Log.Info($"Loading scene {buildIndex}");
        CallRelease();
        GameObject.Destroy(GameObject.FindByTag("CarCol"));
        StartRoutine(WaitToLoad(buildIndex));
    }

    /// <summary>Gives back what loading used up. It takes a tenth of a second: only for moments in which nothing moves.</summary>
    public static void FreeMemory()
    {
        GC.Collect(2, GCCollectionMode.Aggressive, true, true);
        GC.WaitForPendingFinalizers();
    }

    IEnumerator WaitToLoad(int buildIndex)
    {
        IsLoading = true;
        bool failed;
        try
        {
            for (float waited = 0; NativeManager.uploading && waited < 15; waited += 0.5f)
                yield return Wait.RealSeconds(0.5f);
            foreach (Scene scene in Scenes.Loaded.ToArray())
                if (scene.Name != "UIRoot")
                    yield return Scenes.Unload(scene);
            TexturePool.ClearCache();
            RenderTexturePool.Clear();
            Resources.FreeUnused();
            yield return null;
            // The card lets go of the old level's pictures only when nobody knows them any more.
            FreeMemory();
            yield return null;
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
        if (failed && UIManager.GetInstance() is { } ui)
        {
            ui.QueueSmallInfoModalWithGetText("LevelDamaged");
            ui.GoToMainMenu();
        }
    }

    static void OnSceneLoaded(Scene scene)
    {
        Log.Info($"Loaded scene {scene.Name}");
        lastSceneLoadTime = Clock.Time;
        if (!IsDiscardableScene(scene))
            OnMeaningfulSceneLoaded?.Invoke();
    }

    /// <summary>Maps a value from one range to another and keeps it there.</summary>
    public static float MapAndLerp(
        float input,
        float inputMin,
        float inputMax,
        float outputMin,
        float outputMax
    ) => Maths.Lerp(outputMin, outputMax, Maths.InverseLerp(inputMin, inputMax, input));

    public static bool HasVehicleInfo(Collider? collider) =>
        collider != null && collider!.GetInParents<VehicleInfo>(true) != null;
}
