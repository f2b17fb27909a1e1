namespace Vostrane.Game;

/// <summary>Leans a motorbike into its turns: the rider moves his weight to the inside, as far as the steering asks for.</summary>
public sealed class MotorbikeController : Component
{
    /// <summary>
    /// Limits beyond which the motorbike has fallen over. Fallen is its greatest lean in degrees. Upright is the least upward
    /// part of its up direction, which is 1 when it stands straight.
    /// </summary>
    const float Fallen = 120;
    const float Upright = 0.3f;

    /// <summary>Steering angle of the front wheel in degrees at walking pace.</summary>
    const float MaxSteerAngle = 30;

    // Spring that keeps the motorbike upright, in newton metres for each radian, and its damper. They stand for the
    // turning wheels and the rider's small corrections.
    const float Balance = 12000;
    const float BalanceDamper = 2200;

    /// <summary>
    /// How hard the motorbike is to lean: torque in newton metres, from the rider's shifted weight, that leans it by one
    /// radian.
    /// </summary>
    const float Give = 1100;

    /// <summary>Greatest lean in degrees by speed in metres a second. A faster turn needs more of it.</summary>
    public Curve maxLeanAngleCurve = Curve.Through((0, 0), (2, 8), (4, 24), (8, 29), (40, 29));

    /// <summary>
    /// Height of the rider's centre of mass, by its position from left (0) to right (1). 1 is the normal height; lower values
    /// mean that he ducks while he hangs off to a side.
    /// </summary>
    public Curve leanHeightCurve = Curve.Through((0, 0.6f), (0.5f, 1), (1, 0.6f));

    /// <summary>Fraction of the full steering angle that is available, by speed in metres a second.</summary>
    public Curve wheelSteerCurve = Curve.Through(
        (0, 1),
        (3, 0.9f),
        (5, 0.53f),
        (8, 0.21f),
        (12, 0.094f),
        (16, 0.053f),
        (30, 0.015f)
    );

    // Gains of the PID controller that moves the rider's weight to the side until the motorbike leans as wanted.
    [LevelValue]
    float leanPIDCoefficient = 1;

    [LevelValue]
    float kP = 1;

    [LevelValue]
    float kI = 0.1f;

    [LevelValue]
    float kD = 0.01f;
    float integral;
    float previousError;

    /// <summary>Greatest distance in metres that the rider's weight moves, to the side and down.</summary>
    [LevelValue]
    float maxAffectorX = 0.75f;

    [LevelValue]
    float maxAffectorY = 0.5f;

    /// <summary>
    /// How fast the rider shifts his weight: the fraction of the way to the wanted position that it moves in a second.
    /// </summary>
    [LevelValue]
    float leanLerpFactor = 0.5f;

    RigidBody rb = null!;
    MassAffector massAffector = null!;
    Vector3 defaultMassAffectorPos;
    float prevAffectorX;
    float prevAffectorY;
    WheelCollider front = null!;
    WheelCollider rear = null!;
    GameObject fork = null!;
    GameObject rider = null!;
    Quaternion forkStraight;

    /// <summary>
    /// What the rider wants: steering from -1 (full left) to 1 (full right), and a speed in metres a second (wantedSpeed).
    /// </summary>
    public float steering;
    public float wantedSpeed;

    /// <summary>Current lean in degrees to the right.</summary>
    public float currentLeanAngle { get; private set; }

    protected override void OnCreated()
    {
        rb = Get<RigidBody>()!;
        massAffector = GetInChildren<MassAffector>()!;
        defaultMassAffectorPos = massAffector.Object.LocalPosition;
        prevAffectorY = defaultMassAffectorPos.Y;
        (front, rear) = (
            Object.Find("SpringF")!.Get<WheelCollider>()!,
            Object.Find("SpringR")!.Get<WheelCollider>()!
        );
        (fork, rider) = (Object.Find("Fork")!, Object.Find("Rider")!);
        forkStraight = fork.LocalRotation;
    }

