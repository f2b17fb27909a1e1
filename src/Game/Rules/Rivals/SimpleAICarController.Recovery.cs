using System.Collections;

namespace Vostrane.Game;

/// <summary>Frees a rival that is stuck, lies on its side or has an obstacle ahead.</summary>
public partial class SimpleAICarController : ITriggerEnter, ITriggerExit
{
    /// <summary>Speed in metres a second below which a vehicle counts as stuck, unless it drives slowly on purpose.</summary>
    const float StuckSpeed = 1.5f;

    /// <summary>
    /// The same in mud, in metres a second: a heavy truck in low range gets through, but no faster than at a walking pace.
    /// Taken for stuck, it would reverse into the mud again.
    /// </summary>
    const float StuckInMud = 0.7f;

    /// <summary>
    /// Seconds for which that also holds behind the mud: there a heavy truck gathers speed slowly, often up a bank.
    /// </summary>
    const float BehindMud = 5;

    /// <summary>
    /// Speed in metres per second below which mud counts as holding a vehicle, which then gets full gas in first gear. A
    /// faster vehicle would slide off the course with that.
    /// </summary>
    const float HeldSpeed = 5;

    /// <summary>
    /// If a vehicle takes longer than this many seconds from one waypoint to the next, it is put back on the course.
    /// </summary>
    const float Patience = 12;

    /// <summary>
    /// A vehicle that is put back on the course is placed on the first ground found below this height, in metres above the
    /// course. Arches and roofs are higher, so it doesn't land on top of them.
    /// </summary>
    const float Headroom = 4;

    /// <summary>Game time at which the last waypoint was reached.</summary>
    double lastProgress;

    /// <summary>Game time at which mud last held the vehicle.</summary>
    double lastBogged = double.NegativeInfinity;

    public bool crashed { get; private set; }
    bool crashReverse;
    bool pushesOn;
    Routine? freeing;

    /// <summary>True while a routine is already counting how long the vehicle has stood still.</summary>
    bool resetCoroutine;
    Routine? resetCo;

    /// <summary>Seconds for which the vehicle has stood still.</summary>
    float counter;

    // How the rival drives round an obstacle ahead. needToVeerLeft, needToVeerRight: the side on which he passes it. veering:
    // whether he has begun to. The other fields tell what the obstacle is, and where.
    bool needToVeerLeft;
    bool needToVeerRight;
    bool veering;
    GameObject? obstacle;
    float distanceToObstacle;
    float obstacleDot;
    public float veeringAmount { get; private set; }

    bool IsBogged => drivetrain!.mudding && drivetrain.velo < HeldSpeed;

    /// <summary>
    /// True while a rival stands, starts or is bogged down. Traction and stability control are off then, because they would
    /// take the power that moves it.
    /// </summary>
    bool spinsFreely;
    protected override bool SpinsFreely => spinsFreely;

    void EvaluateCrash()
    {
        Drivetrain d = drivetrain!;
        float speed = body!.Velocity.Length();
        // A slow vehicle in mud doesn't count as stuck at once, because getting through takes time. It does when half the
        // time has passed in which it should reach the next waypoint.
        bool wades = IsBogged && Clock.Time - lastProgress < Patience / 2;
        if (IsBogged)
            lastBogged = Clock.Time;
        bool comesOutOfMud = Clock.Time - lastBogged < BehindMud;
        if (deadCar || isThere || HasArrived || wades || waitToStart || nonStart || starting)
            spinsFreely = true;
        else
        {
            spinsFreely = false;
            if (speed >= (comesOutOfMud ? StuckInMud : StuckSpeed) || overtaking.Crawls)
            {
                crashed = false;
                // In mud the drivetrain chooses the range itself, and a vehicle that creeps out of it stays in low range.
                if (!IsBogged && speed >= StuckSpeed)
                    d.Gearbox.SetRange(false);
                ResetGrip();
                StopRoutine(resetCo);
                resetCoroutine = false;
            }
            else if (!resetCoroutine)
            {
                d.Gearbox.SetRange(crashed = true);
                counter = 0;
                resetCo = StartRoutine(WaitToReset());
            }
        }
        if (IsBogged)
            spinsFreely = true;
        if (speed <= 2.5f || crashReverse)
            return;
        crashed = false;
        ResetGrip();
    }

    /// <summary>
    /// Seconds after which a stuck rival is moved even though the player could see it, if it is at least this many metres away. It
    /// would seem to wait for him otherwise.
    /// </summary>
    const float TooLong = 15;
    const float FarOff = 40;

