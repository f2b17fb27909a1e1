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
        garageData.FillMissing();
        List<VehiclePreset> vehicles = garageData.ownedVehicles!;
        foreach (VehiclePreset build in vehicles.Concat(garageData.ownedProjects!))
        {
            build.HandleNewParts();
            NativeManager.playerData.AddPoints(LentParts.Return(build));
        }
        selected = Preferences.GetInt(SelectedKey);
        if (vehicles.Count == 0)
            BeginWithoutVehicles();
        ProcessNewTransmissions();
        initialized = true;
        int owned = vehicles.Count;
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