    public bool CanLean() =>
        MathF.Abs(currentLeanAngle) <= Fallen && Object.Up.Y >= Upright && rear.IsGrounded;

    /// <summary>
    /// Steering from -1 to 1 that takes the motorbike round a circle. The curvature is 1 divided by the circle's radius in
    /// metres.
    /// </summary>
    public float SteeringFor(float curvature)
    {
        float wheelbase = Vector3.Distance(front.Position, rear.Position);
        float most = MaxSteerAngle * wheelSteerCurve.Evaluate(rb.Velocity.Length());
        return Math.Clamp(MathF.Atan(wheelbase * curvature) * Angles.ToDegrees / most, -1, 1);
    }

    protected override void OnPhysicsStep()
    {
        float speed = rb.Velocity.Length();
        front.SteerAngle = MaxSteerAngle * steering * wheelSteerCurve.Evaluate(speed);
        Drive(Vector3.Dot(rb.Velocity, Object.Forward));
        float z = Object.EulerAngles.Z;
        currentLeanAngle = z <= 180 ? -z : 360 - z;
        if (CanLean())
        {
            Lean(maxLeanAngleCurve.Evaluate(speed) * steering);
            KeepBalance();
        }
        else
            Move(
                Vector3.Lerp(
                    massAffector.Object.LocalPosition,
                    defaultMassAffectorPos,
                    Maths.Clamp01(Clock.FixedStep * leanLerpFactor)
                )
            );
    }

    /// <summary>Opens the throttle or brakes, so that the wanted speed is reached within a second or two.</summary>
    void Drive(float speed)
    {
        float push = Math.Clamp((wantedSpeed - speed) * 1.5f, -5, 3.2f) * rb.Mass;
        rear.MotorTorque = MathF.Max(push, 0) * rear.Radius;
        front.BrakeTorque = rear.BrakeTorque = MathF.Max(-push, 0) / 2 * rear.Radius;
    }

    void Lean(float targetLeanAngle)
    {
        float step = Clock.FixedStep;
        float leanError = targetLeanAngle - currentLeanAngle;
        integral += leanError * step;
        float control = kP * leanError + kI * integral + kD * (leanError - previousError) / step;
        float x = Math.Clamp(control * leanPIDCoefficient, -maxAffectorX, maxAffectorX);
        float side = maxAffectorX == 0 ? 0 : Maths.Clamp01((maxAffectorX + x) / (2 * maxAffectorX));
        float y = (leanHeightCurve.Evaluate(side) - 1) * maxAffectorY + defaultMassAffectorPos.Y;
        // The rider comes back to the middle more slowly than he leaves it.
        bool returns =
            x > prevAffectorX ? prevAffectorX < 0 : x < prevAffectorX && prevAffectorX > 0;
        float share = Maths.Clamp01(step * leanLerpFactor * (returns ? 0.25f : 1));
        (prevAffectorX, prevAffectorY) = (
            Maths.Lerp(prevAffectorX, x, share),
            Maths.Lerp(prevAffectorY, y, share)
        );
        Move(new Vector3(prevAffectorX, prevAffectorY, defaultMassAffectorPos.Z));
        previousError = leanError;
    }

    void Move(Vector3 place) => massAffector.Object.LocalPosition = place;

    /// <summary>Holds the motorbike at the lean that the rider's weight asks for.</summary>
    void KeepBalance()
    {
        float aside = massAffector.Object.LocalPosition.X - defaultMassAffectorPos.X;
        float wanted = aside * massAffector.GetMass() * 9.81f / Give;
        float off = currentLeanAngle * Angles.ToRadians - wanted;
        Vector3 ahead = Object.Forward;
        float rolls = Vector3.Dot(rb.AngularVelocity, ahead);
        rb.AddTorque(ahead * (Balance * off - BalanceDamper * rolls));
    }

    protected override void OnFrame()
    {
        fork.LocalRotation = forkStraight * Angles.ToRotation(0, front.SteerAngle, 0);
        rider.LocalEulerAngles = new Vector3(0, 0, -massAffector.Object.LocalPosition.X * 16);
    }
}
