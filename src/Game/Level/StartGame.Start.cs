namespace Vostrane.Game;

/// <summary>What a level's controller does when its scene begins and ends.</summary>
public partial class StartGame
{
    // The mixer's states.
    public const string PausedSnapshot = "paused";
    public const string TransitionSnapshot = "transition";
    public const string InteriorSnapshot = "interior";
    public const string InteriorNoisySnapshot = "interiorNoisy";
    public const string ExteriorSnapshot = "exterior";

    /// <summary>A build that the start options ask for instead of the player's own.</summary>
    public static VehiclePreset? presetForNextLevel;

    /// <summary>Mixer state that is heard while the game runs.</summary>
    public string ActiveSnapshot = ExteriorSnapshot;
    public bool cleanGlass;
    public bool hasNoisyInterior;

    /// <summary>What stops the driving camera: ground and things, not vehicles and their parts.</summary>
    public uint cameraRaycastMask = 1u << Layers.Default | 1u << Layers.Terrain;

    // How hard the ground catches bodies, and how fast a blow may throw them.
    public float terrainColDamper = 0.4f;
    public float terrainColStayDamper = 0.4f;
    public float maxYVeloGain = 7;
    public float maxAngularVeloGain = 0.27f;

    /// <summary>In levels from the editor a mark says where the player begins; the last one counts.</summary>
    void StandAtEditorsMark()
    {
        if (!mySceneName.Contains("LE_"))
            return;
        foreach (GameObject root in Object.Scene.Roots)
        foreach (GameObject o in root.Tree())
            if (o.Name.Contains("PlayerStart"))
                Object.SetPose(o.Position, o.Rotation);
    }

    /// <summary>Name and build index of the controller's own scene.</summary>
    string mySceneName => Object.Scene.Name;

    int myScene => Object.Scene.BuildIndex;

    protected override void OnFirstFrame()
    {
        Clock.TimeScale = 1;
        bool menu = myScene == LevelList.Menu;
        if (!menu && (GameStateManager.Instance.night || IsNightInRoom))
            MakeNight();
        if (!menu)
        {
            VehiclePreset build = ChooseBuild();
            GameEventLogger.LogEvent(
                GameEventLogger.eventType.LoadedMap,
                $"loadedLvl {mySceneName} on vehicle {build.modelId} {VehicleNames.Of(build)}"
            );
            SelectVehicleByPreset(build);
        }
        SetQuality(true, -1, -1, -1);
        SetFps();
    }

    static bool IsNightInRoom =>
        MultiplayerManager.InRoom && MultiplayerManager.instance.loadedNight;

    protected override void OnDestroyed()
    {
        cars.Clear();
        KeepShaders();
    }

    /// <summary>The builds that a scene will begin with.</summary>
    public static IEnumerable<VehiclePreset> ExpectedBuilds(bool menu) =>
        !menu ? [ChooseBuild()]
        : GarageManager.Instance == null ? []
        : (GarageManager.Instance.garageData.ownedVehicles ?? []).Take(6);

    static VehiclePreset ChooseBuild()
    {
        if ((presetForNextLevel ?? GameStateManager.Instance.BuildOfMode()) is { } asked)
            return asked;
        GarageManager garage = GarageManager.Instance;
        List<VehiclePreset>? owned = garage == null ? null : garage.garageData.ownedVehicles;
        if (owned is null or { Count: 0 })
            return new VehiclePreset(0);
        return owned[Math.Clamp(garage!.activeGarageId, 0, owned.Count - 1)];
    }
}
