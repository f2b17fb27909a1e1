using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Applies a build to its vehicle: reads the model's stock values once, and from then on sets everything anew from them
/// each time the build changes.
/// </summary>
public partial class CarUpgrader : Component
{
    // Helpers that each apply one area of the vehicle's build: the wheels, the suspension, and the engine.
    public WheelFitting WheelFitting => field ??= new(this);
    public SuspensionFitting SuspensionFitting => field ??= new(this);
    public EngineFitting EngineFitting => field ??= new(this);

    public VehicleInfo? vehicleInfo { get; private set; }
    public Drivetrain? cDrivetrain { get; private set; }
    public Axles? cAxles { get; private set; }
    public MobileCarController? cMCC { get; private set; }
    public SuspensionManager? suspensionManager { get; private set; }
    public WheelManager? wheelMan { get; private set; }

    /// <summary>Object whose position is the vehicle's centre of mass.</summary>
    GameObject? tCom;
    public Wheel[] Wheels = [];

    /// <summary>
    /// The build (parts, paint and set-up) that this component applies to its vehicle; null if the vehicle has none yet.
    /// </summary>
    public VehiclePreset? selectedPreset => vehicleInfo.Living()?.vehiclePreset;
    public bool aiCar { get; private set; }
    public int aiEngineUpgradeLevel;
    public int aiSuspensionUpgradeLevel;
    public int aiWheelUpgradeLevel;

    /// <summary>Whether the stock values have been read; before that, nothing can be applied.</summary>
    public bool startDone { get; private set; }

    /// <summary>True until the build has been applied for the first time.</summary>
    public bool firstRefresh { get; private set; } = true;

    public bool rearSteerUnlocked => WhlUpgradeLevel >= 6 && SuspUpgradeLevel > 4;

    protected override void OnCreated()
    {
        vehicleInfo = Get<VehicleInfo>();
        aiCar = vehicleInfo!.aiCar;
        upgradedStats = new VehicleStats(vehicleInfo.vehicleStats);
        suspensionManager = GetInChildren<SuspensionManager>(true);
    }

    protected override void OnEnabled() => BuildStore.Loaded += ProcessDataLoaded;

    protected override void OnDisabled() => BuildStore.Loaded -= ProcessDataLoaded;

    protected override void OnFirstFrame() => StartRoutine(Begin());

    IEnumerator Begin()
    {
        aiCar = vehicleInfo!.aiCar;
        if (Membership.InRoom)
            yield return Wait.Seconds(0.35f);
        if (BuildStore.Current is { IsLoading: true })
            yield break;
        Init();
    }

    void ProcessDataLoaded() => Init();

    /// <summary>Reads the model's stock values once, and applies the build if there is one.</summary>
    void Init()
    {
        if (startDone)
            return;
        aiCar = vehicleInfo!.aiCar;
        RememberStock();
        startDone = true;
        InitializeDefaults();
        // In a multiplayer room, the player's own vehicle receives its build (parts and colours) later than all other
        // vehicles, so this waits for it.
        bool inRoom = vehicleInfo.MyCarMpOnlineOnly();
        if (wheelMan != null && !aiCar && inRoom)
            StartRoutine(WaitForPreset());
        SuspensionFitting.RefreshMinMaxSuspensionValues();
        SuspensionFitting.CalcSuspensionLowHighLimits();
        WheelFitting.RefreshWheelMinMaxLimits();
        WheelFitting.CalcWheelLowHighLimits();
        if (inRoom)
            return;
        Refresh();
        if (wheelMan != null)
            return;
        RigidBody body = Get<RigidBody>()!;
        (body.Kinematic, body.Continuous) = (false, true);
        Log.Detail($"[convex] CarUpgrader331 disabling kinematic {vehicleInfo.Name}");
    }

    /// <summary>
    /// Applies the whole build, each time starting from the model's stock values. The order of the steps matters, because
    /// later ones use the results of earlier ones.
    /// </summary>
    public void Refresh()
    {
        if (!startDone)
            return;
        Log.Detail($"{vehicleInfo!.Name} refreshing carupgrader");
        InitializeDefaults();
        if (selectedPreset is not { } build)
            return;
        GiveValues(build);
        SuspensionFitting.TakeSetups(build);
        WheelFitting.TakeOffsetsOfTypes(build.frontSuspensionType, build.rearSuspensionType);
        RefreshAssists();
        WheelFitting.SetupWheels(build);
        FitAxles();
        EngineFitting.CalculateEngineUpgrades();
        cDrivetrain!.Differentials.SetTransmission(Differentials.Transmissions.AWD, 0);
        cDrivetrain.Differentials.LockBy(Spec.DifferentialLock);
        SuspensionFitting.ApplySuspension();
        WheelFitting.ApplyWheelScales();
        CalculateCenterOfMass();
        if (Driver is { } driver)
            driver.Fit(Spec.Driver);
        UpdateCosmetics();
        UpdateStats();
        firstRefresh = false;
        vehicleInfo!.Size.CalculateDimensionsAndInertiaTensor();
        vehicleInfo.SendPresetRefresh();
        if (!vehicleInfo.NotMyCar())
            PlayerVehicle.Controls?.RefreshAvailableControlsWithWait();
    }

    IEnumerator WaitForPreset()
    {
        try
        {
            while (selectedPreset is not { installedRims: not -1, installedRearRims: not -1 })
                yield return null;
            yield return null;
            yield return null;
            Refresh();
            yield return null;
            yield return null;
        }
        finally { }
    }
}
