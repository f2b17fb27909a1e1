using System.Collections;

namespace Vostrane.Game;

/// <summary>Steers and drives a rival towards its target.</summary>
public partial class SimpleAICarController
{
    bool needReverse;
    bool needReverseCanChange = true;
    bool handBraking;
    bool braking;
    bool doneBraking;
    bool needBrake;

    /// <summary>Metres to the target.</summary>
    float distanceToTarget;

    /// <summary>Sine of the angle to the target: 0 if it lies straight ahead, 1 if it lies right beside the vehicle.</summary>
    float steerCrossMag;
    float calculatedSteering;
    Vector3 finalTargetPos;

    // wantedSpeed: speed in km/h that the rival aims for now. maxCarSpeed: his top speed. If his target lies sharpTurnAngle
    // degrees to the side, he drives at baseSpeedFactor times his top speed.
    float wantedSpeed;
    float maxCarSpeed = 170;
    float sharpTurnAngle = 60;
    float baseSpeedFactor = 0.3f;
    float maxThrottleInput = 1;

    /// <summary>Steering amount, 0 to 1, from which on the vehicle counts as driving a bend; less only keeps it straight.</summary>
    const float Bend = 0.2f;

    /// <summary>
    /// Speed in metres per second up to which the steering follows the angle to the target. Above it the rival steers less,
    /// because the same steering turns a faster vehicle harder.
    /// </summary>
    const float Calm = 18;

    /// <summary>
    /// Exponent with which a racing rival's steering falls with speed. With more, he corrects so late at top speed that he swings
    /// ever farther from side to side.
    /// </summary>
    const float Gentle = 1.2f;

    const float LeastGas = 0.25f;

    /// <summary>Speed in metres per second above which a rival that reverses in a race gives only little gas.</summary>
    const float Backing = 2.5f;

    /// <summary>
    /// A rival steers by the direction in which its vehicle's nose will point after this many seconds. In races, each
    /// metre per second above <see cref="Calm"/> adds some, because fast vehicles answer more slowly.
    /// </summary>
    const float Turning = 0.3f;
    const float TurningMore = 0.03f;

    /// <summary>
    /// Metres ahead at which a rival aims at least, for each metre per second above <see cref="Calm"/>. A fast vehicle that aims
    /// at a nearer place steers so hard for each metre aside that it swings from side to side.
    /// </summary>
    const float Foreseen = 2.5f;

    /// <summary>
    /// Metres ahead at which a rival aims at most while he drives round a standing vehicle. The next waypoint may be so far
    /// away that he would hardly steer, and stop behind it.
    /// </summary>
    const float RoundOthers = 8;

