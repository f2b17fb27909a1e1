using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Engine, clutch, gearbox and differentials of a vehicle. In a physics step it follows the driver's inputs and goes before
/// the wheels and their solvers, so what it writes acts in the same step.
/// </summary>
[Order(-40)]
public partial class Drivetrain : Component
{
    public CarUpgrader? carUpgrader;
    public VehicleInfo? vehicleInfo;
    public RigidBody? body;
    public CarController? carController;
    public Setup? setup;
    public Axles? axles;
    public Clutch? clutch;

    public bool initialized;
    bool isMenu;

    /// <summary>The engine does not run: vehicles on show in the menu.</summary>
    public bool broken;
    public float throttle;
    public bool lowGearEngaged;

    /// <summary>The driver brakes with the handbrake alone.</summary>
    public bool handBraking;

    /// <summary>Metres per second along the nose, and its size.</summary>
    public float signedVelo;
    public float velo;
    public float rpmFactor;
    public float speedometerSpeed;
    public float aiPerfMult = 1;

    /// <summary>The part of the vehicle under water, 0 to 1.</summary>
    public float submersion;
    public bool floating;

    /// <summary>Runs on tracks, and swims instead of sinking.</summary>
    public bool floatable;

    /// <summary>Washing water reached the vehicle in this step.</summary>
    public bool cleaning;

    /// <summary>The vehicle is in deep mud.</summary>
    public bool megaMud;

    /// <summary>Height of the water's surface in the world.</summary>
    public float waterLevel = 20;

    /// <summary>Comes with the first water.</summary>
    public WaterTrailManager? waterTrail;
    public float dirtAmount;

    /// <summary>Kilograms.</summary>
    float engineMass = 250;

    /// <summary>Degrees Celsius.</summary>
    float ambientTemp;
    public float engineTemp;

    // Values from the owner of a vehicle in a room.
    float forcedRpm;
    float forcedEngineAngularVelo;

    bool IsRemote => Membership.InRoom && !vehicleInfo!.MyCarMp();

    AirIntake? activeIntake;

    /// <summary>How well the air intake breathes; null without one.</summary>
    float? IntakeEfficiency => activeIntake == null ? null : activeIntake!.efficiency;

    public void RefreshAirIntake()
    {
        activeIntake = Object.GetInChildren<AirIntake>();
        if (activeIntake == null && !isMenu && Object.Find("AirIntake") is { } mouth)
            activeIntake = AirIntake.Add(mouth);
    }

    protected override void OnCreated()
    {
        carUpgrader = Get<CarUpgrader>();
        vehicleInfo = Get<VehicleInfo>();
        body = Get<RigidBody>();
        carController = Get<CarController>();
        setup = Get<Setup>();
        axles = Get<Axles>();
        clutch = new Clutch();
        applyDiffVeloTorque = true;
        engineTorqueFromFile = false;
        torqueRPMValuesLen = 0;
        body!.Kinematic = true;
        isMenu = GameStateManager.loadedLevelS == LevelList.Menu;
        poweredWheels = axles!.rearAxle.wheels;
        if (vehicleInfo!.aiCar)
            aiSpeedLimit = SpeedLimit - 5;
        forcedAngularVelocities = new float[axles.allWheels.Length];
        forcedMuddiness = new float[axles.allWheels.Length];
    }

    protected override void OnEnabled() => StartRoutine(Initialise());

    IEnumerator Initialise()
    {
        // The set-up loader and the other components of the vehicle come first.
        yield return null;
        if (!initialized)
        {
            while (setup != null && setup!.Enabled && setup.loadingSetup)
                yield return Wait.Seconds(0.02f);
            Init();
        }
        yield return Wait.RealSeconds(3);
        ambientTemp = engineTemp = LevelList.Current.Temperature;
        engineMass = myEngine switch
        {
            DefaultAttachmentData.EngineTypes.I4 or DefaultAttachmentData.EngineTypes.I4d => 100,
            DefaultAttachmentData.EngineTypes.I6 or DefaultAttachmentData.EngineTypes.I6d => 175,
            DefaultAttachmentData.EngineTypes.V6 or DefaultAttachmentData.EngineTypes.V6d => 150,
            DefaultAttachmentData.EngineTypes.V8 or DefaultAttachmentData.EngineTypes.V8d => 225,
            DefaultAttachmentData.EngineTypes.EV => 1000,
            _ => engineMass,
        };
        if (body!.Mass < 1000)
            engineMass /= 3;
        canFreeze = controllingFreeze = true;
    }

