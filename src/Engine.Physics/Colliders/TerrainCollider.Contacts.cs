using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Raw = Jitter2.Dynamics.RigidBody;

namespace Vostrane.Engine;

public sealed partial class TerrainCollider
{
    [NotCopied]
    TerrainProxy? proxy;

    /// <summary>Physics id of the terrain's first triangle; the others follow. No other shape uses these ids.</summary>
    [NotCopied]
    ulong firstId;

    private protected override void PlaceShape(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        if (Side < 2)
            return;
        origin = owner.Position;
        (firstId, _) = Jitter2.World.RequestId(2 * Side * Side);
        proxy = new TerrainProxy(this);
        SetBox();
        Simulation.World.DynamicTree.AddProxy(proxy, false);
        Simulation.Add(this);
    }

    private protected override void MoveShape(Vector3 position, Quaternion rotation)
    {
        if (origin != owner.Position)
            Simulation.Refresh(this);
    }

    private protected override void LiftShape()
    {
        if (proxy is null)
            return;
        Simulation.World.DynamicTree.RemoveProxy(proxy);
        Simulation.Remove(this);
        Simulation.GroundChanged(proxy.WorldBoundingBox);
        proxy = null;
    }

    void SetBox() =>
        proxy!.WorldBoundingBox = new JBoundingBox(
            origin + new Vector3(0, lowest - Thickness, 0),
            origin + new Vector3(Size.X, highest + 1, Size.Z)
        );

    /// <summary>
    /// Creates the contacts between a body's parts and the ground, for each triangle along its own normal. So nothing gets
    /// caught on edges between triangles, and parts that got below the ground come up again.
    /// </summary>
    internal void MakeContacts(Bundle bundle)
    {
        (JQuaternion turned, JVector at) = (bundle.Rotation, bundle.Origin);
        Axes axes = new(turned, at);
        // Test the box around all parts first: a vehicle standing on its wheels usually has no collider on the ground.
        if (!Touches(bundle, null, axes, turned, at))
            return;
        float highest = HighestUnder(bundle.WorldBoundingBox);
        foreach (Part part in bundle.Parts)
            if (axes.ToWorld(part.Middle).Y - axes.ReachUp(part.Reach) <= highest)
                Touches(bundle, part, axes, turned, at);
    }

    /// <summary>
    /// The world height of the highest ground below a box. Most parts of a vehicle are above it, so they can't touch the
    /// ground and need no further test.
    /// </summary>
    float HighestUnder(in JBoundingBox box)
    {
        (int x0, int x1) = Range(box.Min.X - origin.X, box.Max.X - origin.X, cell.X);
        (int z0, int z1) = Range(box.Min.Z - origin.Z, box.Max.Z - origin.Z, cell.Y);
        float highest = float.MinValue;
        Span<float> row = stackalloc float[Math.Max(x1 - x0 + 2, 0)];
        for (int z = z0; z <= z1 + 1; z++)
        {
            Heights.Read(z * Heights.Row + x0, row);
            foreach (float height in row)
                highest = MathF.Max(highest, height);
        }
        return origin.Y + Size.Y * highest + Rounding;
    }

    /// <summary>
    /// Whether the ground reaches into the bounding box of a part. If so, also creates the contacts between the part and the
    /// ground. If the part is null, only tests the box around all parts of the body, and creates no contacts.
    /// </summary>
    bool Touches(Bundle bundle, Part? part, in Axes axes, in JQuaternion turned, in JVector at)
    {
        Vector3 half = part is null ? bundle.Reach : part.Reach;
        Vector3 place = axes.ToWorld(part is null ? bundle.Middle : part.Middle);
        Vector3 middle = place - origin;
        Vector3 reach = axes.ReachOf(half);
        Underside under = new(axes, middle, half, middle.Y - reach.Y, cell);
        (int x0, int x1) = Range(middle.X - reach.X, middle.X + reach.X, cell.X);
        (int z0, int z1) = Range(middle.Z - reach.Z, middle.Z + reach.Z, cell.Y);
        bool touches = false;
        standing = null;
        for (int z = z0; z <= z1; z++)
        for (int some = x0; some <= x1; some += AtOnce)
        {
            Vector256<float> top = Vector256.Create(origin.Y) + Size.Y * TopsFrom(some, z);
            foreach (
                int x in new Columns(
                    some,
                    x1,
                    Vector256.GreaterThanOrEqual(
                        top - Vector256.Create(origin.Y),
                        under.Above(PlacesFrom(some), z)
                    )
                )
            )
            {
                if (part is null || !touches && !Simulation.Meet(this, part.Owner))
                    return true;
                touches = true;
                Touch(bundle, part, axes, place, turned, at, x, z);
            }
        }
        return touches;
    }

