using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Combines the player's controls (screen, tilt, gamepad, steering wheel and keyboard) into throttle, brakes, steering and
/// gears.
/// </summary>
public partial class MobileCarController : CarController
{
    float SteerPreInput;

    // Inputs from the on-screen controls. The driving screen sets them with methods such as TouchThrottle.
    public float uiSteerInput { get; private set; }
    public float uiThrottleInput { get; private set; }
    public float uiCrawlThrottleInput { get; private set; }
    public float uiBrakeInput { get; private set; }
    public float uiHandBrakeInput { get; private set; }
    public float uiNitrousInput { get; private set; }

    public void TouchThrottle(float pressed) => uiThrottleInput = pressed;

    public void TouchBrake(float pressed) => uiBrakeInput = pressed;

    public void TouchHandbrake(float pulled) => uiHandBrakeInput = pulled;

    public void TouchSteering(float turned) => uiSteerInput = turned;

    public NitrousPush Nitrous { get; } = new();

    public void TouchNitrous(float pressed) => uiNitrousInput = pressed;

    /// <summary>Lets the vehicle creep over obstacles by itself (1), or ends that (0).</summary>
    public void Creep(float on) => uiCrawlThrottleInput = on;

    /// <summary>True while the vehicle is held at the start, until the countdown ends.</summary>
    public bool waitToStart { get; private set; }

    public void HoldAtStart(bool held) => waitToStart = held;

    /// <summary>How the player steers: 0 tilting the device, 1 buttons, 2 a wheel on the screen, 3 none of these.</summary>
    public int steerMode => SettingsDataManager.controlType.Value;
    bool shiftingUp;
    bool shiftingDown;
    public bool activated { get; private set; } = true;

    /// <summary>Decides whether the player's inputs drive this vehicle (true) or it stands with its brakes on (false).</summary>
    public void Activate(bool driven) => activated = driven;

    public int targetHPatternGear { get; private set; } = 1;

    /// <summary>
    /// True in the last seconds of a failed mission, for example while the player's wrecked vehicle burns. Throttle and
    /// steering don't respond then.
    /// </summary>
    public bool deadCar { get; private set; }

    public void LoseControl(bool lost) => deadCar = lost;

    bool lookingBack;

    /// <summary>True once the level is loaded and this controller is connected to its driving screen and cameras.</summary>
    bool isLinked;

    IVehicleViews? views => isLinked ? PlayerVehicle.Views : null;
    public IDrivingControls? controlUIManager;
    bool controllerConnected;
    bool isMenu;
    public bool wheelEnabled;

    /// <summary>Position of the steering wheel on the screen, -1 to 1.</summary>
    public float steeringWheelAxis;
    public float camInputX { get; private set; }
    public float camInputY { get; private set; }
    public bool cruiseControl { get; private set; }

    /// <summary>Switches cruise control on or off. It keeps the vehicle at its present speed.</summary>
    public void HoldSpeed(bool held) => cruiseControl = held;

    /// <summary>Speed in metres a second that cruise control holds; 0 until it has taken over the current speed.</summary>
    float cruiseControlVelo;
    float lastCruiseThrottle;
    bool prevWaitingForStart;
    bool burnout;
    public bool revvingOnBrake { get; private set; }
    float nitrousInput;

    /// <summary>True if the player drives this vehicle, not another one of his.</summary>
    public bool isSelectedController { get; private set; }
    bool prevdeactivated;
    public int menuSteerSign = 1;
    int menuSteerMult = 1;

    protected override void OnCreated()
    {
        StartRoutine(WatchForGamepads());
        isMenu = GameStateManager.loadedLevelS == LevelList.Menu;
        FindVehicle();
        if (body != null)
        {
            defaultAngularDrag = body!.AngularDrag;
            body.MaxAngularVelocity = BodyLimits.GetMaxAngVelo(body.Mass);
        }
    }

    protected override void OnEnabled()
    {
        UpdateWheels();
        LoadShiftingType();
    }