    /// <summary>Whether the vehicle may be moved after it has been stuck for so many seconds.</summary>
    bool MayBeMoved(double stuck) =>
        tracker is { } seen && (seen.IsOutOfSight || stuck > TooLong && seen.FromPlayer > FarOff);

    /// <summary>
    /// Puts a rival back on the course if it has reached no waypoint for some time and is out of sight. This also catches a
    /// vehicle that rocks to and fro and so never stands still.
    /// </summary>
    void WatchProgress()
    {
        if (waitToStart || nonStart || deadCar || isThere || HasArrived)
            lastProgress = Clock.Time;
        else if (Clock.Time - lastProgress is var stuck && stuck > Patience && MayBeMoved(stuck))
            Reset(false);
    }

    void ResetGrip() => SetGrip(null);

    void SetGrip(float? factor)
    {
        foreach (Wheel wheel in allWheels)
            wheel.Grip.lentGrip = factor;
    }

    /// <summary>
    /// Backs a stuck vehicle out after two seconds, and puts it back on the course after six, unless the player would see it.
    /// </summary>
    IEnumerator WaitToReset()
    {
        for (bool first = true; ; first = false)
        {
            if (!first)
                counter += 0.2f;
            if (counter > 2 && !crashReverse && !pushesOn)
                freeing = StartRoutine(CrashReverse());
            if (counter > 6 && MayBeMoved(counter))
                Reset(false);
            if (counter > 8 && derbyMode)
                ReturnToFight();
            if (!crashed)
                break;
            SetGrip(1.6f);
            drivetrain!.Gearbox.SetRange(resetCoroutine = true);
            yield return Wait.Seconds(0.2f);
        }
        drivetrain!.Gearbox.SetRange(resetCoroutine = false);
        ResetGrip();
    }

    IEnumerator CrashReverse()
    {
        crashReverse = true;
        (double since, Vector3 from) = (Clock.Time, Position);
        yield return Wait.Until(() => HasBackedOff(since, from));
        crashReverse = false;
        // After reversing, the vehicle drives forwards, in case an obstacle behind it blocks it too.
        freeing = StartRoutine(PushOn());
    }

    /// <summary>Drives forwards for three seconds, wherever the target is.</summary>
    IEnumerator PushOn()
    {
        (needReverse, pushesOn) = (false, true);
        yield return Wait.Seconds(3);
        pushesOn = false;
    }

    /// <summary>Puts the vehicle back at the last waypoint that it passed. In a derby this happens only with <c>force</c>.</summary>
    public override void Reset(bool force)
    {
        counter = 0;
        lastProgress = Clock.Time;
        if (derbyMode && !force || prevTarget == null)
            return;
        // Stops the attempt to back out, or the vehicle would reverse off the course again.
        StopRoutine(freeing);
        crashReverse = pushesOn = needReverse = false;
        if (tracker is { manager: { waypoints: { } course } standings })
        {
            int at = Math.Max(0, Array.IndexOf(course.Waypoints, prevTarget));
            // Goes back to an earlier waypoint if other vehicles stand at this one.
            while (
                at > 0
                && (IsBeyondGate(course.Waypoints[at]) || IsTaken(course.Waypoints[at], standings))
            )
                at--;
            PutDown(
                course.Waypoints[at].Position,
                course.Checkpoints[at] is { } checkpoint ? checkpoint.maxSpread : 1,
                0
            );
        }
        else
            PutDown(prevTarget!.Position, 1, 0);
        if (currentTarget != null)
            Object.LookAt(currentTarget!.Position);
        body!.Velocity = body.AngularVelocity = Vector3.Zero;
        vehicleInfo!.Moved();
    }

    /// <summary>
    /// Whether a waypoint lies beyond the trigger that the vehicle must cross next. On fast stretches triggers stand well
    /// before their waypoints, so a vehicle put down at this waypoint would never cross that trigger.
    /// </summary>
    bool IsBeyondGate(GameObject place) =>
        currentTargetCheckpoint.Living()?.Get<BoxCollider>() is { } gate
        && gate.Object.InverseTransformPoint(place.Position).Z > gate.Centre.Z;

    bool IsTaken(GameObject place, RaceManager standings)
    {
        foreach (CarTracker? other in standings.allCars)
            if (
                other != null
                && other != tracker
                && Vector3.Distance(other!.Position, place.Position) < 7
            )
                return true;
        return false;
    }

