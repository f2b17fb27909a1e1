using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Turns a driver's inputs into throttle, brakes, steering and gears: smooths them and applies the driving aids. Each source
/// of inputs, such as the player or a rival, has its own subclass.
/// </summary>
[Order(-50)]
public abstract partial class CarController : Component
{
    public RigidBody? body;
    public Drivetrain? drivetrain { get; private set; }
    public CarDynamics? cardynamics { get; private set; }
    public Axles? axles;
    public VehicleInfo? vehicleInfo { get; protected set; }
    public Wheel[] allWheels { get; private set; } = [];

    /// <summary>True if the brakes hold the vehicle in place, as after a won or lost mission, or on display.</summary>
    public bool brakesLocked { get; private set; }

    /// <summary>Position of the gas pedal after smoothing, 0 to 1; passed to the drivetrain in each step.</summary>
    public float throttle { get; private set; }
    public float brake { get; private set; }

    /// <summary>Steering from -1 (left) to 1 (right).</summary>
    public float steering { get; private set; }
    float oldSteering;
    public bool brakeKey { get; private set; }

    // What the driver asks for, before smoothing and driving aids: throttle, brake and handbrake from 0 to 1, and steering
    // from -1 (left) to 1 (right).
    public float throttleInput { get; private set; }
    public float brakeInput { get; private set; }
    public float steerInput { get; private set; }
    public float handbrakeInput { get; private set; }

    /// <summary>Clutch pedal; 1 is fully pressed.</summary>
    public float clutchInput { get; private set; }
    bool startEngineInput;

    /// <summary>Whether the driver keeps the starter pressed.</summary>
    public bool Cranks => startEngineInput;

    /// <summary>Speed of the vehicle: velo in metres per second, veloKmh in km/h.</summary>
    float velo;
    float veloKmh;

    public bool analogThrottle;

    /// <summary>True while reversing with swapped pedals: the brake pedal drives backwards.</summary>
    public bool reverse { get; private set; }
    public float defaultAngularDrag { get; protected set; } = 0.1f;
    bool dragTimeout;
    int frames;

    /// <summary>True for a vehicle that is only on show. Its wheels stand straight.</summary>
    public bool isDummy;

    /// <summary>
    /// False for the first 3 seconds after the vehicle was created. Until then, pedals and steering received from another
    /// player's game are ignored.
    /// </summary>
    public bool mpReady { get; private set; }

    bool anyWheelOnGround;

    /// <summary>Whether the vehicle steers by braking the tracks of one side.</summary>
    public bool tankSteer { get; private set; }

    public void SteerByTracks(bool tracks) => tankSteer = tracks;

    /// <summary>
    /// Whether the driver gives gas and steers a vehicle that turns by driving one side harder. Its tyres then slide sideways,
    /// even from a standstill.
    /// </summary>
    internal bool dragsTyres { get; private set; }

    // Below StandsBelow metres per second the vehicle counts as standing. Below HandbrakeHolds metres per second the
    // handbrake holds it in place.
    const float StandsBelow = 0.4f;
    const float HandbrakeHolds = 2;

    public abstract void GetInput(
        out float throttleInput,
        out float brakeInput,
        out float steerInput,
        out float handbrakeInput,
        out float clutchInput,
        out bool startEngineInput,
        out int targetGear
    );

    protected override void OnEnabled() => Init();

    protected override void OnFirstFrame()
    {
        Init();
        StartRoutine(MpWaiter());
        steering = steerInput = 0;
    }

    /// <summary>Finds the vehicle's main component and its physics body early, before Init finds the other components.</summary>
    protected void FindVehicle() => (vehicleInfo, body) = (Get<VehicleInfo>(), Get<RigidBody>());

    public void Init()
    {
        UpdateWheels();
        vehicleInfo = Get<VehicleInfo>();
        if (GameStateManager.loadedLevelS == LevelList.Menu && body != null)
            body!.Continuous = false;
    }