    void Touch(
        Bundle bundle,
        Part part,
        in Axes axes,
        Vector3 middle,
        in JQuaternion turned,
        in JVector at,
        int x,
        int z
    )
    {
        Raw body = bundle.RigidBody;
        ref readonly Cell known = ref CellAt(x, z);
        for (int half = 0; half < 2; half++)
        {
            ref readonly Facet facet = ref half == 1 ? ref known.Far : ref known.Near;
            JVector up = half == 1 ? known.FarUp : known.NearUp;
            // Skip the part if its bounding box doesn't reach down to the triangle, or lies beside it. This test is cheaper
            // than that of the exact shape.
            float sunk = axes.ReachAlong(up, part.Reach) - Vector3.Dot(middle - facet.A, up);
            if (sunk < -Rounding || IsAside(facet, up, sunk + Rounding, axes, middle, part.Reach))
                continue;
            JVector.ConjugatedTransform(-up, turned, out JVector down);
            part.Form.SupportMap(down, out JVector deepest);
            deepest = JVector.Transform(deepest, turned) + at;
            float depth = JVector.Dot(facet.A - deepest, up);
            if (depth <= 0)
                continue;
            CollisionManifold manifold = default;
            // Ignore contacts beyond the triangle's edges. Behind a crest the ground falls away, but the triangle's plane
            // goes on, and would lift objects that stand there.
            if (facet.Holds(deepest, up))
                manifold.BuildManifold(
                    facet,
                    part.Form,
                    JQuaternion.Identity,
                    turned,
                    JVector.Zero,
                    at,
                    deepest + depth * up,
                    deepest,
                    up
                );
            JVector onGround = default;
            JVector onPart = default;
            if (
                manifold.Count == 0
                && !(
                    part.Corners.Length == 0 || FallsAway(facet, up, deepest)
                        ? NarrowPhase.MprEpa(
                            facet,
                            part.Form,
                            turned,
                            at,
                            out onGround,
                            out onPart,
                            out _,
                            out _
                        )
                            && JVector.Dot(onGround - onPart, up) > 0
                        : StandsOn(facet, up, part, turned, at, out onGround, out onPart)
                )
            )
                continue;
            ulong id = firstId + (ulong)(2 * (z * Side + x) + half);
            Raw ground = Simulation.World.NullBody;
            Simulation.World.GetOrCreateArbiter(part.Id, id, ground, body, out Arbiter arbiter);
            Simulation.Touch(arbiter, this, part.Owner);
            if (manifold.Count > 0)
                Simulation.World.RegisterContact(part.Id, id, ground, body, up, ref manifold);
            else
                Simulation.World.RegisterContact(arbiter, onGround, onPart, up);
        }
    }

    /// <summary>
    /// Whether a rotated box certainly misses a triangle and the ground below it, down to the given depth. This is tested
    /// along the box's own axes.
    /// </summary>
    static bool IsAside(
        in Facet facet,
        Vector3 up,
        float depth,
        in Axes axes,
        Vector3 middle,
        Vector3 reach
    )
    {
        Vector3 a = axes.Seen(facet.A - middle);
        Vector3 b = axes.Seen(facet.B - middle);
        Vector3 c = axes.Seen(facet.C - middle);
        Vector3 down = -depth * axes.Seen(up);
        Vector3 low = Vector3.Min(Vector3.Min(a, b), c) + Vector3.Min(down, default);
        Vector3 high = Vector3.Max(Vector3.Max(a, b), c) + Vector3.Max(down, default);
        reach += new Vector3(Rounding);
        return Vector3.GreaterThanAny(low, reach) || Vector3.LessThanAny(high, -reach);
    }

