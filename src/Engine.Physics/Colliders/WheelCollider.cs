using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A simple sprung wheel for vehicles without an engine of their own, such as trailers. Its object is at the wheel's centre
/// when the spring is fully compressed; from there the wheel hangs down.
/// </summary>
public sealed class WheelCollider : Component
{
    /// <summary>
    /// Natural frequency of a tyre's spring, in radians per second. With a higher one the physics steps would be too long for
    /// a stable simulation.
    /// </summary>
    const float TyreRate = 28;

    [LevelValue]
    public float Radius { get; set; } = 0.35f;

    /// <summary>The suspension's travel in metres.</summary>
    [LevelValue]
    public float SuspensionDistance { get; set; } = 0.2f;

    /// <summary>Stiffness of the suspension's spring, in newtons per metre.</summary>
    [LevelValue]
    public float Spring { get; set; } = 35000;

    /// <summary>Strength of the suspension's damper, in newton seconds per metre.</summary>
    [LevelValue]
    public float Damper { get; set; } = 3500;

    /// <summary>Driving torque on the wheel, in newton metres.</summary>
    public float MotorTorque { get; set; }
    public float BrakeTorque { get; set; }

    /// <summary>Steering angle in degrees, positive to the right.</summary>
    public float SteerAngle { get; set; }

    /// <summary>
    /// The tyre's grip: the greatest force that it can transfer, as a fraction of the load on the wheel. <see
    /// cref="RollingResistance"/> is a fraction of the load too.
    /// </summary>
    public float Grip { get; set; } = 0.8f;
    public float RollingResistance { get; set; } = 0.03f;

    [NotCopied]
    RigidBody? body;

    [NotCopied]
    Hit ground;

    /// <summary>
    /// How far the wheel's centre is below the object at the moment, in metres. It is 0 when the spring is fully compressed.
    /// </summary>
    float drop;

    /// <summary>The tyre's sideways and lengthwise deformation at the ground, in metres.</summary>
    Vector2 bent;

    /// <summary>How far the wheel has rolled, as an angle in degrees.</summary>
    float turned;

    public bool IsGrounded { get; private set; }

    /// <summary>Returns the point where the wheel touches the ground; false if it is in the air.</summary>
    public bool GetGroundHit(out Hit hit)
    {
        hit = ground;
        return IsGrounded;
    }

    public void GetWorldPose(out Vector3 position, out Quaternion rotation)
    {
        position = Object.Position - Object.Up * drop;
        rotation = Object.Rotation * Angles.ToRotation(0, SteerAngle, 0);
        rotation *= Angles.ToRotation(turned, 0, 0);
    }

    protected internal override void OnPhysicsStep()
    {
        body ??= GetInParents<RigidBody>();
        if (body == null || body.Kinematic || body.IsAsleep)
            return;
        Vector3 up = Object.Up;
        // The ground is searched with a sphere of half the wheel's radius, which still rolls over small stones.
        float ball = Radius / 2;
        IsGrounded = Physics.SphereCast(
            Object.Position,
            ball,
            -up,
            SuspensionDistance + Radius - ball,
            uint.MaxValue,
            out ground,
            body
        );
        if (!IsGrounded)
        {
            (drop, bent) = (SuspensionDistance, default);
            return;
        }
        drop = MathF.Max(0, ground.Distance + ball - Radius);
        Vector3 speed = body.PointVelocity(ground.Point);
        if (ground.Body is { } carrier && carrier != null)
            speed -= carrier.PointVelocity(ground.Point);
        float load = MathF.Max(
            0,
            Spring * (SuspensionDistance - drop) - Damper * Vector3.Dot(speed, up)
        );
        Vector3 ahead = Vector3.Transform(Object.Forward, Angles.AngleAxis(SteerAngle, up));
        ahead = Maths.Normal(ahead - Vector3.Dot(ahead, ground.Normal) * ground.Normal);
        Vector3 aside = Vector3.Cross(ground.Normal, ahead);
        float along = Vector3.Dot(speed, ahead);
        turned = (turned + along * Clock.FixedStep / Radius * Angles.ToDegrees) % 360;
        float hold = Grip * load;
        float rolls = MathF.Min(hold, RollingResistance * load + BrakeTorque / Radius);
        Vector3 push =
            aside * Bend(ref bent.X, Vector3.Dot(speed, aside), Share(load, aside), hold)
            + ahead * (MotorTorque / Radius + Bend(ref bent.Y, along, Share(load, ahead), rolls));
        body.AddForceAt(up * load + push, ground.Point);
    }

    /// <summary>
    /// The mass in kilograms that the tyre's force has to move in a direction. It is less than the mass that rests on the
    /// wheel, because the force also turns the vehicle, which therefore gives way more easily.
    /// </summary>
    /// <param name="load">The suspension's force on the wheel, in newtons.</param>
    /// <param name="way">The direction of the force.</param>
    float Share(float load, Vector3 way)
    {
        Vector3 arm = Vector3.Cross(ground.Point - body!.WorldCentreOfMass, way);
        Vector3 inertia = body.InertiaTensor;
        float least = MathF.Min(inertia.X, MathF.Min(inertia.Y, inertia.Z));
        return load / 9.81f / (1 + body.Mass * arm.LengthSquared() / MathF.Max(least, 1));
    }

    /// <summary>
    /// Static friction: the tyre bends before it slides, so that a parked vehicle stays where it is. Returns the force
    /// against the movement in newtons.
    /// </summary>
    /// <param name="by">How far the tyre is bent, in metres; updated.</param>
    /// <param name="speed">Speed of the contact point, in metres per second.</param>
    /// <param name="mass">The mass that the force has to move.</param>
    /// <param name="most">The force in newtons at which the tyre slides.</param>
    static float Bend(ref float by, float speed, float mass, float most)
    {
        by += speed * Clock.FixedStep;
        float stiffness = TyreRate * TyreRate * mass;
        float force = -stiffness * by - TyreRate * mass * speed;
        if (MathF.Abs(force) <= most)
            return force;
        if (stiffness > 0)
            by = Math.Clamp(by, -most / stiffness, most / stiffness);
        return Math.Clamp(force, -most, most);
    }
}
