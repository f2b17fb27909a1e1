using System.Numerics;
using Jitter2;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>A collider's convex form at its place on a body or in the world, or one triangle of a mesh.</summary>
sealed class Part
{
    readonly RigidBodyShape form;

    /// <summary>The form's place in the space of the collider's object, which has no scale.</summary>
    readonly Vector3 centre;
    readonly Quaternion turn;

    /// <summary>The box around the form by itself.</summary>
    readonly Bounds own;

    public Collider Owner { get; }

    /// <summary>Names its contacts.</summary>
    public ulong Id { get; } = World.RequestId();

    public PlacedForm Form;

    Vector3 position;
    Quaternion rotation;

    /// <summary>The box around it where it is, as its middle and half its size.</summary>
    public Vector3 Middle;
    public Vector3 Reach;

    public Part(Collider owner, RigidBodyShape form, Vector3 centre, Quaternion turn)
    {
        (Owner, this.form, this.centre, this.turn) = (owner, form, centre, turn);
        form.CalculateBoundingBox(JQuaternion.Identity, JVector.Zero, out JBoundingBox box);
        own = new Bounds(box.Min, box.Max);
        Put(default, Quaternion.Identity);
    }

    /// <summary>Takes the place of the collider's object.</summary>
    public void Put(Vector3 at, Quaternion turned)
    {
        (position, rotation) = (at + Vector3.Transform(centre, turned), turned * turn);
        Form = new PlacedForm(form, position, rotation);
        Axes axes = new(rotation, position);
        Middle = axes.ToWorld(own.Centre);
        Reach = axes.ReachOf(own.Size / 2);
    }

    /// <summary>Its mass, where that lies, and its moments of inertia about the body's origin.</summary>
    public void Weigh(out JSymmetricMatrix inertia, out JVector at, out float weight) =>
        new TransformedShape(
            form,
            position,
            JMatrix.CreateFromQuaternion(rotation)
        ).CalculateMassInertia(out inertia, out at, out weight);
}
