using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

public sealed partial class RigidBody
{
    /// <summary>The greatest speed in metres a second, beyond anything that drives or falls.</summary>
    const float MaxVelocity = 400;

    // Whether game code has added forces or impulses since the last physics step. The next step applies them.
    [NotCopied]
    bool isPushed;

    [NotCopied]
    Vector3 force,
        acceleration,
        velocityChange,
        torque,
        angularAcceleration,
        angularImpulse,
        angularChange;

    /// <summary>Velocity of the body, used while it isn't in the simulation.</summary>
    Vector3 velocity,
        angularVelocity;

    /// <summary>
    /// Velocity before the last physics step. Contacts need it: it tells how fast objects collided, not how fast they parted.
    /// </summary>
    [NotCopied]
    Vector3 earlierVelocity,
        earlierAngularVelocity,
        earlierCentre;

    /// <summary>The velocity of the centre of mass, in the world's axes.</summary>
    public Vector3 Velocity
    {
        get => raw is null ? velocity : raw.Data.Velocity;
        set
        {
            if (raw is null)
                velocity = value;
            else if (!kinematic)
                raw.Velocity = value;
        }
    }

    /// <summary>The angular velocity in the world, in radians per second.</summary>
    public Vector3 AngularVelocity
    {
        get => raw is null ? angularVelocity : raw.Data.AngularVelocity;
        set
        {
            if (raw is null)
                angularVelocity = value;
            else if (!kinematic)
                raw.AngularVelocity = value;
        }
    }

    /// <summary>The velocity of the body at a point in the world.</summary>
    public Vector3 PointVelocity(Vector3 worldPoint) =>
        Velocity + Vector3.Cross(AngularVelocity, worldPoint - WorldCentreOfMass);

    /// <summary>Pushes the body at its centre of mass. All pushes are added up and act in the next physics step.</summary>
    public void AddForce(Vector3 force, ForceKind kind = ForceKind.Force)
    {
        NotePush(force);
        switch (kind)
        {
            case ForceKind.Force:
                this.force += force;
                break;
            case ForceKind.Acceleration:
                acceleration += force;
                break;
            case ForceKind.Impulse:
                velocityChange += force / mass;
                break;
            case ForceKind.VelocityChange:
                velocityChange += force;
                break;
        }
    }

    /// <summary>Pushes the body at a point in the world, which also makes it rotate.</summary>
    public void AddForceAt(Vector3 force, Vector3 worldPoint, ForceKind kind = ForceKind.Force)
    {
        AddForce(force, kind);
        if (kind is ForceKind.Acceleration or ForceKind.VelocityChange)
            force *= mass;
        Vector3 moment = Vector3.Cross(worldPoint - WorldCentreOfMass, force);
        if (kind is ForceKind.Force or ForceKind.Acceleration)
            torque += moment;
        else
            angularImpulse += moment;
    }

    public void AddTorque(Vector3 torque, ForceKind kind = ForceKind.Force)
    {
        NotePush(torque);
        switch (kind)
        {
            case ForceKind.Force:
                this.torque += torque;
                break;
            case ForceKind.Acceleration:
                angularAcceleration += torque;
                break;
            case ForceKind.Impulse:
                angularImpulse += torque;
                break;
            case ForceKind.VelocityChange:
                angularChange += torque;
                break;
        }
    }

    void NotePush(Vector3 push)
    {
        if (isPushed || push == default)
            return;
        isPushed = true;
        if (raw is not null)
            Simulation.Stir(this);
    }

    /// <summary>Adds a torque about the body's own axes.</summary>
    public void AddLocalTorque(Vector3 torque, ForceKind kind = ForceKind.Force) =>
        AddTorque(Vector3.Transform(torque, Rotation), kind);

    /// <summary>
    /// How far a fast body moves in one physics step; zero for bodies that aren't <see cref="Continuous"/>. The simulation
    /// also tests the space along this way, so that the body doesn't pass through thin objects.
    /// </summary>
    internal Vector3 Ahead =>
        Continuous && !kinematic && raw is not null ? Velocity * Clock.FixedStep : default;

    internal void BeforeSimulation(float seconds)
    {
        // Bodies pushed by game code are kept awake. A vehicle that fell asleep on its springs would sink, wake up and
        // tremble.
        if (isPushed && !kinematic)
            WakeUp();
        if (isCarried)
            Carry(seconds);
        ref RigidBodyData data = ref raw!.Data;
        earlierVelocity = data.Velocity;
        earlierAngularVelocity = data.AngularVelocity;
        earlierCentre = data.Position;
    }

    /// <summary>How fast a point of the body moved before the last physics step.</summary>
    internal Vector3 EarlierPointVelocity(Vector3 worldPoint) =>
        earlierVelocity + Vector3.Cross(earlierAngularVelocity, worldPoint - earlierCentre);

    /// <summary>
    /// Changes the body's velocity by gravity, by the forces and impulses that game code has added, and by drag. This is done
    /// right before contacts and joints are solved.
    /// </summary>
    internal void Push(float seconds)
    {
        ref RigidBodyData data = ref raw!.Data;
        if (data.MotionType != MotionType.Dynamic || !data.IsActive || isDozing)
            return;
        Vector3 v = data.Velocity;
        Vector3 w = data.AngularVelocity;
        if (UseGravity)
            v += Simulation.Gravity * seconds;
        if (isPushed)
        {
            v += (force / mass + acceleration) * seconds + velocityChange;
            w +=
                (Vector3)
                    JVector.Transform(torque * seconds + angularImpulse, data.InverseInertiaWorld)
                + angularAcceleration * seconds
                + angularChange;
            ClearPushes();
        }
        v *= MathF.Max(0, 1 - Drag * seconds);
        w *= MathF.Max(0, 1 - AngularDrag * seconds);
        float spin = w.LengthSquared();
        if (spin > MaxAngularVelocity * MaxAngularVelocity)
            w *= MaxAngularVelocity / MathF.Sqrt(spin);
        // Velocities that are NaN or infinite must be removed, as they would spread to every touching body.
        if (!float.IsFinite(v.LengthSquared() + w.LengthSquared()))
        {
            Log.Error($"The body '{Name}' was pushed with something that is no number");
            v = w = default;
        }
        data.Velocity = v;
        data.AngularVelocity = w;
    }

    /// <summary>Limits a body's speed, as joints that can't be satisfied would accelerate it without end.</summary>
    void LimitSpeed(ref RigidBodyData data)
    {
        float speed = data.Velocity.LengthSquared();
        if (speed > MaxVelocity * MaxVelocity)
            data.Velocity *= MaxVelocity / MathF.Sqrt(speed);
        float spin = data.AngularVelocity.LengthSquared();
        if (spin > MaxAngularVelocity * MaxAngularVelocity)
            data.AngularVelocity *= MaxAngularVelocity / MathF.Sqrt(spin);
    }

    void ClearPushes()
    {
        isPushed = false;
        force = acceleration = velocityChange = default;
        torque = angularAcceleration = angularImpulse = angularChange = default;
    }
}
