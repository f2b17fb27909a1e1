namespace Vostrane.Game;

/// <summary>Manages the player's vehicles while the game runs: converts old builds, adds, removes and selects vehicles.</summary>
public partial class GarageManager : BaseComponent
{
    /// <summary>The way in which a vehicle's gears are shifted.</summary>
    public enum ShiftingType
    {
        SimpleAuto = 0,
        RealisticAuto = 1,
        SequentialManual = 2,
        HPatternManual = 3,
    }

    static GarageManager? _instance;

    public static GarageManager Instance => _instance!;

    /// <summary>The garage that is saved; the same object as <see cref="NativeManager.garageData"/>.</summary>
    public PlayerGarageData garageData = new();

    /// <summary>Whether the garage has been loaded from the save.</summary>
    public bool initialized;

    protected override void OnCreated()
    {
        if (_instance != null && _instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        _instance = this;
        Object.SurviveSceneLoads();
    }

    /// <summary>Takes the garage from the loaded save and converts every old build.</summary>
    public void Init()
    {
        garageData = NativeManager.garageData;
        garageData.ownedVehicles ??= [];
        garageData.ownedProjects ??= [];
        garageData.projectFinalizerIds ??= [];
        foreach (VehiclePreset build in garageData.ownedVehicles.Concat(garageData.ownedProjects))
        {
            build.HandleNewParts();
            NativeManager.playerData.AddPoints(LentParts.Return(build));
        }
        selected = Preferences.GetInt(SelectedKey);
        if (garageData.ownedVehicles.Count == 0)
            BeginWithoutVehicles();
        if (garageData.ownedVehicles.Count > 0)
            NativeManager.Instance.isFirstLaunch = false;
        int models = DefaultAttachmentData.defaultRim.Length;
        if (
            garageData.customSuspensionContainers is not { } containers
            || containers.Length < models
        )
            Array.Resize(ref garageData.customSuspensionContainers, models);
        ProcessNewTransmissions();
        initialized = true;
        int owned = garageData.ownedVehicles.Count;
        Log.Info($"Initialized Garage Manager with {owned} vehicles");
        BackendLogin.Instance.PlayerFigures.UpdatePlayerStat("Most Vehicles", owned);
        BackendLogin.Instance.AccountFiles.SetCloudPlayerData();
    }

    /// <summary>Total value of the player's vehicles in points. Unknown models have no price and count as nothing.</summary>
    public int CalculateGaragePointWorth() =>
        garageData
            .ownedVehicles?.Where(static build => build.IsKnownModel)
            .Sum(static build =>
                VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, null)
            )
        ?? 0;

    /// <summary>Copies the old gearbox setting, which was the same for all vehicles, to each build.</summary>
    void ProcessNewTransmissions()
    {
        if (!Preferences.Has("TRAN"))
            return;
        bool manual = Preferences.GetInt("TRAN") != 0;
        ShiftingType shifting = manual ? ShiftingType.SequentialManual : ShiftingType.SimpleAuto;
        foreach (VehiclePreset build in garageData.ownedVehicles!.Concat(garageData.ownedProjects!))
            build.ShiftBy(shifting);
        NativeManager.SaveData(false, false);
        Preferences.Delete("TRAN");
        SettingsDataManager.currentShiftingType.Value = shifting;
    }
}