    public void UpdateWheels()
    {
        body = Get<RigidBody>();
        cardynamics = Get<CarDynamics>();
        drivetrain = Get<Drivetrain>();
        axles = Get<Axles>();
        allWheels = axles == null ? [] : axles!.allWheels;
    }

    /// <summary>
    /// Start value for the next vehicle's frame counter, so that not all vehicles read their inputs in the same frame.
    /// </summary>
    static int nextOffset;

    /// <summary>Restarts the numbering of vehicles in each level, so that a repeated drive gives the same results.</summary>
    public static void CountAnew() => nextOffset = 0;

    void InitAi()
    {
        vehicleInfo = Get<VehicleInfo>();
        frames = nextOffset++;
    }

    IEnumerator MpWaiter()
    {
        Log.Info("MP WAITER");
        yield return Wait.Seconds(3);
        mpReady = true;
    }

    public void StartDragTimeout()
    {
        if (!dragTimeout)
            StartRoutine(DragTimeout());
    }

    /// <summary>Whether the vehicle was put back rolling, and so keeps its speed when it has settled.</summary>
    private protected bool RollsOn { get; set; }

    IEnumerator DragTimeout()
    {
        dragTimeout = true;
        body!.AngularDrag = 5;
        while (body.AngularDrag > defaultAngularDrag)
        {
            yield return null;
            body.AngularDrag -= 0.1f;
        }
        if (!RollsOn)
            body.Velocity *= 0.2f;
        dragTimeout = false;
        body.AngularDrag = defaultAngularDrag;
    }

    protected override void OnFrame()
    {
        if (drivetrain == null)
            Init();
        if (vehicleInfo == null)
            InitAi();
        if (drivetrain == null || vehicleInfo == null || vehicleInfo!.animated)
            return;
        if (vehicleInfo.aiCar && vehicleInfo.networkView != null)
        {
            slowFactor =
                vehicleInfo.visible ? 3
                : vehicleInfo.camDistance > 150 ? 10
                : 5;
            body!.Continuous = vehicleInfo.visible;
            if (frames >= slowFactor)
            {
                Poll(1.5f, true);
                frames = 0;
            }
            frames++;
        }
        else if (vehicleInfo.MyCarMp() && !isDummy)
            Poll(3.5f, false);
        else
            WatchWhileCarried();
        if (isDummy)
            steering = 0;
    }

    /// <summary>
    /// Called instead of reading all inputs if another player's game simulates this vehicle. If the vehicle stands on a
    /// carrier, its driver can then still press a pedal to drive off.
    /// </summary>
    protected virtual void WatchWhileCarried() { }

    void Poll(float slowLimit, bool remoteAi)
    {
        GetInput(
            out float gas,
            out float brakes,
            out float steer,
            out float hand,
            out float clutch,
            out startEngineInput,
            out int targetGear
        );
        Drivetrain d = drivetrain!;
        if (!d.Gearbox.changingGear && targetGear != d.Gearbox.gear)
            d.Gearbox.Shift(targetGear);
        if (d.Gearbox.automatic && d.Gearbox.autoReverse)
            ReverseByPedal(d, slowLimit, remoteAi, ref gas, ref brakes);
        else
            reverse = false;
        PressPedals(gas, brakes, steer, hand);
        clutchInput = clutch;
        brakeKey = brakes > 0;
    }

    /// <summary>Presses the pedals and turns the steering wheel, until the driver's inputs are read again.</summary>
    public void PressPedals(float throttle, float brake, float steer, float handbrake)
    {
        (throttleInput, brakeInput) = (throttle, brake);
        (steerInput, handbrakeInput) = (steer, handbrake);
    }

    /// <summary>Pulls the handbrake (1) or releases it (0), and leaves the pedals as they are.</summary>
    public void PullHandbrake(float pulled) => handbrakeInput = pulled;

    /// <summary>Holds the vehicle by its brakes, or releases it.</summary>
    public void HoldByBrakes(bool held) => brakesLocked = held;