    /// <summary>
    /// Returns the steering towards the target; positive values steer to the right. It also decides whether the rival
    /// reverses.
    /// </summary>
    float CalculateSteering(GameObject? target)
    {
        if (currentTarget == null || target == null)
            return 0;
        finalTargetPos = chasing ? MeetingPlace(target!) : target!.Position;
        Vector3 way = finalTargetPos - Position;
        if (currentTargetCheckpoint != null)
        {
            float aside = MetresAside();
            Vector3 lane = LaneTo(currentTargetCheckpoint!, aside);
            if (overtaking.GoesRound && way.Length() > RoundOthers)
                way = Maths.Normal(way) * RoundOthers - Object.Right * aside;
            way += lane;
            if (!needReverse)
                way -=
                    Object.Right
                    * (Keep * Math.Clamp(aside - Vector3.Dot(lane, Object.Right), -FarOut, FarOut));
            float least = Foreseen * (cardynamics!.velo - Calm);
            if (!needReverse && way.Length() < least)
                way += target.Forward * (least - way.Length());
        }
        distanceToTarget = followPlayerMode
            ? Vector3.Distance(Position, target.Position)
            : way.Length();
        Vector3 direction = Maths.Normal(way);
        Vector3 forward = Object.Forward;
        DecideReverse(Vector3.Dot(direction, forward), forward);
        // In a derby the vehicle only brakes while it still rolls forwards, or it would never get away from others.
        bool rolls = derbyMode ? Vector3.Dot(body!.Velocity, forward) > 1 : cardynamics!.velo > 1;
        if (!braking && !doneBraking && needReverse && rolls)
            StartRoutine(BrakeForASecond());
        // Steer by where the vehicle's nose will point in a moment. Using its present direction reacts too late and makes the
        // vehicle weave.
        float soon =
            Turning + (IsRacing ? TurningMore * MathF.Max(cardynamics!.velo - Calm, 0) : 0);
        Vector3 nose = needReverse
            ? forward
            : Maths.Normal(forward + Vector3.Cross(body!.AngularVelocity, forward) * soon);
        Vector3 across = Vector3.Cross(direction, nose);
        steerCrossMag = across.Length();
        if (steerCrossMag < 0.5f || drivetrain!.velo < 5)
            handBraking = false;
        float drift =
            drivetrain!.Differentials.slipRatio < 0.3f || steerCrossMag < Bend
                ? 0
                : Maths.Clamp01(cardynamics!.velo * 0.03f);
        float side = (needReverse ? 1 : -1) * Maths.Normal(across).Y;
        calculatedSteering = steerCrossMag * side;
        if (needReverse)
            return side;
        float steer = (steerCrossMag + drift) * side;
        if (IsRacing)
            return steer * Gentleness;
        float calm = Calm / MathF.Max(cardynamics!.velo, Calm);
        return steer * calm * calm;
    }

    /// <summary>Factor on a racing rival's steering at the present speed: 1 up to <see cref="Calm"/>, less above it.</summary>
    float Gentleness => MathF.Pow(Calm / MathF.Max(cardynamics!.velo, Calm), Gentle);

    /// <summary>Whether the rival follows a race's course.</summary>
    bool IsRacing => !derbyMode && currentTargetCheckpoint != null;

    /// <summary>Most seconds that a rival in a derby looks ahead when he works out where he will meet his target.</summary>
    const float Foresight = 2;

    /// <summary>
    /// Place where the target will be when this vehicle gets there. A target that is turning is expected to go on turning, or
    /// one could drive in circles and would never be hit. Whoever comes from behind is met where he is: aiming ahead of him, this
    /// vehicle would run from him.
    /// </summary>
    Vector3 MeetingPlace(GameObject target)
    {
        if (target.Get<RigidBody>() is not { } prey)
            return target.Position;
        float speed = MathF.Max(body!.Velocity.Length(), 5);
        float time = MathF.Min(Vector3.Distance(Position, target.Position) / speed, Foresight);
        Quaternion turn = Quaternion.CreateFromAxisAngle(
            Vector3.UnitY,
            prey.AngularVelocity.Y * time / 2
        );
        Vector3 meeting = target.Position + Vector3.Transform(prey.Velocity, turn) * time;
        return Vector3.Dot(meeting - Position, target.Position - Position) < 0
            ? target.Position
            : meeting;
    }

    /// <summary>Distance in metres to a target beside or behind a vehicle that it can reach by turning round.</summary>
    const float TurningRoom = 12;

    void DecideReverse(float ahead, Vector3 forward)
    {
        if (crashReverse)
        {
            body!.AddForce(forward * -0.05f, ForceKind.VelocityChange);
            needReverse = true;
        }
        else if (!needReverseCanChange || pushesOn)
            return;
        else if (derbyMode)
            // A fast vehicle turns round instead, if it has room: only speed does damage.
            needReverse = needReverse
                ? ahead < 0.7f
                : ahead < 0.4f && (distanceToTarget < TurningRoom || drivetrain!.velo < Backing);
        else
            needReverse = ahead < (needReverse ? 0.75f : -0.1f);
        StartRoutine(NeedReverseChanged());
    }

    IEnumerator NeedReverseChanged()
    {
        needReverseCanChange = false;
        yield return Wait.Seconds(2);
        needReverseCanChange = true;
    }

