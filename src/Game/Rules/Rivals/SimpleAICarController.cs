namespace Vostrane.Game;

/// <summary>
/// Drives a rival with the same pedals, wheel and gears that the player has: from waypoint to waypoint in a race, after
/// others in a derby, or behind the player.
/// </summary>
public partial class SimpleAICarController : CarController
{
    // The waypoint or vehicle to drive to.
    public GameObject? currentTarget { get; private set; }

    /// <summary>The last waypoint that the vehicle passed; a reset puts it back there.</summary>
    public GameObject? prevTarget { get; private set; }
    public CheckpointTrigger? currentTargetCheckpoint { get; private set; }

    /// <summary>Offset of the vehicle's slot from the middle of the starting grid.</summary>
    public Vector3 gridOffset { get; private set; }

    /// <summary>
    /// Position of this rival's lane relative to the middle of the course, in metres along the vehicle's own axes (x is to
    /// its right). The lanes differ, so that the rivals spread over the road.
    /// </summary>
    public Vector3 startingGridOffset { get; private set; }

    // Components that the rival's driver works with. The tracker measures the rival's progress in the race.
    public CarTracker? tracker { get; private set; }
    public AICarCollection? aiCarCol { get; private set; }
    SoundManager? soundManager;
    public GameObject? engine;

    /// <summary>
    /// Angle in degrees between the camera's view direction and the line from the vehicle to the camera. Below 90 the vehicle
    /// is behind the camera, so the player can't see it.
    /// </summary>
    internal float CamAngle { get; private set; }

    public SimpleAICarController() =>
        (overtaking, courtesy, Pace, nerves) = (
            new Overtaking(this),
            new Courtesy(this),
            new RivalPace(this),
            new Nerves(this)
        );

    protected override void OnCreated()
    {
        Get<Drivetrain>()!.DriveBy(this);
    }

    protected override void OnEnabled()
    {
        Init();
        if (!followPlayerMode && currentTarget != null)
            currentTargetCheckpoint = WaypointAt(currentTarget);
        body!.Velocity = body.AngularVelocity = Vector3.Zero;
        if (!followPlayerMode)
            settling = StartRoutine(StartCountDown());
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        GameStateManager.Releaser += ReleaseReferences;
        Object.GetOrAdd<Arcader>().SetUpRival(SettingsDataManager.arcaderOn.Value ? 0.3f : 0.1f);
        tracker = Get<CarTracker>();
        soundManager = GameObject.FindByName("SoundManager")?.Get<SoundManager>();
        int level = tracker == null ? 1 : tracker!.aiLevel;
        HelpBy(
            Aids with
            {
                ABSMinVelocity = 5,
                ESPMinVelocity = 10,
                ESPStrength = 1 - 0.1f * level,
                TCSThreshold = 18 + 5 * level,
            }
        );
        prevTarget = currentTarget;
        if (!followPlayerMode && currentTarget != null)
            currentTargetCheckpoint = WaypointAt(currentTarget);
        engine = Object.Find("Engine");
        maxThrottleInput = 1;
        if (followPlayerMode)
            StartFollowing();
    }

    public override void GetInput(
        out float throttleInput,
        out float brakeInput,
        out float steerInput,
        out float handbrakeInput,
        out float clutchInput,
        out bool startEngineInput,
        out int targetGear
    )
    {
        brakeInput = handbrakeInput = clutchInput = 0;
        startEngineInput = false;
        Drivetrain d = drivetrain!;
        d.Gearbox.ShiftByItself(true);
        d.Gearbox.ReverseByItself(false);
        d.clutch.CloseByItself(true);
        targetGear =
            needReverse ? 0
            : d.Gearbox.gear <= 1 ? 2
            : d.Gearbox.gear;
        steerInput = CalculateSteering(currentTarget);
        throttleInput = CalculateThrottle(currentTarget);
        EvaluateCrash();
        WatchProgress();
        LookForCamera();
        if (!followPlayerMode)
            RecoverFromRoll(ref steerInput);
        if (overtaking.IsUnderWay)
            veeringAmount = 0;
        else if (needToVeerLeft && obstacle != null)
            steerInput -= CalcVeering();
        else if (needToVeerRight && obstacle != null)
            steerInput += CalcVeering();
        if (IsBogged && !needReverse)
            (throttleInput, targetGear) = (1, 2);
        if (handBraking)
            handbrakeInput = clutchInput = throttleInput = 1;
        if (braking || needBrake)
            brakeInput = 1;
        else
            brakeInput = slowing;
        if (waitToStart)
        {
            // Holds the vehicle on its brakes while the engine revs.
            (steerInput, throttleInput, brakeInput, clutchInput, targetGear) = (0, 1, 1, 1, 1);
            d.Gearbox.ShiftByItself(false);
            d.clutch.CloseByItself(false);
        }
        else if (starting && !(overtaking.IsUnderWay && slowing > 0))
            (throttleInput, brakeInput, clutchInput, targetGear) = (1, 0, 0, 2);
        if (deadCar || isThere || HasItsPlace)
            (throttleInput, brakeInput, targetGear) = (0, deadCar && derbyMode ? Wrecked : 1, 1);
    }

