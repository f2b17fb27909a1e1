using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>Seconds that a body's way is looked ahead for solid things, and the metres that are looked at in any case.</summary>
    const float Foresight = 0.15f;
    const float Surroundings = 1.2f;

    /// <summary>Metres that another vehicle's wheels may move on it before this is looked up again.</summary>
    const float Play = 0.4f;

    /// <summary>Things around a body that are told apart: among more, as in a mesh of many triangles, each cast looks for itself.</summary>
    const int Most = 40;

    /// <summary>Grows with each simulation, and when something solid comes or jumps: what was free of things may no longer be.</summary>
    static int arrangement = 1;

    /// <summary>What solid things around bodies take up in this arrangement, body by body.</summary>
    static readonly List<Bounds> others = [];

    public static void SolidsChanged()
    {
        arrangement++;
        others.Clear();
    }

    /// <summary>Whether a body comes to nothing but ground in the next simulation.</summary>
    public static bool IsFree(RigidBody body, float seconds)
    {
        ref Neighbourhood known = ref LookAround(body);
        if (known.Box.IsEmpty)
            return false;
        Bounds way = known.Body;
        Vector3 ahead = body.Velocity * seconds;
        way.Include(new Bounds(way.Min + ahead, way.Max + ahead));
        return !MeetsOther(known, way);
    }

    /// <summary>Whether a cast that ignores a body can meet nothing but ground: so it is with most wheels, most of the time.</summary>
    static bool MeetsGroundOnly(RigidBody? ignored, Vector3 from, Vector3 to, float radius)
    {
        if (ignored?.raw is null)
            return false;
        ref Neighbourhood known = ref LookAround(ignored);
        Bounds way = new Bounds(Vector3.Min(from, to), Vector3.Max(from, to)).Grown(radius);
        return known.Box.Contains(way.Min)
            && known.Box.Contains(way.Max)
            && !MeetsOther(known, way);
    }

    static bool MeetsOther(in Neighbourhood known, in Bounds way)
    {
        foreach (
            ref Bounds other in CollectionsMarshal.AsSpan(others).Slice(known.First, known.Count)
        )
            if (other.Overlaps(way))
                return true;
        return false;
    }

    /// <summary>Asked often, looked up once.</summary>
    static ref Neighbourhood LookAround(RigidBody body)
    {
        ref Neighbourhood known = ref body.neighbourhood;
        if (known.Arrangement == arrangement)
            return ref known;
        known = new Neighbourhood { Arrangement = arrangement, Box = Bounds.Empty };
        foreach (Collider collider in body.colliders)
            if (!collider.IsTrigger && collider.part is { } part)
                known.Box.Include(BoxOf(part));
        if (known.Box.IsEmpty)
            return ref known;
        known.Body = known.Box;
        float reach = MathF.Max(Surroundings, body.Velocity.Length() * Foresight);
        known.Box = known.Box.Grown(reach);
        near.Clear();
        World.DynamicTree.Query(near, new JBoundingBox(known.Box.Min, known.Box.Max));
        known.First = others.Count;
        foreach (IDynamicTreeProxy proxy in near)
        {
            if (proxy is not IOwned owned || ReferenceEquals(owned.Owner.body, body))
                continue;
            bool isLast = ++known.Count == Most;
            others.Add(isLast ? known.Box : BoxOf(proxy).Grown(Play));
            if (isLast)
                break;
        }
        return ref known;
    }

    static Bounds BoxOf(IDynamicTreeProxy proxy) =>
        new(proxy.WorldBoundingBox.Min, proxy.WorldBoundingBox.Max);
}