    IEnumerator BrakeForASecond()
    {
        braking = true;
        yield return Wait.Seconds(0.2f);
        braking = false;
        doneBraking = true;
        yield return Wait.Seconds(0.75f);
        doneBraking = false;
    }

    /// <summary>
    /// Speed in metres a second from which on the handbrake makes a vehicle slide round a bend; it would only stop a slower one.
    /// </summary>
    const float SlidingSpeed = 9;

    /// <summary>Uses the handbrake for a bend that is too tight for steering alone.</summary>
    public void HandBrake()
    {
        if (drivetrain!.velo > SlidingSpeed)
            StartRoutine(HandbrakeTurn());
    }

    IEnumerator HandbrakeTurn()
    {
        yield return Wait.Seconds(0.3f);
        handBraking = true;
        yield return Wait.Seconds(1.6f);
        handBraking = false;
    }

    /// <summary>Speed in km/h for the angle to the next waypoint: the larger the angle, the slower.</summary>
    float CalculateTargetSpeed(GameObject nextCheckpointTransform) =>
        SpeedForAngle(Angles.Between(nextCheckpointTransform.Position - Position, Object.Forward));

    float SpeedForAngle(float angle) =>
        angle < 1
            ? maxCarSpeed
            : maxCarSpeed * (1 - angle / sharpTurnAngle * (1 - baseSpeedFactor));

    float CalculateThrottle(GameObject? target)
    {
        needBrake = false;
        bool lifts = false;
        slowing = 0;
        float wanted = throttle;
        if (needReverse)
            // Reverses slowly in a race. A vehicle that reverses fast with full steering turns too far, and has to start
            // again.
            wanted =
                derbyMode || drivetrain!.velo < Backing ? wanted + slowFactor * 0.5f : LeastGas;
        else
        {
            float kmh = body!.Velocity.Length() * 3.6f;
            if (currentTargetCheckpoint != null && target != null)
            {
                nerves.Step();
                float pace = CalculatePace();
                wantedSpeed = MathF.Min(CalculateTargetSpeed(target!), pace);
                // Brake lights on a straight would look as if the rival waited for somebody.
                lifts = kmh > Pace.OnStraights;
                // Behind another vehicle the rival brakes without any tolerance, or it would come so close that it fills the
                // player's view.
                float slack = overtaking.Follows ? 0 : Slack;
                slowing = Maths.Clamp01((kmh - pace - slack) * Press);
            }
            else if (followPlayerMode)
            {
                float ahead = leader == null ? 0 : leader!.Velocity.Length();
                wantedSpeed = ahead * 3.6f + distanceToTarget * 0.5f;
                drivetrain!.HelpRival(1);
            }
            else
                wantedSpeed = TurnsRound ? RoundTurn : 100;
            if (kmh < wantedSpeed && !lifts)
                wanted += followPlayerMode ? 0.1f : slowFactor * 0.5f;
            else
            {
                wanted -= 0.3f;
                needBrake = slowing == 0 && kmh > wantedSpeed + (followPlayerMode ? 0 : 10);
            }
        }
        float gas = MathF.Min(Math.Clamp(wanted, LeastGas, 1), maxThrottleInput);
        if (nerves.MissesGear || lifts)
            gas = 0;
        gas += AiThrottleForCorner();
        // Limits the gas while braking for a bend. Otherwise the engine would push the vehicle straight on.
        return slowing > 0 ? MathF.Min(gas, LeastGas) : gas;
    }

    /// <summary>Returns how much to change the gas in a bend: the more the vehicle turns and its tyres slide, the less gas.</summary>
    float AiThrottleForCorner()
    {
        float turning = MathF.Abs(calculatedSteering);
        if (turning <= Bend)
            return 0;
        float slide = 0;
        foreach (Wheel wheel in allWheels)
            slide += wheel.lateralSlip;
        float hold = Math.Clamp(1 - MathF.Abs(slide / allWheels.Length), -1, 1);
        return MathF.Abs(hold) - turning;
    }
}