    /// <summary>
    /// Places the vehicle on the ground near a waypoint. It is shifted from there by its offset on the starting grid,
    /// multiplied by <c>spread</c>. A radius above 0 searches for ground of that width, so that the vehicle isn't put on a
    /// ledge.
    /// </summary>
    public void PutDown(Vector3 waypoint, float spread, float radius)
    {
        Vector3 beside = waypoint + gridOffset * spread;
        // Look for the ground from a low height first: from high up, the vehicle would land on top of an arch or a roof.
        bool isGround =
            LookDown(beside, Headroom, radius, out Hit hit)
            || LookDown(beside, 40, radius, out hit);
        Position = isGround ? hit.Point + Vector3.UnitY : waypoint + gridOffset;
    }

    bool LookDown(Vector3 place, float from, float radius, out Hit hit)
    {
        Vector3 above = place + new Vector3(0, from, 0);
        return radius > 0
            ? Physics.SphereCast(
                above,
                radius,
                -Vector3.UnitY,
                100,
                GroundKinds.LayerMask,
                out hit,
                body
            )
            : Physics.RayCast(above, -Vector3.UnitY, 100, GroundKinds.LayerMask, out hit, body);
    }

    /// <summary>
    /// Steers a tilted vehicle towards the side on which it leans, so that its raised wheels come down again.
    /// </summary>
    void RecoverFromRoll(ref float steer)
    {
        // Roll angle in degrees, from 0 to 360; below 180 the right side is up.
        float roll = Object.LocalEulerAngles.Z;
        float wanted;
        if (roll is > 10 and < 170 && HangsInAir(static axle => axle.rightWheel))
            wanted = -1;
        else if (roll is > 190 and < 350 && HangsInAir(static axle => axle.leftWheel))
            wanted = 1;
        else
            return;
        steer += (wanted - steer) * 0.1f;
    }

    bool HangsInAir(Func<Axle, Wheel?> side) =>
        side(axles!.frontAxle) is { onGroundDown: false }
        && side(axles.rearAxle) is { onGroundDown: false };

    /// <summary>Notes an obstacle or vehicle that has entered the trigger box ahead.</summary>
    public void OnTriggerEnter(Collider other)
    {
        // Ignores triggers: the box ahead of another rival, or water, is nothing to drive round.
        if (derbyMode || other.IsTrigger)
            return;
        if (IsObstacle(other))
        {
            obstacle = other.Object;
            float aside = Object.InverseTransformPoint(obstacle.Position).X;
            if (aside == 0)
                return;
            (needToVeerLeft, needToVeerRight) = (aside > 0, aside < 0);
        }
        else if (VehicleOf(other) is { } vehicle)
        {
            obstacle = other.Object;
            float aside = Object.InverseTransformPoint(vehicle.Position).X;
            if (needToVeerRight || aside <= 0)
            {
                if (needToVeerLeft && aside >= 0)
                    return;
                needToVeerRight = true;
            }
            else
                needToVeerLeft = true;
        }
        else
            return;
        // Each collider of a vehicle reports its contact, but the rival starts to drive round the vehicle only once.
        if (!veering)
            StartRoutine(VeeringTimer());
    }

    public void OnTriggerExit(Collider other)
    {
        if (!derbyMode && !other.IsTrigger && (IsObstacle(other) || VehicleOf(other) is not null))
            needToVeerLeft = needToVeerRight = false;
    }

    /// <summary>Whether a collider belongs to an object tagged as an obstacle; the tag may be on one of its parents.</summary>
    static bool IsObstacle(Collider collider)
    {
        for (GameObject? thing = collider.Object; thing != null; thing = thing!.Parent)
            if (thing!.Tag == "Obstacle")
                return true;
        return false;
    }

    static RigidBody? VehicleOf(Collider collider) =>
        collider.Body is { Object.Tag: "Car" or "AiCar" } vehicle ? vehicle : null;

    IEnumerator VeeringTimer()
    {
        veering = true;
        yield return Wait.Seconds(2);
        veering = needToVeerLeft = needToVeerRight = false;
    }

    float CalcVeering()
    {
        if (currentTargetCheckpoint is { maxSpread: 0 })
            return StayInLine();
        Vector3 way = obstacle!.Position - Position;
        obstacleDot = Maths.Clamp01(Vector3.Dot(Object.Forward, Maths.Normal(way)));
        distanceToObstacle = way.Length();
        return veeringAmount =
            Maths.Clamp01((10 - distanceToObstacle) * 0.1f) * obstacleDot * Gentleness;
    }

    /// <summary>
    /// Brakes behind another vehicle where there is no room to pass. Returns 0, so that the rival doesn't steer to the side.
    /// </summary>
    float StayInLine()
    {
        Vector3 way = obstacle!.Position - Position;
        if (way.Length() < 9 && Vector3.Dot(Object.Forward, Maths.Normal(way)) > 0.7f)
            slowing = MathF.Max(slowing, 0.5f);
        return 0;
    }
}