    /// <summary>Ends reversing after the vehicle was put elsewhere, so that the throttle pedal drives forwards again.</summary>
    protected void EndReversing() => reverse = false;

    /// <summary>
    /// Seconds for which a vehicle stands before a brake pedal that stopped it drives it backwards: who only brakes can let
    /// go in time.
    /// </summary>
    const float RestBeforeReverse = 0.4f;

    /// <summary>The time at which the vehicle last rolled forwards while its driver braked.</summary>
    double brakedAt = double.NegativeInfinity;

    /// <summary>
    /// Whether the brake still has to stop the vehicle, or has only just stopped it. Rivals know where they want to go and
    /// don't wait.
    /// </summary>
    bool RestsFirst(Drivetrain d)
    {
        if (vehicleInfo!.aiCar || reverse)
            return false;
        if (d.signedVelo > StandsBelow)
            brakedAt = Clock.Time;
        return Clock.Time < brakedAt + RestBeforeReverse;
    }

    /// <summary>
    /// Engages reverse when the brake is held near a stop. While the vehicle reverses, the pedals are swapped: the brake
    /// pedal drives backwards.
    /// </summary>
    void ReverseByPedal(
        Drivetrain d,
        float slowLimit,
        bool remoteAi,
        ref float gas,
        ref float brakes
    )
    {
        // Use the speed in all directions: a vehicle that slides sideways isn't standing still, even if its forward speed is
        // 0.
        bool slow =
            MathF.Max(velo, body!.Velocity.Length())
            <= (d.Gearbox.lowGearEngaged ? 0.75f : slowLimit);
        if (brakes > 0 && slow && !RestsFirst(d))
        {
            reverse = true;
            if (
                remoteAi
                    ? d.Gearbox.gear != d.Gearbox.firstReverse
                    : d.Gearbox.gear > d.Gearbox.firstReverse
            )
                d.Gearbox.Shift(d.Gearbox.firstReverse);
        }
        if (gas > 0 && slow)
        {
            reverse = false;
            if (remoteAi ? d.Gearbox.gear != d.Gearbox.first : d.Gearbox.gear < d.Gearbox.first)
                d.Gearbox.Shift(d.Gearbox.first);
        }
        if (remoteAi)
        {
            if (reverse && d.Gearbox.gear == 0)
                (gas, brakes) = (brakes, d.signedVelo < 0 ? gas : brakes);
            return;
        }
        if (reverse || d.Gearbox.gear == 0)
            (gas, brakes) = (brakes, gas);
        if (
            d.Gearbox.IsAutomatic
            && gas > 0.1f
            && brakes < 0.01f
            && d.Gearbox.gear > d.Gearbox.neutral
            && d.signedVelo < -5
            && d.Differentials.differentialSpeed < -5
        )
            brakes = gas;
    }

    /// <summary>Releases the gas pedal when nobody drives the vehicle any more.</summary>
    public void LetGo()
    {
        throttle = 0;
        if (drivetrain != null)
            drivetrain!.Press(0);
    }

