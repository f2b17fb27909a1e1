using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// A vehicle's engine, clutch, gearbox and differentials. In each physics step it runs after the driver's inputs and before
/// the wheels, so that its results act in the same step.
/// </summary>
[Order(-40)]
public partial class Drivetrain : Component
{
    public CarUpgrader? carUpgrader { get; private set; }
    public VehicleInfo? vehicleInfo { get; private set; }
    public RigidBody? body { get; private set; }
    public CarController? carController { get; private set; }

    /// <summary>Sets the driver who controls the vehicle, with his pedals, steering and driving aids.</summary>
    public void DriveBy(CarController driver) => carController = driver;

    public Setup? setup { get; private set; }
    public Axles? axles { get; private set; }
    public Clutch clutch;
    public CarEngine Engine;
    public Gearbox Gearbox;
    public Differentials Differentials;
    public EngineReadings Readings { get; private set; }

    public Drivetrain()
    {
        Engine = new(this);
        Readings = new(this);
        clutch = new(this);
        Gearbox = new(this);
        Differentials = new(this);
    }

    public bool initialized { get; private set; }
    public bool isMenu { get; private set; }

    /// <summary>True if the engine never runs, because the vehicle is only displayed in the menu.</summary>
    public bool broken { get; private set; }

    /// <summary>Position of the driver's gas pedal, 0 to 1.</summary>
    float pedal;

    /// <summary>
    /// Throttle as clutch, gearbox, sound and gauges see it, 0 to 1. It is 0 during a gear change, while the engine's torque
    /// still follows the pedal.
    /// </summary>
    public float throttle { get; private set; }

    /// <summary>Forward speed in metres a second: negative when reversing (signedVelo), and without its sign (velo).</summary>
    public float signedVelo { get; private set; }
    public float velo;
    public float speedometerSpeed { get; private set; }

    /// <summary>
    /// Multiplier for a rival's power and grip: above 1 if he has fallen behind the player, below 1 if he is too far ahead.
    /// </summary>
    public float aiPerfMult { get; private set; } = 1;

    public void HelpRival(float factor) => aiPerfMult = factor;

    /// <summary>Fraction of the vehicle that is under water, 0 to 1.</summary>
    public float submersion { get; private set; }
    public bool floating { get; private set; }

    /// <summary>Marks the vehicle as floating on water in this physics step.</summary>
    public void Float() => floating = true;

    /// <summary>Whether the vehicle is amphibious: it has tracks, and floats instead of sinking.</summary>
    public bool floatable;

    /// <summary>True if the vehicle is in water in this step, which washes it.</summary>
    public bool cleaning { get; private set; }

    /// <summary>Whether the vehicle is in deep mud.</summary>
    public bool megaMud { get; private set; }

    /// <summary>Height of the water's surface in the world.</summary>
    public float waterLevel { get; private set; } = 20;

    /// <summary>Notes for this step which fraction of the vehicle is in water or deep mud, and the height of the surface.</summary>
    public void Submerge(float fraction, float level, bool isMud)
    {
        (submersion, waterLevel) = (fraction, level);
        cleaning |= !isMud;
        megaMud |= isMud;
    }

    public void LeaveWater() => submersion = 0;

    /// <summary>Wake of the vehicle, made when it first touches water.</summary>
    public WaterTrailManager? waterTrail;
    public float dirtAmount { get; private set; }

    // Speed of the engine as received from the game that simulates this vehicle, if that is another player's.
    public float forcedRpm;
    public float forcedEngineAngularVelo;

    public bool IsRemote => Membership.InRoom && !vehicleInfo!.MyCarMp();

    protected override void OnCreated()
    {
        carUpgrader = Get<CarUpgrader>();
        vehicleInfo = Get<VehicleInfo>();
        body = Get<RigidBody>();
        carController = Get<CarController>();
        setup = Get<Setup>();
        axles = Get<Axles>();
        body!.Kinematic = true;
        isMenu = GameStateManager.loadedLevelS == LevelList.Menu;
        Differentials.SetUp();
        if (vehicleInfo!.aiCar)
            Engine.LimitRival(Engine.SpeedLimit - 5);
    }

    protected override void OnEnabled() => StartRoutine(Initialise());

    IEnumerator Initialise()
    {
        // Wait until the vehicle's configuration and other components are ready.
        yield return null;
        if (!initialized)
        {
            while (setup != null && setup!.Enabled && setup.loadingSetup)
                yield return Wait.Seconds(0.02f);
            Init();
        }
        yield return Wait.RealSeconds(3);
        Readings.SetUp(LevelList.Current.Temperature, body!.Mass < 1000);
        canFreeze = controllingFreeze = true;
    }

    void Init()
    {
        if (Gearbox.shiftUpRPM == 0)
            Gearbox.Fit(Gearbox.Spec with { shiftUpRPM = Engine.maxPowerRPM });
        Gearbox.FindNeutral();
        Differentials.SetTransmission(Differentials.transmission, 0);
        Engine.SetUp(
            [.. Object.GetAllInChildren<FuelTank>(true)],
            Gearbox.CalcRPMAtSpeedInLastGear(Engine.Spec.fuelConsumptionSpeed)
        );
        clutch.DisengageClutch();
        initialized = true;
        Engine.StartEngine();
        broken = GameStateManager.loadedLevelS == LevelList.Menu;
        float dirtiness = vehicleInfo!.vehiclePreset?.dirtiness ?? 0;
        if (vehicleInfo.aiCar)
            dirtAmount = Chance.Game.Range(0f, 70f);
        else if (dirtiness > 0.001f)
            dirtAmount = 100 * dirtiness;
        Engine.RefreshAirIntake();
        Gearbox.Engage(Gearbox.neutral);
    }

