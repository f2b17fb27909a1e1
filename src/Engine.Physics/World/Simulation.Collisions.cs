using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>Metres a step from which a body may pass through something thin between one step and the next.</summary>
    const float Slow = 0.002f;

    /// <summary>Metres that fast things are let into each other to see how they will touch.</summary>
    const float Touching = 0.005f;

    /// <summary>Keeps things from catching on the inner edges of a mesh.</summary>
    static readonly TriangleEdgeCollisionFilter edges = new();

    // Parts of the two things whose contacts are being made that reach the other thing, with their boxes.
    static readonly List<(Part Part, Bounds Box)> partsOfA = [];
    static readonly List<(Part Part, Bounds Box)> partsOfB = [];

    /// <summary>Makes the contacts between all parts of two things.</summary>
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
        foreach ((Part p, Bounds box) in partsOfA)
        foreach ((Part q, Bounds other) in partsOfB)
            if (box.Overlaps(other) && Meet(p.Owner, q.Owner))
                if (p.Id < q.Id)
                    Collide(a, p, b, q, isFast);
                else
                    Collide(b, q, a, p, isFast);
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

    static void Collide(RigidBodyShape a, Part p, RigidBodyShape b, Part q, bool isFast)
    {
        (JQuaternion turnedA, JVector atA) = PoseOf(a);
        (JQuaternion turnedB, JVector atB) = PoseOf(b);
        // The parts of their ways in this step that both have gone when they meet.
        JVector wayA = default;
        JVector wayB = default;
        if (
            !NarrowPhase.MprEpa(
                p.Form,
                q.Form,
                turnedA,
                turnedB,
                atA,
                atB,
                out JVector onA,
                out JVector onB,
                out JVector normal,
                out float depth
            )
        )
        {
            if (!isFast)
                return;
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
                return;
            // A little later they touch, and the contact is as good as any.
            when += Touching / (wayA - wayB).Length();
            (wayA, wayB) = (when * wayA, when * wayB);
            if (
                !NarrowPhase.MprEpa(
                    p.Form,
                    q.Form,
                    turnedA,
                    turnedB,
                    atA + wayA,
                    atB + wayB,
                    out onA,
                    out onB,
                    out normal,
                    out _
                )
            )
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
        // Seen from where both are now, what will meet is still apart: the solver lets it come as near as that.
        for (int i = 0; i < manifold.Count; i++)
            World.RegisterContact(
                arbiter,
                manifold.ManifoldA[i] - wayA,
                manifold.ManifoldB[i] - wayB,
                normal
            );
    }

    static void Show(RigidBodyShape thing, Part part)
    {
        if (thing is Bundle bundle)
            bundle.Shown = part;
    }

    /// <summary>Where parts of a thing count from.</summary>
    static (JQuaternion, JVector) PoseOf(RigidBodyShape thing) =>
        thing switch
        {
            Bundle bundle => (bundle.Rotation, bundle.Origin),
            { RigidBody: { } body } => (body.Data.Orientation, body.Data.Position),
            _ => (JQuaternion.Identity, JVector.Zero),
        };

    /// <summary>A part leaves its body: what it touched is free.</summary>
    public static void ForgetContacts(Jitter2.Dynamics.RigidBody body, Part part)
    {
        foreach (Arbiter arbiter in body.Contacts)
            if (arbiter.Handle.Data.Key is var key && (key.Key1 == part.Id || key.Key2 == part.Id))
                World.Remove(arbiter);
    }
}