    void Init()
    {
        for (int i = 0; i < speedLimits.Length; i++)
            speedLimits[i] = SpeedLimitOf(i);
        CalcValues(engineTorqueFromFile);
        if (shiftUpRPM == 0)
            shiftUpRPM = maxPowerRPM;
        fuelTanks = [.. Object.GetAllInChildren<FuelTank>(true)];
        FindNeutral();
        SetTransmission(transmission, 0);
        if (clutch!.maxTorque == 0)
            CalcClutchTorque(1);
        if (shiftTime == 0)
            shiftTime = 0.5f;
        lastGearRatio = gearRatios[^1] * finalDriveRatio;
        RPMAtSpeedInLastGear = CalcRPMAtSpeedInLastGear(fuelConsumptionSpeed);
        secondsToCover100Km = 100 / fuelConsumptionSpeed * 3600;
        CalcIdleThrottle();
        DisengageClutch();
        initialized = true;
        StartEngine();
        broken = GameStateManager.loadedLevelS == LevelList.Menu;
        float dirtiness = vehicleInfo!.vehiclePreset?.dirtiness ?? 0;
        if (vehicleInfo.aiCar)
            dirtAmount = Chance.Game.Range(0f, 70f);
        else if (dirtiness > 0.001f)
            dirtAmount = 100 * dirtiness;
        airIntakeEfficiency = 1;
        RefreshAirIntake();
        connectEngineAngularVelo = true;
        engineAngularVeloConnectionMult = 1;
        gear = neutral;
    }

    protected override void OnPhysicsStep()
    {
        setAnyOnGround = setAllOnGround = false;
        if (!initialized || IsRemote && !vehicleInfo!.mpInited)
            return;
        if (controllingFreeze)
            HandleSlaving();
        onGroundFraction = OnGroundFraction();
        SimpleAICarController? rival = carController as SimpleAICarController;
        if ((vehicleInfo!.aiCar || isMenu) && BrokenWheels() >= 3)
        {
            StopEngine();
            if (rival != null)
                rival!.ModHp(-rival.hitPoints);
            return;
        }
        CheckRWD();
        floating = floatable && AmphibiousDrive.Step(this);
        CalcAirIntakeEfficiencyCapThrottle();
        if (body!.Position.LengthSquared() > 1e10f)
        {
            body.Velocity = body.AngularVelocity = Vector3.Zero;
            Log.Warning($"{Name} broke :(");
            if (rival != null)
                rival!.Reset(false);
        }
        if (!broken)
            RunEngine();
        cleaning = megaMud = false;
    }

    void RunEngine()
    {
        launchTorque =
            CalcEngineTorque(powerMultiplier, engineAngularVelo * angularVelo2RPM)
            * Math.Clamp(throttle, 0.001f, 1)
            * (fuel ? 1 : 0);
        CalcPowerMultiplication();
        if (IsRemote)
            FollowOwner();
        if (
            float.IsNaN(rpm)
            || float.IsInfinity(torque)
            || Membership.InRoom && !carController!.mpReady
        )
            ResetDrivetrain();
        if (clutch == null)
        {
            clutch = new Clutch();
            CalcClutchTorque(1);
        }
        if (shifter)
            automatic = false;
        CalcFinalGearRatio();
        UpdateIdleThrottle();
        if (!float.IsFinite(rpm))
        {
            Log.Warning($"{Name} RPM out of range {rpm}");
            (rpm, engineAngularVelo) = (minRPM, minRPM * RPM2angularVelo);
        }
        currentPower = CalcEnginePower(rpm, true, powerMultiplier);
        if (!float.IsFinite(currentPower))
            Log.Warning($"{Name} power out of range {currentPower}");
        signedVelo = Vector3.Dot(body!.Velocity, Object.Forward);
        velo = MathF.Abs(signedVelo);
        ClutchUpdate();
        if (!vehicleInfo!.animated)
            CalcShifting();
        float inertia = drivetrainInertia * powerMultiplier * externalMultiplier;
        InputValuesUpdate(inertia, out float totalRotationalInertia);
        CalcEngine();
        IntegrateEngineSpeed();
        UpdateDifferentialSpeed(inertia);
        (idealSlipRatio, slipRatio, newWheelPoweredAvgSlip) = (0.4f, 0, 0);
        if (isMenu)
        {
            averageWheelsAngularVelo = differentialSpeed = 0;
            DisengageClutch();
        }
        else
        {
            float redLine = maxRPM * RPM2angularVelo / MathF.Abs(ratio + 0.0001f);
            ApplyWheelsUpdate(redLine, inertia, redLine);
        }
        rpmFactor = rpm / maxRPM;
        speedometerSpeed =
            differentialSpeed
            * (carUpgrader == null ? 0.35f : carUpgrader!.WheelFitting.wheelRearRadius);
        UpdateTemperatures();
        UpdateClutchImpulse(totalRotationalInertia);
        AddReactionTorque();
        TimeRevLimiter();
        if (velo > 500)
        {
            Log.Warning($"{Name} velo out of range {velo}");
            (carController as SimpleAICarController).Living()?.Reset(false);
        }

        UpdateDirtAndDownforce();
    }

    void FollowOwner()
    {
        if (float.IsNaN(forcedEngineAngularVelo))
        {
            clutchPosition = engineAngularVelo = forcedRpm = forcedEngineAngularVelo = rpm = 0;
            return;
        }
        rpm += (forcedRpm - rpm) * 0.3f;
        engineAngularVelo += (forcedEngineAngularVelo - engineAngularVelo) * 0.3f;
        clutchPosition = forcedClutchPosition;
    }

    void StopEngine()
    {
        engineAngularVelo = currentPower = rpm = torque = netTorque = netTorqueImpulse = 0;
        gear = 1;
        foreach (Wheel wheel in axles!.allWheels)
            wheel.angularVelocity = wheel.newContavo.motorTorque = wheel.engineBrakeTorque = 0;
    }
}
