using System.Collections;

namespace Vostrane.Game;

/// <summary>Catch-up help: keeps a rival near the player.</summary>
public partial class CarTracker
{
    // The rival compared with the player. playerPosDelta: number of places behind him. playerDistanceDelta: metres ahead of
    // him along the course. actualPlayerDistance: metres from him in a straight line.
    int playerPosDelta;
    public float playerDistanceDelta { get; private set; }
    public float actualPlayerDistance { get; private set; }

    /// <summary>Metres along the course by which the rival is ahead of the player; negative if it is behind him.</summary>
    public float Lead { get; private set; }

    /// <summary>The vehicle's usual speed limit in km/h.</summary>
    public float defaultSpeedLimit;
    public int aiLevel;

    /// <summary>The upgrade level of the player's engine.</summary>
    public int playerLevel;
    public bool catchup { get; private set; }

    /// <summary>
    /// The strength of catch-up help: 0 is off, 1 makes rivals faster, 2 also moves rivals that are far behind closer to the
    /// player.
    /// </summary>
    public int catchUpIntensity = 2;
    public float catchUpAmount = 1;
    float distanceModifier = 1;

    /// <summary>
    /// Angle in degrees between the camera's view direction and the line from the vehicle to the camera. Below 90 the vehicle
    /// is behind the camera, so the player can't see it.
    /// </summary>
    public float camAngle;

    /// <summary>
    /// Whether the rival may be moved closer to the player; false for 5 s after the start and after each such move.
    /// </summary>
    bool canReset;
    Routine? resetTimer;

    /// <summary>
    /// An engine loses power from three quarters of its speed limit on. The limit is this many times the speed that the rival
    /// aims for.
    /// </summary>
    const float Reserve = 1.4f;

    public void CalcCatchUp()
    {
        if (playerCar || aiCarController == null || drivetrain == null || manager == null)
            return;
        SimpleAICarController driver = aiCarController!;
        Drivetrain d = drivetrain!;
        distanceModifier = aiLevel * 0.25f + 1;
        Help(1, true);
        playerPosDelta = carPosition - manager!.playerPosition;
        Lead = GetDistance() - manager.playerDistance;
        float ahead = playerDistanceDelta = Lead * distanceModifier;
        float away = actualPlayerDistance =
            Vector3.Distance(Position, manager.playerVectorPosition) * distanceModifier;
        Closeness closeness = driver.Closeness;
        float usual = closeness.Help ?? 1;
        d.Engine.LimitRival(
            MathF.Max(
                defaultSpeedLimit + playerPosDelta * (playerPosDelta >= 1 ? 10 * d.aiPerfMult : 1),
                Reserve * closeness.Wanted
            )
        );
        bool unseen = camAngle < 90;
        if (place > 0)
        {
            Restore();
            // Removes rivals that have finished once nobody sees them, so that they don't block the road.
            if (away > 100 || away > 25 && unseen)
                Object.Active = false;
            return;
        }
        if (ahead > 35)
        {
            catchup = false;
            Help(0.5f, true);
            float better = manager.playerEngineLevel - manager.missionDiffLevel;
            float most = Maths.Clamp01(better >= 0 ? 0.5f - 0.1f * better : 0.1f - 0.03f * better);
            // Rivals keep near the player by their pace: without power one would stand on the next slope.
            if (!d.mudding)
                d.HelpRival(closeness.Help ?? Maths.Clamp01(1 - MathF.Min(most, ahead / 40)));
        }
        else if (manager.missionDiffLevel < 2)
            Restore();
        else if (ahead < -10 && away is > 25 and < 100 && unseen)
        {
            if (catchUpIntensity < 1)
                return;
            catchup = true;
            Help(1.25f, false);
            d.HelpRival(1 + Math.Clamp(ahead / -150, 0, 1.35f) * catchUpAmount * 0.3f);
        }
        else if (ahead < -150 && away > 100 && unseen)
        {
            if (catchUpIntensity < 2)
                return;
            catchup = true;
            Help(1.25f, false);
            d.HelpRival(1 + Math.Clamp((-50 - ahead) / 350, 0, 3) * catchUpAmount * 0.66f);
            d.Engine.LimitRival(125);
            if (manager.waypoints is not { Waypoints: { Length: > 0 } course })
                return;
            Vector3 next = course[(newWaypointIndex + 1) % course.Length].Position;
            if (Vector3.Dot(Object.Forward, next - Position) < 0.15f)
                ResetBehindPlayer();
        }
        else
        {
            if (catchUpIntensity >= 2 && away > 150 && ahead < -200 && unseen)
                ResetBehindPlayer();
            Restore();
        }

        void Restore()
        {
            Help(1, true);
            catchup = false;
            d.HelpRival(usual);
        }

        void Help(float strength, bool smooth)
        {
            driver.SmoothPedals(smooth);
            driver.arcader.Living()?.Weigh(driver.preferredArcaderIntensity * strength);
        }
    }

