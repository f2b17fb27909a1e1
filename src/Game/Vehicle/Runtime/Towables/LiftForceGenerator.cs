namespace Vostrane.Game;

/// <summary>
/// Lets an object on wheels fly once it is fast enough: lift grows with its speed, and its nose turns into the direction of
/// travel.
/// </summary>
public sealed class LiftForceGenerator : Component
{
    /// <summary>Speed in metres a second at which lift starts; it is greatest at twice that speed.</summary>
    [LevelValue]
    public float takeoffSpeed { get; private set; } = 83.3f;

    /// <summary>Greatest lift force in newtons.</summary>
    [LevelValue]
    public float maxLiftForce { get; private set; } = 1558296;

    /// <summary>Propeller, which turns about its own x axis.</summary>
    [LevelValue]
    public GameObject? spinny { get; private set; }

    /// <summary>
    /// Time in seconds over which the nose turns into the direction of travel: after this time, about a third of the angle is
    /// left.
    /// </summary>
    [LevelValue]
    float rotationSmoothTime = 2;

    /// <summary>
    /// Speed in metres a second to which <see cref="ForceForwardSpeed"/> accelerates the object, and the seconds that this
    /// takes.
    /// </summary>
    [LevelValue]
    float speedToForce = 80;

    [LevelValue]
    float timeToFullSpeed = 5;

    RigidBody rb = null!;
    VehicleOptimization optimization = null!;
    public float currentSpeed { get; private set; }
    public bool forcingForwardSpeed { get; private set; }
    double accelerationStartTime;
    Vector3 initialVelocity;

    protected override void OnFirstFrame()
    {
        rb = Get<RigidBody>()!;
        optimization = Get<VehicleOptimization>()!;
    }

    /// <summary>Begins to accelerate to full speed along the nose.</summary>
    public void ForceForwardSpeed() =>
        (forcingForwardSpeed, accelerationStartTime, initialVelocity) = (
            true,
            Clock.StepTime,
            rb.Velocity
        );

    protected override void OnPhysicsStep()
    {
        if (rb == null || !optimization.awake)
            return;
        currentSpeed = rb.Velocity.Length();
        if (currentSpeed >= takeoffSpeed)
            rb.AddForce(
                Object.Up
                    * (Maths.Clamp01((currentSpeed - takeoffSpeed) / takeoffSpeed) * maxLiftForce)
            );
        if (currentSpeed > takeoffSpeed * 0.5f && currentSpeed > 0.00001f)
            rb.Rotation = Quaternion.Slerp(
                rb.Rotation,
                Angles.LookRotation(rb.Velocity, Vector3.UnitY),
                Clock.FixedStep / rotationSmoothTime
            );
        if (forcingForwardSpeed)
            Accelerate();
        // The propeller turns faster the faster the aircraft flies.
        if (spinny != null)
            spinny!.Rotate(Vector3.UnitX, -Vector3.Dot(rb.Velocity, Object.Forward));
    }

    void Accelerate()
    {
        float done = Maths.Clamp01(
            (float)(Clock.StepTime - accelerationStartTime) / timeToFullSpeed
        );
        rb.Velocity = Vector3.Lerp(initialVelocity, Object.Forward * speedToForce, done);
        forcingForwardSpeed = done < 1;
    }
}