    protected override void OnFrame() => Gearbox.FinishShifting();

    protected override void OnPhysicsStep()
    {
        setAnyOnGround = setAllOnGround = false;
        if (!initialized || IsRemote && !vehicleInfo!.mpInited)
            return;
        if (controllingFreeze)
            HandleSlaving();
        onGroundFraction = OnGroundFraction();
        if ((vehicleInfo!.aiCar || isMenu) && BrokenWheels() >= 3)
        {
            StopEngine();
            if (carController != null && !carController!.IsWrecked)
                // A rival with three broken wheels is out of the race, so take all his hit points.
                carController.ModHp(float.MinValue);
            return;
        }
        Differentials.CheckRWD();
        float open = Math.Clamp(pedal, 0, Engine.Breathe());
        throttle = broken ? open : Closing(open);
        floating = floatable && AmphibiousDrive.Step(this);
        if (body!.Position.LengthSquared() > 1e10f)
        {
            body.Velocity = body.AngularVelocity = Vector3.Zero;
            Log.Warning($"{Name} broke :(");
            if (carController != null)
                carController!.Reset(false);
        }
        if (!broken)
            RunEngine(Engine.IsCutOff ? 0 : Engine.TorqueFor(open));
        cleaning = megaMud = false;
    }

    /// <summary>
    /// Returns the throttle that clutch, gearbox and gauges see, 0 to 1. It is lower than the real one during misfires and
    /// gear changes, and while the rev limiter cuts the fuel.
    /// </summary>
    /// <param name="open">How far the throttle is really open, 0 to 1.</param>
    float Closing(float open)
    {
        if (!vehicleInfo!.animated && Gearbox.IsBetweenGears() || Engine.IsCutOff)
            return 0;
        open *= Engine.misfireMult;
        if (Gearbox.isCvt && Gearbox.gear > Gearbox.neutral)
            open = MathF.Max(open, Engine.idlethrottle);
        return Gearbox.gear == 0 ? MathF.Min(open, 0.95f) : open;
    }

    /// <summary>Runs engine, clutch, gearbox and differentials, which pass the torque in newton metres on to the wheels.</summary>
    void RunEngine(float torque)
    {
        Engine.CalcPowerMultiplication();
        if (IsRemote)
            FollowOwner();
        if (
            float.IsNaN(Engine.rpm)
            || float.IsInfinity(Engine.torque)
            || Membership.InRoom && !carController!.mpReady
        )
            ResetDrivetrain();
        Gearbox.CalcFinalGearRatio();
        Engine.UpdateIdleThrottle();
        Engine.MeasurePower();
        signedVelo = Vector3.Dot(body!.Velocity, Object.Forward);
        velo = MathF.Abs(signedVelo);
        clutch.ClutchUpdate();
        if (!vehicleInfo!.animated && Gearbox.automatic)
            Gearbox.ChooseGear();
        float inertia = Differentials.drivetrainInertia * Engine.powerMultiplier;
        Differentials.InputValuesUpdate(inertia, out float totalRotationalInertia);
        Engine.CalcEngine(torque);
        torque = Engine.IntegrateEngineSpeed(clutch.LoadOnEngine());
        Differentials.UpdateDifferentialSpeed(torque, inertia);
        if (isMenu)
        {
            Differentials.Stop();
            clutch.DisengageClutch();
        }
        else
        {
            float redLine =
                Engine.maxRPM * Engine.RPM2angularVelo / MathF.Abs(Gearbox.ratio + 0.0001f);
            Differentials.ApplyWheelsUpdate(torque, inertia, redLine);
        }
        speedometerSpeed = Differentials.differentialSpeed * axles!.rearAxle.wheels[0].radius;
        Readings.UpdateTemperatures();
        clutch.UpdateClutchImpulse(totalRotationalInertia);
        Engine.AddReactionTorque();
        Engine.TimeRevLimiter();
        if (velo > 500)
        {
            Log.Warning($"{Name} velo out of range {velo}");
            carController.Living()?.Reset(false);
        }

        UpdateDirtAndDownforce();
    }

    /// <summary>Sets the position of the gas pedal for the next step, 0 to 1.</summary>
    public void Press(float pedal) => this.pedal = pedal;

    /// <summary>Resets all values that may have become invalid because of a calculation error.</summary>
    public void ResetDrivetrain()
    {
        throttle = pedal = forcedRpm = forcedEngineAngularVelo = 0;
        Engine.Clear();
        clutch.Clear();
        Differentials.Clear();
        Gearbox.Engage(1);
    }

    void FollowOwner()
    {
        if (float.IsNaN(forcedEngineAngularVelo))
        {
            forcedRpm = forcedEngineAngularVelo = 0;
            clutch.Hold(0);
            Engine.TurnAt(0, 0);
            return;
        }
        Engine.Follow(forcedRpm, forcedEngineAngularVelo);
        clutch.FollowOwner();
    }

    void StopEngine()
    {
        Engine.Clear();
        Gearbox.Engage(1);
        foreach (Wheel wheel in axles!.allWheels)
        {
            wheel.Turn(default);
            wheel.Spin(0);
            wheel.BrakeByEngine(0);
        }
    }
}
