using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

public sealed partial class RigidBody
{
    float mass = 1;
    Vector3 centreOfMass;
    Vector3 inertiaTensor = Vector3.One;
    Quaternion inertiaRotation = Quaternion.Identity;
    bool centreIsSet;
    bool inertiaIsSet;

    /// <summary>
    /// Whether the body's mass, centre of mass or inertia may have changed. The new values are passed to the simulation
    /// before the next physics step.
    /// </summary>
    [NotCopied]
    internal bool isStale;

    /// <summary>
    /// The moments of inertia that the body would have with a mass of one kilogram, spread evenly over its colliders. The
    /// actual ones are these times its mass.
    /// </summary>
    [NotCopied]
    Vector3 inertiaOfOne = Vector3.One;

    /// <summary>Whether colliders were added, removed or reshaped since the mass distribution was last calculated.</summary>
    [NotCopied]
    internal bool formChanged = true;

    /// <summary>The body's mass in kilograms.</summary>
    [LevelValue]
    public float Mass
    {
        get => mass;
        set
        {
            value = MathF.Max(value, 1e-3f);
            if (mass == value || float.IsNaN(value))
                return;
            mass = value;
            Simulation.Refresh(this);
        }
    }

    /// <summary>The centre of mass, in metres along the body's own axes. Calculated from the colliders until it is set.</summary>
    public Vector3 CentreOfMass
    {
        get
        {
            Simulation.Sync();
            return centreOfMass;
        }
        set
        {
            Simulation.Sync();
            centreIsSet = true;
            MoveCentre(value);
        }
    }

    /// <summary>The principal moments of inertia. They follow from the colliders until they are set.</summary>
    public Vector3 InertiaTensor
    {
        get
        {
            Simulation.Sync();
            return inertiaTensor;
        }
        set
        {
            inertiaIsSet = true;
            inertiaTensor = Vector3.Max(value, new Vector3(1e-4f));
            Simulation.Refresh(this);
        }
    }

    /// <summary>Rotation from the principal axes of inertia to the body's own axes.</summary>
    public Quaternion InertiaRotation
    {
        get
        {
            Simulation.Sync();
            return inertiaRotation;
        }
        set
        {
            Simulation.Sync();
            inertiaIsSet = true;
            inertiaRotation = value;
            Simulation.Refresh(this);
        }
    }

    public Vector3 WorldCentreOfMass
    {
        get
        {
            Simulation.Sync();
            return raw is null
                ? owner.Position + Vector3.Transform(centreOfMass, owner.Rotation)
                : raw.Data.Position;
        }
    }

    /// <summary>
    /// Passes the body's mass, centre of mass and inertia to the simulation. What game code hasn't set is calculated from the
    /// colliders.
    /// </summary>
    internal void SpreadMass()
    {
        if (raw is null)
            return;
        if (formChanged && !(centreIsSet && inertiaIsSet))
            Measure();
        formChanged = false;
        if (!inertiaIsSet)
            inertiaTensor = Vector3.Max(inertiaOfOne * mass, new Vector3(1e-4f));
        JMatrix axes = JMatrix.CreateFromQuaternion(inertiaRotation);
        JSymmetricMatrix principal = new(
            inertiaTensor.X,
            0,
            0,
            inertiaTensor.Y,
            0,
            inertiaTensor.Z
        );
        raw.SetMassInertia(JSymmetricMatrix.Transform(principal, axes), mass);
    }

    /// <summary>Calculates the centre of mass and inertia from the colliders, all of the same density.</summary>
    void Measure()
    {
        float total = 0;
        Vector3 centre = default;
        JSymmetricMatrix sum = JSymmetricMatrix.Zero;
        foreach (Collider collider in colliders)
        {
            if (collider.part is not { } part || collider.IsTrigger)
                continue;
            part.Weigh(out JSymmetricMatrix inertia, out JVector at, out float weight);
            if (!(weight > 0))
                continue;
            total += weight;
            centre += weight * (Vector3)at;
            sum += inertia;
        }
        if (total <= 0)
        {
            inertiaOfOne = Vector3.One / mass;
            return;
        }
        centre /= total;
        JVector c = centre;
        sum =
            (1 / total) * sum
            - (JSymmetricMatrix.Identity * c.LengthSquared() - JSymmetricMatrix.Outer(c));
        if (!inertiaIsSet)
            (inertiaOfOne, inertiaRotation) = PrincipalAxes.Of(sum);
        if (!centreIsSet)
            MoveCentre(centre);
    }

    /// <summary>
    /// Changes the centre of mass without moving the object or losing contacts. The simulation measures positions from that
    /// point, so its raw data are changed instead of setting a position.
    /// </summary>
    void MoveCentre(Vector3 centre)
    {
        Vector3 shift = centre - centreOfMass;
        if (shift == default)
            return;
        centreOfMass = centre;
        if (raw is null)
            return;
        Simulation.Stir(this);
        ref RigidBodyData data = ref raw.Data;
        Vector3 inWorld = Vector3.Transform(shift, rotation);
        data.Velocity += (JVector)Vector3.Cross(data.AngularVelocity, inWorld);
        data.Position += (JVector)inWorld;
        Simulation.Reanchor(this);
    }
}