    /// <summary>
    /// Distance in metres beyond a triangle's edge at which the ground's height is tested. If the ground is more than <see
    /// cref="Fall"/> metres lower there, the edge counts as a crest.
    /// </summary>
    const float Past = 0.05f;
    const float Fall = 0.002f;

    /// <summary>
    /// Whether the deepest point of a part lies beyond an edge of the triangle, at a place where the ground falls away, as
    /// behind a crest. Otherwise the neighbouring triangle makes that contact, and only the part's corners are tested against
    /// this one.
    /// </summary>
    bool FallsAway(in Facet facet, in JVector up, in JVector deepest) =>
        FallsAway(facet.A, facet.B, up, deepest)
        || FallsAway(facet.B, facet.C, up, deepest)
        || FallsAway(facet.C, facet.A, up, deepest);

    bool FallsAway(in JVector a, in JVector b, in JVector up, in JVector deepest)
    {
        JVector aside = (b - a) % up;
        if (JVector.Dot(deepest - a, aside) <= 0)
            return false;
        JVector past = 0.5f * (a + b) + Past * JVector.Normalize(aside);
        return past.Y - HeightAt(past.X, past.Z) > Fall;
    }

    /// <summary>
    /// Whether a corner of a body's part has sunk below the triangle, inside its outline. Also returns the deepest such
    /// corner, and the point above it on the ground.
    /// </summary>
    static bool StandsOn(
        in Facet facet,
        in JVector up,
        Part part,
        in JQuaternion turned,
        in JVector at,
        out JVector onGround,
        out JVector onPart
    )
    {
        (onGround, onPart) = (default, default);
        float most = 0;
        if (!ReferenceEquals(standing, part))
            PlaceCorners(part, turned, at);
        foreach (ref readonly JVector corner in CollectionsMarshal.AsSpan(corners))
        {
            float depth = JVector.Dot(facet.A - corner, up);
            if (depth <= most || !facet.Holds(corner, up))
                continue;
            (most, onPart, onGround) = (depth, corner, corner + depth * up);
        }
        return most > 0;
    }

    /// <summary>
    /// The part whose corners were last converted to positions in the world. They are stored in <see cref="corners"/>, so
    /// that tests against further triangles needn't convert them again.
    /// </summary>
    static Part? standing;
    static readonly List<JVector> corners = [];

    static void PlaceCorners(Part part, in JQuaternion turned, in JVector at)
    {
        standing = part;
        corners.Clear();
        foreach (ref readonly JVector own in part.Corners.AsSpan())
            corners.Add(JVector.Transform(part.Form.Place(own), turned) + at);
    }

    /// <summary>Tolerance in metres, because rounding can make a bounding box slightly too small.</summary>
    const float Rounding = 1e-3f;

    /// <summary>The first and last cell that a range of coordinates covers along one axis.</summary>
    (int First, int Last) Range(float low, float high, float width) =>
        (
            Math.Max(0, (int)MathF.Floor(low / width)),
            Math.Min(Side - 2, (int)MathF.Floor(high / width))
        );

    internal bool Overlaps(
        RigidBodyShape probe,
        Vector3 centre,
        Quaternion rotation,
        JBoundingBox box
    )
    {
        (int x0, int x1) = Range(box.Min.X - origin.X, box.Max.X - origin.X, cell.X);
        (int z0, int z1) = Range(box.Min.Z - origin.Z, box.Max.Z - origin.Z, cell.Y);
        for (int z = z0; z <= z1; z++)
        for (int x = x0; x <= x1; x++)
            if (
                Top(x, z) >= box.Min.Y
                && (
                    NarrowPhase.Overlap(CellAt(x, z).Near, probe, rotation, centre)
                    || NarrowPhase.Overlap(CellAt(x, z).Far, probe, rotation, centre)
                )
            )
                return true;
        return false;
    }
}