    /// <summary>Moves the rival to the course behind the player, at racing speed, where the player doesn't look.</summary>
    void ResetBehindPlayer()
    {
        if (
            manager is not { playerSecondToLastWaypoint: { } from, playerLastWaypoint: { } to }
            || from == null
            || to == null
            || manager.waypoints is not { } course
            || aiCarController is not { nonStart: false, starting: false, hitPoints: > 30 } driver
            || playerLevel - aiLevel > 1
            || !canReset
            || Camera.Main is not { } camera
            || Angles.Between(camera.Object.Forward, camera.Position - from.Position) >= 90
            || Vector3.Distance(from.Position + driver.gridOffset, manager.playerVectorPosition)
                <= 20
        )
            return;
        int at = Array.IndexOf(course.Waypoints, from);
        if (at < 0 || course.Checkpoints[at] is not { } checkpoint)
            return;
        driver.PutDown(from.Position, checkpoint.maxSpread, 2);
        RigidBody body = drivetrain!.body!;
        Object.LookAt(to.Position);
        body.Velocity = body.AngularVelocity = Vector3.Zero;
        float kmh =
            checkpoint.targetSpeed * Math.Clamp(drivetrain.aiPerfMult, 1, 1.75f)
            + drivetrain.Engine.engineUpgradeLevel * 10;
        if (driver.playerDrivetrain is { } player)
            kmh = Math.Clamp(kmh, 0.7f * 3.6f * player.velo, 1.2f * 3.6f * player.velo);
        body.AddForce(Object.Forward * (kmh / 3.6f), ForceKind.VelocityChange);
        driver.vehicleInfo!.Moved();
        driver.DriveOn(from, to);
        lastRecordedWaypointTransform = from;
        oldWaypointIndex = Array.IndexOf(course.Waypoints, to);
        if (oldWaypointIndex < finalWaypointOfLapIndex)
            currentLap = manager.playerLap;
        StopRoutine(resetTimer);
        resetTimer = StartRoutine(ResetTimer());
    }

    IEnumerator ResetTimer()
    {
        canReset = false;
        yield return Wait.Seconds(5);
        canReset = true;
    }

    /// <summary>While catch-up help is on, pushes the rival forwards a little, presses it down and damps its tumbling.</summary>
    protected override void OnPhysicsStep()
    {
        if (!catchup || drivetrain == null)
            return;
        RigidBody body = drivetrain!.body!;
        float velo = drivetrain.velo;
        Vector3 push = Object.Up * (-0.3f * velo);
        if (drivetrain.throttle > 0.9f)
            push += Object.Forward * (2 * aiCarController!.throttle);
        body.AddForce(push, ForceKind.Acceleration);
        Vector3 turning = body.AngularVelocity;
        body.AddTorque(
            new Vector3(turning.X, 0, turning.Z) * (-0.3f * velo),
            ForceKind.Acceleration
        );
    }
}
