using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>A collider's convex shape with its pose on a body or in the world, or one triangle of a mesh collider.</summary>
sealed class Part
{
    /// <summary>
    /// Margin in metres for the quick tests that precede exact ones, so that a rounding error never excludes a real hit.
    /// </summary>
    const float Rounding = 1e-3f;

    readonly RigidBodyShape form;

    /// <summary>The position at which the shape is attached to the collider's object, before scaling.</summary>
    readonly Vector3 centre;
    readonly Quaternion turn;

    /// <summary>The shape's bounding box before it is scaled, rotated and moved.</summary>
    readonly Bounds own;

    public Collider Owner { get; }

    /// <summary>The part's id in the physics library's contacts.</summary>
    public ulong Id { get; } = World.RequestId();

    public PlacedForm Form;

    Vector3 position;
    Quaternion rotation;

    /// <summary>The factor by which the shape is scaled. At 1 it has the size in which it was made.</summary>
    float size = 1;

    /// <summary>A point inside the shape. A sphere around it with the radius <see cref="radius"/> encloses the whole shape.</summary>
    readonly Vector3 heart;
    readonly float radius;
    public float Radius => size * radius;
    public Vector3 Heart => position + Vector3.Transform(size * heart, rotation);

    /// <summary>
    /// Corners of a box or of a moving body's hull, before it is scaled, rotated and moved. Empty for all other shapes.
    /// </summary>
    public JVector[] Corners { get; }

    /// <summary>Centre of the part's bounding box, on its body or in the world. <see cref="Reach"/> is half the box's size.</summary>
    public Vector3 Middle;
    public Vector3 Reach;

    public Part(Collider owner, RigidBodyShape form, Vector3 centre, Quaternion turn)
    {
        (Owner, this.form, this.centre, this.turn) = (owner, form, centre, turn);
        form.CalculateBoundingBox(JQuaternion.Identity, JVector.Zero, out JBoundingBox box);
        own = new Bounds(box.Min, box.Max);
        form.GetCenter(out JVector midst);
        heart = midst;
        radius = (own.Centre - heart).Length() + own.Size.Length() / 2;
        Corners = form switch
        {
            SolidHull hull => hull.Points,
            BoxShape => CornersOf(own),
            _ => [],
        };
        Put(default, Quaternion.Identity);
    }

    static JVector[] CornersOf(Bounds box)
    {
        JVector[] corners = new JVector[8];
        for (int i = 0; i < corners.Length; i++)
            corners[i] = new JVector(
                (i & 1) == 0 ? box.Min.X : box.Max.X,
                (i & 2) == 0 ? box.Min.Y : box.Max.Y,
                (i & 4) == 0 ? box.Min.Z : box.Max.Z
            );
        return corners;
    }

    /// <summary>Moves the shape after its collider's object has got a new pose.</summary>
    /// <param name="at">The object's position relative to its body or, without one, in the world.</param>
    /// <param name="turned">The object's rotation, relative to the same.</param>
    public void Put(Vector3 at, Quaternion turned)
    {
        (position, rotation) = (at + Vector3.Transform(size * centre, turned), turned * turn);
        Form = new PlacedForm(form, position, rotation, size);
        Axes axes = new(rotation, position);
        Middle = axes.ToWorld(size * own.Centre);
        Reach = axes.ReachOf(size * own.Size / 2);
    }

    /// <summary>Sets the part's scale factor, which takes effect when the part is next placed.</summary>
    public void Resize(float times) => size = times;

    /// <summary>
    /// Distance of a point from the surface of a sphere, capsule or box, negative inside. For other shapes it isn't
    /// calculated, and the result is 0.
    /// </summary>
    public float DistanceTo(Vector3 point)
    {
        Vector3 p = Vector3.Transform(point - position, Quaternion.Conjugate(rotation)) / size;
        return size * DistanceToForm(p);
    }

    float DistanceToForm(Vector3 p)
    {
        switch (form)
        {
            case SphereShape ball:
                return p.Length() - ball.Radius;
            case CapsuleShape rod:
                p.Y -= Math.Clamp(p.Y, -rod.Length / 2, rod.Length / 2);
                return p.Length() - rod.Radius;
            case BoxShape box:
                Vector3 off = Vector3.Abs(p) - (Vector3)box.Size / 2;
                float inside = MathF.Max(off.X, MathF.Max(off.Y, off.Z));
                return inside < 0 ? inside : Vector3.Max(off, default).Length();
            default:
                return 0;
        }
    }

    /// <summary>
    /// Quickly tests whether a moving sphere certainly misses the part or stops before it. The exact test takes a hundred
    /// times as long.
    /// </summary>
    public bool IsPassed(Vector3 from, Vector3 direction, float distance, float radius)
    {
        float reach = radius + Rounding;
        Vector3 off = Heart - from;
        Vector3 aside = off - Vector3.Dot(off, direction) * direction;
        if (aside.LengthSquared() > reach * reach)
        {
            aside = Vector3.Normalize(aside);
            Form.SupportMap(-aside, out JVector nearest);
            if (Vector3.Dot(nearest - from, aside) > reach)
                return true;
        }
        Form.SupportMap(-direction, out JVector first);
        return Vector3.Dot(first - from, direction) > distance + reach;
    }

    /// <summary>
    /// Whether a moving sphere hits this shape within a distance. Also returns how far the sphere moves until then, and the
    /// direction in which the shape pushes it. A shape that the sphere touches from the beginning doesn't count.
    /// </summary>
    public bool Stops(
        Vector3 from,
        float radius,
        Vector3 direction,
        float distance,
        out float way,
        out Vector3 outwards
    )
    {
        if (form is not (SphereShape or CapsuleShape))
            return new BallWay(from, direction, radius).Meets(
                Form,
                distance,
                out way,
                out outwards
            );
        bool meets = NarrowPhase.Sweep(
            SupportPrimitives.CreateSphere(radius),
            Form,
            JQuaternion.Identity,
            JQuaternion.Identity,
            from,
            JVector.Zero,
            direction,
            JVector.Zero,
            out _,
            out _,
            out JVector inwards,
            out way
        );
        outwards = -(Vector3)inwards;
        return meets && way > 0 && way < distance;
    }

    /// <summary>Calculates the part's mass, its centre of mass, and its moments of inertia about the body's origin.</summary>
    public void Weigh(out JSymmetricMatrix inertia, out JVector at, out float weight) =>
        new TransformedShape(
            form,
            position,
            size * JMatrix.CreateFromQuaternion(rotation)
        ).CalculateMassInertia(out inertia, out at, out weight);
}
