using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>
    /// Movement in metres per step up to which no object can pass through another, because all are thicker than that.
    /// </summary>
    const float Slow = 0.1f;

    /// <summary>Tolerance in metres, because rounding can make a bounding box slightly too small.</summary>
    const float Rounding = 1e-3f;

    /// <summary>
    /// Contact points can only be calculated for shapes that overlap. So fast objects are moved into each other by this
    /// depth, in metres, at the place where they first touch.
    /// </summary>
    const float Touching = 0.005f;

    /// <summary>Corrects contacts with meshes, so that bodies don't get caught on edges between triangles.</summary>
    static readonly TriangleEdgeCollisionFilter edges = new();

    // The parts of object A that are near object B, with their bounding boxes. partsOfB holds the parts of object B that are
    // near A.
    static readonly List<(Part Part, Bounds Box)> partsOfA = [];
    static readonly List<(Part Part, Bounds Box)> partsOfB = [];

    /// <summary>
    /// Creates the contacts between two bodies, by testing each collider shape of the one against those of the other that are
    /// near.
    /// </summary>
    public static void Collide(RigidBodyShape a, RigidBodyShape b)
    {
        ref RigidBodyData x = ref a.RigidBody.Data;
        ref RigidBodyData y = ref b.RigidBody.Data;
        if (
            !x.IsActive && !y.IsActive
            || x.MotionType != MotionType.Dynamic && y.MotionType != MotionType.Dynamic
        )
            return;
        Vector3 aheadA = AheadOf(a);
        Vector3 aheadB = AheadOf(b);
        Gather(a, aheadA, b.WorldBoundingBox, partsOfA);
        if (partsOfA.Count == 0)
            return;
        Gather(b, aheadB, a.WorldBoundingBox, partsOfB);
        bool isFast = (aheadA - aheadB).LengthSquared() > Slow * Slow;
        Vector3 closing = isFast ? aheadA - aheadB : default;
        (JQuaternion turnedA, JVector atA) = PoseOf(a);
        (JQuaternion turnedB, JVector atB) = PoseOf(b);
        Axes axesA = new(turnedA, atA);
        Axes axesB = new(turnedB, atB);
        foreach ((Part p, Bounds box) in partsOfA)
        foreach ((Part q, Bounds other) in partsOfB)
            if (
                box.Overlaps(other)
                && Meet(p.Owner, q.Owner)
                && !AreApart(axesA, p, axesB, q, closing)
            )
                if (p.Id < q.Id)
                    Collide(a, p, turnedA, atA, b, q, turnedB, atB, isFast);
                else
                    Collide(b, q, turnedB, atB, a, p, turnedA, atA, isFast);
    }

    /// <summary>
    /// Whether two rotated boxes are apart, and stay so during this step. This quick test avoids most of the exact ones.
    /// </summary>
    static bool AreApart(in Axes a, Part p, in Axes b, Part q, Vector3 closing)
    {
        Vector3 between = b.ToWorld(q.Middle) - a.ToWorld(p.Middle);
        return IsGap(a.X, p.Reach.X + b.ReachAlong(a.X, q.Reach))
            || IsGap(a.Y, p.Reach.Y + b.ReachAlong(a.Y, q.Reach))
            || IsGap(a.Z, p.Reach.Z + b.ReachAlong(a.Z, q.Reach))
            || IsGap(b.X, q.Reach.X + a.ReachAlong(b.X, p.Reach))
            || IsGap(b.Y, q.Reach.Y + a.ReachAlong(b.Y, p.Reach))
            || IsGap(b.Z, q.Reach.Z + a.ReachAlong(b.Z, p.Reach));

        bool IsGap(Vector3 side, float reach) =>
            MathF.Abs(Vector3.Dot(between, side))
            > reach + MathF.Abs(Vector3.Dot(closing, side)) + Rounding;
    }

    static Axes AxesOf(RigidBodyShape thing)
    {
        (JQuaternion rotation, JVector origin) = PoseOf(thing);
        return new Axes(rotation, origin);
    }

    static Vector3 AheadOf(RigidBodyShape thing) =>
        thing is Bundle { Body: { } body } ? body.Ahead : default;

    static void Gather(
        RigidBodyShape thing,
        Vector3 ahead,
        in JBoundingBox where,
        List<(Part, Bounds)> found
    )
    {
        found.Clear();
        if (thing is not Bundle bundle)
        {
            found.Add((((MeshTriangle)thing).Part, ToBounds(thing.WorldBoundingBox)));
            return;
        }
        Bounds near = ToBounds(where);
        Axes axes = bundle.Axes;
        foreach (Part part in bundle.Parts)
        {
            Bounds box = axes.BoxOf(part);
            box.Include(new Bounds(box.Min + ahead, box.Max + ahead));
            if (box.Overlaps(near))
                found.Add((part, box));
        }
    }

    static Bounds ToBounds(in JBoundingBox box) => new(box.Min, box.Max);

    static void Collide(
        RigidBodyShape a,
        Part p,
        JQuaternion turnedA,
        JVector atA,
        RigidBodyShape b,
        Part q,
        JQuaternion turnedB,
        JVector atB,
        bool isFast
    )
    {
        // How far objects A and B move from now until they collide during this step. Both are zero if they already touch.
        JVector wayA = default;
        JVector wayB = default;
        if (!Touches(out JVector onA, out JVector onB, out JVector normal, out float depth))
        {
            if (!isFast || !WillMeet() || !Touches(out onA, out onB, out normal, out _))
                return;
            depth = JVector.Dot(normal, onA - wayA - onB + wayB);
        }
        if (a is MeshTriangle || b is MeshTriangle)
        {
            Show(a, p);
            Show(b, q);
            if (!edges.Filter(a, b, ref onA, ref onB, ref normal, ref depth))
                return;
        }
        CollisionManifold manifold = default;
        manifold.BuildManifold(
            p.Form,
            q.Form,
            turnedA,
            turnedB,
            atA + wayA,
            atB + wayB,
            onA,
            onB,
            normal
        );
        World.GetOrCreateArbiter(p.Id, q.Id, a.RigidBody, b.RigidBody, out Arbiter arbiter);
        Touch(arbiter, p.Owner, q.Owner);
        // If the objects only collide later in this step, their contact points were found at the place where they will
        // collide. Move the points back to where the objects are now, so that the solver lets the objects close the gap but
        // go no further.
        for (int i = 0; i < manifold.Count; i++)
            World.RegisterContact(
                arbiter,
                manifold.ManifoldA[i] - wayA,
                manifold.ManifoldB[i] - wayB,
                normal
            );

        bool Touches(out JVector onA, out JVector onB, out JVector normal, out float depth) =>
            NarrowPhase.MprEpa(
                p.Form,
                q.Form,
                turnedA,
                turnedB,
                atA + wayA,
                atB + wayB,
                out onA,
                out onB,
                out normal,
                out depth
            );

        // Calculates how far both objects move in this step until they touch. False if they don't collide in this step.
        bool WillMeet()
        {
            (wayA, wayB) = (AheadOf(a), AheadOf(b));
            if (
                !NarrowPhase.Sweep(
                    p.Form,
                    q.Form,
                    turnedA,
                    turnedB,
                    atA,
                    atB,
                    wayA,
                    wayB,
                    out _,
                    out _,
                    out _,
                    out float when
                ) || when is <= 0 or > 1
            )
                return false;
            // Let the objects move slightly farther than to their first touch, so that they overlap and a contact can be
            // found.
            when += Touching / (wayA - wayB).Length();
            (wayA, wayB) = (when * wayA, when * wayB);
            return true;
        }
    }

    static void Show(RigidBodyShape thing, Part part)
    {
        if (thing is Bundle bundle)
            bundle.Shown = part;
    }

    /// <summary>Rotation and position of the coordinate system in which an object's parts are placed.</summary>
    static (JQuaternion, JVector) PoseOf(RigidBodyShape thing) =>
        thing switch
        {
            Bundle bundle => (bundle.Rotation, bundle.Origin),
            { RigidBody: { } body } => (body.Data.Orientation, body.Data.Position),
            _ => (JQuaternion.Identity, JVector.Zero),
        };

    /// <summary>Removes the contacts of a part that is taken off its body.</summary>
    public static void ForgetContacts(Jitter2.Dynamics.RigidBody body, Part part)
    {
        foreach (Arbiter arbiter in body.Contacts)
            if (arbiter.Handle.Data.Key is var key && (key.Key1 == part.Id || key.Key2 == part.Id))
                World.Remove(arbiter);
    }
}