    /// <summary>
    /// Brake pressure on a wreck in a derby. With full brakes, two wrecks could wall others in for the rest of the fight.
    /// </summary>
    const float Wrecked = 0.05f;

    /// <summary>
    /// True once the vehicle has reached the end of its route, such as the last waypoint of a sprint, and must stop there.
    /// </summary>
    public bool isThere { get; private set; }

    /// <summary>Ends the vehicle's route: it stops here for good.</summary>
    public void EndRoute() => isThere = true;

    /// <summary>Whether the vehicle has finished the race.</summary>
    bool HasArrived => tracker is { place: > 0 };

    /// <summary>
    /// Whether a vehicle that has finished a sprint has reached its stopping place. The vehicles stop in a row beyond the
    /// finish, the winner farthest away.
    /// </summary>
    bool HasItsPlace =>
        tracker is { place: > 0, manager.waypoints: { RunOut: > 0 } course } way
        && way.newWaypointIndex >= Math.Max(course.Waypoints.Length - way.place, course.Last + 1);

    void LookForCamera()
    {
        if (Camera.Main is { } camera)
            CamAngle = Angles.Between(camera.Object.Forward, camera.Position - Position);
    }

    /// <summary>Sets the next waypoint to drive to. The present waypoint calls this when the vehicle reaches it.</summary>
    public void UpdateTarget(GameObject newTarget)
    {
        lastProgress = Clock.Time;
        DriveOn(currentTarget, newTarget);
    }

    /// <summary>
    /// Sets the waypoint or vehicle to drive to (<c>to</c>), and the waypoint at which a reset puts the vehicle back
    /// (<c>from</c>).
    /// </summary>
    internal void DriveOn(GameObject? from, GameObject to)
    {
        (prevTarget, currentTarget) = (from, to);
        currentTargetCheckpoint = WaypointAt(to);
    }

    /// <summary>
    /// The waypoint that a target is; null for others. A derby's start places look like waypoints, too, but whoever drives to one
    /// is in a hurry and follows no course.
    /// </summary>
    CheckpointTrigger? WaypointAt(GameObject? target) =>
        derbyMode ? null : target.Living()?.Get<CheckpointTrigger>();

    /// <summary>Enters the vehicle in a race or derby, before its first frame.</summary>
    /// <param name="goal">The first waypoint or vehicle to drive to.</param>
    internal void Enter(AICarCollection field, GameObject goal) =>
        (aiCarCol, currentTarget) = (field, goal);

    /// <summary>Gives the vehicle its place in a race's field.</summary>
    /// <param name="start">The place at which a reset puts the vehicle back until it has passed a waypoint.</param>
    /// <param name="grid">Offset of its slot from the middle of the starting grid.</param>
    /// <param name="lane">Offset of its lane from the middle of the course.</param>
    /// <param name="points">The vehicle's hit points.</param>
    internal void LineUp(GameObject start, Vector3 grid, Vector3 lane, float points)
    {
        (prevTarget, gridOffset, startingGridOffset) = (start, grid, lane);
        hitPoints = maxHitPoints = points;
    }

    /// <summary>Stops to listen to events, because the level is being closed.</summary>
    void ReleaseReferences()
    {
        GameStateManager.Releaser -= ReleaseReferences;
        Countdown.Finished -= FinishCountdown;
    }

    protected override void OnDestroyed() => ReleaseReferences();
}
