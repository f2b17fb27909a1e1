using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Makes an object and the colliders on it and below it one body that forces move.</summary>
public sealed class RigidBody : Component
{
    /// <summary>Kilograms.</summary>
    public float Mass { get; set; } = 1;

    /// <summary>The part of the speed lost each second.</summary>
    public float Drag { get; set; }

    public float AngularDrag { get; set; } = 0.05f;

    /// <summary>In the body's own space. Follows from the colliders until it is set.</summary>
    public Vector3 CentreOfMass { get; set; }

    /// <summary>The principal moments of inertia. They follow from the colliders until they are set.</summary>
    public Vector3 InertiaTensor { get; set; } = Vector3.One;

    /// <summary>Turns the principal axes into the body's own space.</summary>
    public Quaternion InertiaRotation { get; set; } = Quaternion.Identity;

    /// <summary>Of the centre of mass, in the world.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>Radians per second, in the world.</summary>
    public Vector3 AngularVelocity { get; set; }

    /// <summary>Radians per second.</summary>
    public float MaxAngularVelocity { get; set; } = 7;

    /// <summary>Moved by game code only, and pushes others.</summary>
    public bool Kinematic { get; set; }

    public bool UseGravity { get; set; } = true;

    /// <summary>Off: nothing touches the body and no trigger senses it.</summary>
    public bool DetectCollisions { get; set; } = true;

    /// <summary>Keeps a fast body from passing through thin walls.</summary>
    public bool Continuous { get; set; }

    public bool CanSleep { get; set; } = true;

    public bool IsAsleep => throw new NotImplementedException();

    /// <summary>Shows a pose blended between steps in frames.</summary>
    public bool Interpolate { get; set; } = true;

    /// <summary>The physics pose, also while a frame shows a blended one. Setting it is a jump.</summary>
    public new Vector3 Position { get; set; }

    public new Quaternion Rotation { get; set; } = Quaternion.Identity;

    public Vector3 WorldCentreOfMass => throw new NotImplementedException();

    public void WakeUp() => throw new NotImplementedException();

    public void Sleep() => throw new NotImplementedException();

    /// <summary>How fast the body moves at a point of the world.</summary>
    public Vector3 PointVelocity(Vector3 worldPoint) => throw new NotImplementedException();

    /// <summary>Pushes at the centre of mass; forces act in the very next simulation, over its whole step.</summary>
    public void AddForce(Vector3 force, ForceKind kind = ForceKind.Force) =>
        throw new NotImplementedException();

    public void AddForceAt(Vector3 force, Vector3 worldPoint, ForceKind kind = ForceKind.Force) =>
        throw new NotImplementedException();

    public void AddTorque(Vector3 torque, ForceKind kind = ForceKind.Force) =>
        throw new NotImplementedException();

    /// <summary>The same about the body's own axes.</summary>
    public void AddLocalTorque(Vector3 torque, ForceKind kind = ForceKind.Force) =>
        throw new NotImplementedException();
}