    IEnumerator WatchForGamepads()
    {
        while (true)
        {
            if (Input.PadConnected != controllerConnected)
            {
                controllerConnected = Input.PadConnected;
                Log.Info(
                    controllerConnected
                        ? $"Connected{Input.PadNames.Count} controllers, first one being {Input.PadNames[0]}"
                        : "Disconnected"
                );
                if (controllerConnected && SettingsDataManager.WelcomeGamepad())
                {
                    // A player who steers with a stick slides more easily than with keys, which turn the wheels gently.
                    DrivingAssistanceManager.EspOn.Value = true;
                    DrivingAssistanceManager.ApplyTo(this);
                }
            }
            yield return Wait.RealSeconds(1);
        }
    }

    public void SetUIGearShift(bool up) => StartRoutine(ShiftWait(up));

    IEnumerator ShiftWait(bool up)
    {
        (shiftingUp, shiftingDown) = (up, !up);
        yield return Wait.PhysicsStep;
        shiftingUp = shiftingDown = false;
    }

    public void RelayTargetAutoGear(int gear) =>
        drivetrain!.Gearbox.Select((Gearbox.AutoGears)gear);

    public void RelayHPatternGear(int gear) => targetHPatternGear = gear;

    public void ResetControls()
    {
        uiSteerInput = uiThrottleInput = uiCrawlThrottleInput = uiNitrousInput = 0;
        if (
            controlUIManager == null
            || !controlUIManager!.queuedHandbrake && !controlUIManager.queuedThrottle
        )
            uiBrakeInput = uiHandBrakeInput = 0;
    }

    /// <summary>Sets the gearbox to the way of shifting that is saved with the vehicle, such as automatic.</summary>
    public void LoadShiftingType()
    {
        if (drivetrain == null)
            return;
        Gearbox gearbox = drivetrain!.Gearbox;
        gearbox.ShiftBy(
            (vehicleInfo == null ? null : vehicleInfo!.vehiclePreset)?.gearShiftingType
                ?? gearbox.shiftingType
        );
    }

    /// <summary>Connects the controller to the driving screen and the cameras once a level is loaded.</summary>
    public void FindButtons()
    {
        if (isMenu)
            return;
        DrivingAssistanceManager.ApplyTo(this);
        // Only a new vehicle is held until it has settled. One that was already driving is left as it is, even on a slope.
        if (!isLinked)
            StartRoutine(Settle(0));
        isLinked = true;
    }

    /// <summary>Throttle for creeping: full at a standstill, none at 3 m/s, less the more the wheels spin.</summary>
    float CrawlAssistThrottle(float currentSpeed, float avgSlip, float maxThrottle)
    {
        float pull = Maths.Clamp01((3 - currentSpeed) / 3);
        float spin = (-0.25f - avgSlip) / 0.75f;
        return MathF.Max(
            0,
            MathF.Min(pull * (spin >= 0 ? 1 - MathF.Min(spin, 1) : 1), maxThrottle)
        );
    }

    float CalcDriftAssist()
    {
        if (
            !Aids.driftAssistOn
            || tankSteer
            || cardynamics == null
            || drivetrain!.Gearbox.gear < 2
            || Vector3.Dot(body!.Velocity, Object.Forward) <= 2
            || !drivetrain.AllOnGround()
        )
            return 0;
        float angle = MathF.Abs(cardynamics!.driftAngle) < 0.1f ? 0 : cardynamics.driftAngle;
        return cardynamics.driftDirection
            * Aids.driftAssistMult
            * angle
            * Maths.Clamp01(cardynamics.velo * 0.125f);
    }

    void ProcessCruiseControl(ref float throttleInput)
    {
        Drivetrain d = drivetrain!;
        if (cruiseControlVelo == 0)
            cruiseControlVelo = d.velo;
        bool low = d.Gearbox.lowGearEngaged;
        float rate = low ? 0.05f : 0.025f;
        float target = 0;
        float missing = cruiseControlVelo - d.signedVelo;
        if (missing > 0)
            target = 1 - MathF.Min(missing, 1) / (low ? 3 : 10);
        else if (-missing > (low ? 3 : 2))
            rate = 0.25f;
        throttleInput = lastCruiseThrottle =
            lastCruiseThrottle
            + Maths.Clamp01(rate / d.Engine.Spec.EngUpgradeMult) * (target - lastCruiseThrottle);
    }
}
