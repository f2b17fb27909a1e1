/*
 * Answers the game's ray casts, sphere casts and overlap tests against terrain, bundles of parts
 * and mesh triangles. Every query first runs Sync and stores its layer mask and ignored body in
 * static fields, which the IsWanted filters then read, so one query must finish before the next
 * begins. Terrain is tested on its own, and the other objects come from the dynamic tree or from
 * the list of things known around the ignored body. The single casts pass the nearest distance
 * along by reference, so each hit shortens the search that follows.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    // Layers that the current ray or sphere cast looks for. This and other filters are static fields, because a new lambda
    // for each cast would create garbage.
    static uint wantedLayers;
    /// <summary>
    /// The body that the current cast ignores, together with those that Passes pairs with it. Null
    /// ignores nothing, and Overlap sets it so.
    /// </summary>
    static RigidBody? unwantedBody;
    /// <summary>
    /// Unit direction of the current cast in world space, set by Prepare and read by IsBackFace.
    /// Overlap leaves it as it was.
    /// </summary>
    static Vector3 castDirection;

    static readonly DynamicTree.RayCastFilterPre rayCandidates = IsWanted;

    // Ignores colliders that contain the start of the ray, because there is no surface to report.
    static readonly DynamicTree.RayCastFilterPost rayHits = static hit => hit.Lambda > 0;

    /// <summary>
    /// The two probes are shared and resized by each overlap query, so their size only holds until
    /// the next one.
    /// </summary>
    static readonly SphereShape probeSphere = new(1);
    static readonly BoxShape probeBox = new(1);

    /// <summary>
    /// Whether the current ray or sphere cast may hit this object. An object with several colliders is only checked as a
    /// whole here; its colliders are checked one by one when the cast reaches them.
    /// </summary>
    static bool IsWanted(IDynamicTreeProxy proxy) =>
        proxy switch
        {
            Bundle { Body: var body } => body is null
                || !ReferenceEquals(body, unwantedBody) && !Passes(unwantedBody, body),
            MeshTriangle triangle => IsWanted(triangle.Owner),
            _ => false,
        };

    /// <summary>
    /// The shift brings the bit of the collider's layer to the lowest place: layer 3 passes with
    /// mask 8, as 8 &gt;&gt; 3 &amp; 1 is 1. The null check on the ignored body is needed because
    /// colliders without a body would otherwise equal "nothing ignored" and be refused.
    /// </summary>
    public static bool IsWanted(Collider collider) =>
        (wantedLayers >> collider.owner.Layer & 1) != 0
        && !collider.destroyed
        && (unwantedBody is null || !ReferenceEquals(collider.body, unwantedBody))
        && !Passes(unwantedBody, collider.body);

    /// <summary>
    /// A triangle facing up has normal (0, 1, 0): a cast straight down gives -1 and sees its front,
    /// a cast straight up gives 1 and sees its back. A cast along the surface gives 0 and counts as
    /// back.
    /// </summary>
    static bool IsBackFace(MeshTriangle triangle)
    {
        JVector normal = triangle.Mesh.Indices[triangle.Index].Normal;
        // The mesh stores normals in its own space, while castDirection is in world space.
        JVector.Transform(normal, triangle.RigidBody.Data.Orientation, out normal);
        return Vector3.Dot(normal, castDirection) >= 0;
    }

    /// <summary>
    /// Makes the direction a unit vector, so that distances along it are in world units: (0, 0, 5)
    /// with distance 10 searches 10 units, not 50. If it returns false, the filter fields keep
    /// their earlier values and the caller must report no hit.
    /// </summary>
    static bool Prepare(ref Vector3 direction, ref float distance, uint mask, RigidBody? ignore)
    {
        Sync();
        float length = direction.Length();
        // The comparisons are negated so that NaN is refused too. An infinite distance is
        // accepted, since it is cut below.
        if (!(length > 1e-12f) || !(distance > 0) || float.IsInfinity(length))
            return false;
        direction /= length;
        // Very long rays lose all precision, and no object is farther away than this.
        distance = MathF.Min(distance, 1e5f);
        (wantedLayers, unwantedBody, castDirection) = (mask, ignore, direction);
        return true;
    }

    public static bool RayCast(
        Vector3 from,
        Vector3 direction,
        float distance,
        uint mask,
        out Hit hit,
        RigidBody? ignore
    )
    {
        hit = default;
        if (!Prepare(ref direction, ref distance, mask, ignore))
            return false;
        // Shrinks with every terrain hit, so a later terrain or object only counts if it is
        // nearer.
        float nearest = distance;
        foreach (TerrainCollider terrain in terrains)
            if (
                IsWanted(terrain)
                && terrain.RayCast(from, direction, nearest, out float way, out Vector3 up)
            )
            {
                nearest = way;
                hit = MakeHit(terrain, from + direction * way, up, way);
            }
        // The box ends at the terrain hit, so objects wholly behind the ground don't cause a
        // search of the tree.
        Bounds path = PathOf(from, direction, nearest, 0);
        // The tree is skipped only if the things around the ignored body are known for this path
        // and none of their boxes touches it. One touching box is enough to search the whole tree.
        if (!KnowsAround(ignore, path, out var things) || Overlaps(things, path))
            RayCast(from, direction, ref nearest, ref hit);
        return hit.Collider is not null;
    }

    /// <summary>
    /// Min and Max are needed because the direction may be negative: from x = 5 along -1 for 3
    /// units the box spans 2 to 5.
    /// </summary>
    static Bounds PathOf(Vector3 from, Vector3 direction, float distance, float radius)
    {
        Vector3 to = from + direction * distance;
        return new Bounds(Vector3.Min(from, to), Vector3.Max(from, to)).Grown(radius);
    }

    static bool Overlaps(ReadOnlySpan<(RigidBodyShape Thing, Bounds Box)> things, in Bounds way)
    {
        foreach (ref readonly var other in things)
            if (other.Box.Overlaps(way))
                return true;
        return false;
    }

    /// <summary>
    /// Searches the tree only up to the nearest hit so far, so whatever it finds replaces that hit.
    /// If it finds nothing, both references stay unchanged.
    /// </summary>
    static void RayCast(Vector3 from, Vector3 direction, ref float nearest, ref Hit hit)
    {
        if (
            !World.DynamicTree.RayCast(
                from,
                direction,
                nearest,
                rayCandidates,
                rayHits,
                out IDynamicTreeProxy? proxy,
                out JVector normal,
                out float way
            )
        )
            return;
        nearest = way;
        hit = MakeHit(OwnerOf(proxy!), from + direction * way, normal, way);
    }

    /// <summary>
    /// Returns the collider that a ray has just hit. The search tree may hold several colliders as one entry, which remembers
    /// the one that was hit.
    /// </summary>
    static Collider OwnerOf(IDynamicTreeProxy proxy) =>
        proxy is Bundle bundle ? bundle.Shown!.Owner : ((MeshTriangle)proxy).Owner;

    public static bool SphereCast(
        Vector3 from,
        float radius,
        Vector3 direction,
        float distance,
        uint mask,
        out Hit hit,
        RigidBody? ignore
    )
    {
        hit = default;
        // The radius is tested first, so a zero, negative or NaN radius ends the cast before
        // Prepare changes any state.
        if (!(radius > 0) || !Prepare(ref direction, ref distance, mask, ignore))
            return false;
        float nearest = distance;
        foreach (TerrainCollider terrain in terrains)
            if (
                IsWanted(terrain)
                && terrain.SphereCast(
                    from,
                    radius,
                    direction,
                    nearest,
                    out float way,
                    out Vector3 up,
                    out Vector3 point
                )
            )
            {
                nearest = way;
                hit = MakeHit(terrain, point, up, way);
            }
        Bounds path = PathOf(from, direction, nearest, radius);
        // Unlike in the ray cast, the known things replace the tree here: each one whose box
        // touches the path is tested directly.
        if (KnowsAround(ignore, path, out var things))
        {
            foreach (ref readonly var other in things)
                if (other.Box.Overlaps(path))
                    SphereCast(other.Thing, from, radius, direction, ref nearest, ref hit);
        }
        else
        {
            // The list is reused between queries; without clearing, objects from the previous one
            // would be tested again.
            near.Clear();
            World.DynamicTree.Query(near, new JBoundingBox(path.Min, path.Max));
            foreach (IDynamicTreeProxy proxy in near)
                if (proxy is RigidBodyShape thing)
                    SphereCast(thing, from, radius, direction, ref nearest, ref hit);
        }
        return hit.Collider is not null;
    }

    static void SphereCast(
        RigidBodyShape thing,
        Vector3 from,
        float radius,
        Vector3 direction,
        ref float nearest,
        ref Hit hit
    )
    {
        if (!IsWanted(thing))
            return;
        // Convert the sphere's path to the object's own axes, because the bounding boxes of its parts are tightest there.
        Axes axes = AxesOf(thing);
        Vector3 start = axes.ToLocal(from);
        Vector3 ahead = axes.Seen(direction);
        if (thing is not Bundle bundle)
        {
            // The cast can't fail, because IsWanted accepts only bundles and mesh triangles.
            MeshTriangle triangle = (MeshTriangle)thing;
            if (!IsBackFace(triangle))
                SphereCast(triangle.Part, axes, start, radius, ahead, ref nearest, ref hit);
            return;
        }
        // Computed once with the nearest distance at this point. Hits on earlier parts shorten the
        // path only for IsPassed and the exact test, which get the current value.
        Bounds way = PathOf(start, ahead, nearest, radius);
        // The tests run from coarse to exact, so that Stops is only called for parts that the path
        // may really reach.
        foreach (Part part in bundle.Parts)
            if (
                way.Overlaps(new Bounds(part.Middle - part.Reach, part.Middle + part.Reach))
                && IsWanted(part.Owner)
                && !part.IsPassed(start, ahead, nearest, radius)
            )
                SphereCast(part, axes, start, radius, ahead, ref nearest, ref hit);
    }

    static void SphereCast(
        Part part,
        in Axes axes,
        Vector3 from,
        float radius,
        Vector3 direction,
        ref float nearest,
        ref Hit hit
    )
    {
        if (!part.Stops(from, radius, direction, nearest, out float way, out Vector3 outwards))
            return;
        nearest = way;
        // At the impact the centre lies one radius from the surface, so the point is found by
        // going back against the normal. A sphere of radius 1 falling from y = 5 to a floor at 0
        // moves 4, its centre is at 1, and the point is at 0. The normal is turned to world space
        // by summing the axes, weighted by its components.
        hit = MakeHit(
            part.Owner,
            axes.ToWorld(from + direction * way - outwards * radius),
            axes.X * outwards.X + axes.Y * outwards.Y + axes.Z * outwards.Z,
            way
        );
    }

    static Hit MakeHit(Collider collider, Vector3 point, Vector3 normal, float distance) =>
        new()
        {
            Collider = collider,
            Body = collider.body,
            Point = point,
            Normal = normal,
            Distance = distance,
        };

    /// <summary>
    /// The distance isn't shortened by hits here, as farther colliders are wanted too. Entries of
    /// the span beyond the returned count are left untouched.
    /// </summary>
    public static int RayCastAll(
        Vector3 from,
        Vector3 direction,
        float distance,
        uint mask,
        Span<Hit> hits,
        RigidBody? ignore
    )
    {
        if (!Prepare(ref direction, ref distance, mask, ignore))
            return 0;
        int count = 0;
        foreach (TerrainCollider terrain in terrains)
            if (
                IsWanted(terrain)
                && terrain.RayCast(from, direction, distance, out float way, out Vector3 up)
            )
                Insert(hits, ref count, MakeHit(terrain, from + direction * way, up, way));
        near.Clear();
        // This query gets no distance, so it also returns objects beyond the end of the ray; Add
        // drops their hits.
        World.DynamicTree.Query(near, from, direction);
        foreach (IDynamicTreeProxy proxy in near)
            if (proxy is Bundle bundle && IsWanted(bundle))
            {
                (JQuaternion turned, JVector at) = PoseOf(bundle);
                // Parts may share an owner, so one collider can be reported several times; Insert
                // keeps its nearest hit.
                foreach (Part part in bundle.Parts)
                    if (
                        IsWanted(part.Owner)
                        && NarrowPhase.RayCast(
                            part.Form,
                            turned,
                            at,
                            from,
                            direction,
                            out float way,
                            out JVector normal
                        )
                    )
                        Add(hits, part.Owner, way, normal);
            }
            else if (
                proxy is MeshTriangle triangle
                && IsWanted(triangle.Owner)
                && triangle.RayCast(from, direction, out JVector front, out float far)
            )
                Add(hits, triangle.Owner, far, front);
        return count;

        void Add(Span<Hit> hits, Collider collider, float way, Vector3 normal)
        {
            // Zero or less means that the ray started inside, which the single ray cast ignores as
            // well.
            if (way > 0 && way <= distance)
                Insert(hits, ref count, MakeHit(collider, from + direction * way, normal, way));
        }
    }

    /// <summary>Adds a hit to the list, which keeps only the nearest one on each collider, in order of distance.</summary>
    static void Insert(Span<Hit> hits, ref int count, Hit hit)
    {
        for (int i = 0; i < count; i++)
            if (ReferenceEquals(hits[i].Collider, hit.Collider))
            {
                if (hits[i].Distance <= hit.Distance)
                    return;
                // The new hit is nearer, so the old entry is removed and the new one sorted in.
                // With A 3, B 5, C 7 and a new C at 4, the result is A 3, C 4, B 5.
                hits[(i + 1)..count].CopyTo(hits[i..]);
                count--;
                break;
            }
        int at = count;
        while (at > 0 && hits[at - 1].Distance > hit.Distance)
            at--;
        // The list is full and no entry is farther, or there is no room at all.
        if (at == hits.Length)
            return;
        if (count < hits.Length)
            count++;
        // In a full list the farthest entry is overwritten: 2, 4, 6 with a new 3 becomes 2, 3, 4.
        // CopyTo copes with overlapping ranges.
        hits[at..(count - 1)].CopyTo(hits[(at + 1)..]);
        hits[at] = hit;
    }

    public static int OverlapSphere(Vector3 centre, float radius, uint mask, List<Collider> found)
    {
        // Emptied before the radius is checked, so that a refused query leaves no old results.
        found.Clear();
        if (!(radius > 0))
            return 0;
        probeSphere.Radius = radius;
        return Overlap(probeSphere, centre, Quaternion.Identity, mask, found);
    }

    public static int OverlapBox(
        Vector3 centre,
        Vector3 halfSize,
        Quaternion rotation,
        uint mask,
        List<Collider> found
    )
    {
        found.Clear();
        // The shape takes full edge lengths, hence the doubling. The lower bound keeps flat boxes
        // from having no thickness: half sizes (1, 0, 2) become (2, 0.0001, 4).
        probeBox.Size = Vector3.Max(halfSize * 2, new Vector3(1e-4f));
        return Overlap(probeBox, centre, rotation, mask, found);
    }

    static int Overlap(
        RigidBodyShape probe,
        Vector3 centre,
        Quaternion rotation,
        uint mask,
        List<Collider> found
    )
    {
        // Overlap tests have no direction and so don't go through Prepare; they must sync and set
        // the filters themselves.
        Sync();
        (wantedLayers, unwantedBody) = (mask, null);
        probe.CalculateBoundingBox(rotation, centre, out JBoundingBox box);
        foreach (TerrainCollider terrain in terrains)
            if (IsWanted(terrain) && terrain.Overlaps(probe, centre, rotation, box))
                found.Add(terrain);
        near.Clear();
        World.DynamicTree.Query(near, box);
        foreach (IDynamicTreeProxy proxy in near)
        {
            if (proxy is not RigidBodyShape thing || !IsWanted(thing))
                continue;
            (JQuaternion r, JVector p) = PoseOf(thing);
            if (thing is Bundle bundle)
                foreach (Part part in bundle.Parts)
                    Try(part, r, p);
            else
                Try(((MeshTriangle)thing).Part, r, p);
        }
        return found.Count;

        // Adds the part's collider once, however many of its parts touch the probe. The search in
        // the list comes before the shape test, so further parts of a found collider cost little.
        void Try(Part part, in JQuaternion r, in JVector p)
        {
            if (
                IsWanted(part.Owner)
                && !found.Contains(part.Owner)
                && NarrowPhase.Overlap(part.Form, probe, r, rotation, p, centre)
            )
                found.Add(part.Owner);
        }
    }
}