    protected override void OnPhysicsStep()
    {
        if (cardynamics == null)
            Init();
        if (cardynamics == null || drivetrain == null || allWheels.Length == 0)
            return;
        Drivetrain d = drivetrain!;
        maxThrottle = 1;
        oldSteering = steering;
        velo = cardynamics!.velo;
        veloKmh = velo * 3.6f;
        bool onGround = d.AnyOnGround();
        if (smoothInput)
        {
            SmoothSteer();
            SmoothThrottle();
            smoothBrakes();
        }
        else
            (steering, brake, throttle) = (steerInput, brakeInput, throttleInput);
        RunAids(d, onGround);
        RollOver(d, onGround);
        anyWheelOnGround = cardynamics.AnyWheelOnGround();
        if (anyWheelOnGround)
            secondsInAir = 0;
        else if (LevelList.Current.IsDriven && handbrakeInput < 1)
            ControlInAir(d);
        LimitThrottle(d);
        brake = Maths.Clamp01(brake);
        steering = Math.Clamp(steering, -1, 1);
        float held = MathF.Max(MathF.Max(brake, noseBrake), HoldStanding(d));
        // The throttle is never quite closed, as the engine idles with it.
        dragsTyres = tankSteer && MathF.Abs(steering) > 0.05f && throttle > 0.1f && held < 0.1f;
        bool absRules = Aids.ABS && veloKmh > Aids.ABSMinVelocity && brakeInput > 0;
        foreach (Wheel wheel in allWheels)
        {
            if (!absRules)
                wheel.brake = held;
            if (wheel == steadied)
                wheel.brake = MathF.Max(wheel.brake, steadying);
            wheel.handbrake = handbrakeInput;
            wheel.steering = steering;
            if (tankSteer)
                SteerTrack(wheel, held);
        }
        d.Press(throttle);
        if (clutchInput != 0 || !d.clutch.autoClutch)
            d.clutch.Hold(1 - clutchInput);
        if (vehicleInfo != null && vehicleInfo!.aiCar && d.Engine.rpm == 0)
            startEngineInput = true;
    }

    /// <summary>
    /// Keeps a standing vehicle in place. The handbrake holds all wheels; without any pedal pressed, the vehicle is held too,
    /// in gear or in park. Ropes can still pull it.
    /// </summary>
    float HoldStanding(Drivetrain d)
    {
        float speed = body!.Velocity.Length();
        bool hasArrived = false;
        if (vehicleInfo != null)
            foreach (Winch winch in vehicleInfo!.Ropes.Winches)
                hasArrived |= winch != null && winch.HasArrived;
        bool noPedal = throttleInput < 0.01f && brakeInput < 0.01f;
        if (!noPedal && vehicleInfo != null)
            vehicleInfo!.EndSettling();
        bool settles = vehicleInfo is { IsSettling: true };
        if (
            speed > HandbrakeHolds && !settles
            || vehicleInfo is { winchedOrWinching: true } && !hasArrived
        )
            return 0;
        bool isFree =
            d.Gearbox.gear == d.Gearbox.neutral && !(d.Gearbox.automatic && d.Gearbox.autoReverse)
            || clutchInput > 0.5f;
        return noPedal && !isFree && (speed < StandsBelow || settles || hasArrived)
            ? 1
            : handbrakeInput;
    }

    void LimitThrottle(Drivetrain d)
    {
        float limit =
            d.Gearbox.gearRatios[d.Gearbox.gear] > 0 ? maxThrottle : Spec.maxThrottleInReverse;
        if (d.Engine.revLimiterTriggered)
            throttle = throttleInput * 0.5f;
        else
            throttle = MathF.Max(MathF.Min(throttle, limit), d.Engine.idlethrottle);
    }

    void SteerTrack(Wheel wheel, float held)
    {
        float turn = MathF.Min(MathF.Abs(steering), 1);
        bool inner = steering != 0 && wheel.isLeft == steering < 0;
        if (!inner)
        {
            wheel.clutchForTankSteer = 1;
            wheel.brake = held;
            return;
        }
        wheel.clutchForTankSteer = Maths.Clamp01(1 - 2 * turn);
        float hold = throttle > 0.05f ? 2 * MathF.Max(turn - 0.5f, 0) : turn;
        wheel.brake = MathF.Max(held, (throttle > 0.05f ? 0.5f : 1) * hold);
    }

    /// <summary>Whether the vehicle is wrecked and out of the race or derby; only rivals use this.</summary>
    public virtual bool IsWrecked => false;

    /// <summary>Remaining health in a derby, from 1 down to 0; null elsewhere.</summary>
    public virtual float? DerbyHealth => null;

    /// <summary>Changes the hit points; negative values are damage.</summary>
    public virtual void ModHp(float dmg) { }

    /// <summary>Puts the vehicle back on the course. In a derby this happens only with <c>force</c>.</summary>
    public virtual void Reset(bool force) { }
}
