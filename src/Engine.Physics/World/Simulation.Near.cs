using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>Seconds that a body's way is looked ahead for solid things, and the metres that are looked at in any case.</summary>
    const float Foresight = 0.15f;
    const float Surroundings = 1.2f;

    /// <summary>Metres that another vehicle's wheels may move on it before this is looked up again.</summary>
    const float Play = 0.4f;

    /// <summary>Grows with each simulation, and when something solid comes or jumps: what was free of things may no longer be.</summary>
    static int arrangement = 1;

    /// <summary>Solid things around bodies in this arrangement, body by body, and what they take up.</summary>
    static readonly List<(RigidBodyShape Thing, Bounds Box)> others = [];

    public static void SolidsChanged()
    {
        arrangement++;
        others.Clear();
    }

    /// <summary>Solid things near a body, for casts that pass it over and go no further than that.</summary>
    static bool KnowsAround(
        RigidBody? body,
        in Bounds way,
        out ReadOnlySpan<(RigidBodyShape Thing, Bounds Box)> things
    )
    {
        things = default;
        if (body?.bundle is not { } bundle)
            return false;
        ref Neighbourhood known = ref body.neighbourhood;
        if (known.Arrangement != arrangement)
            LookAround(body, bundle, ref known);
        if (!known.Box.Contains(way.Min) || !known.Box.Contains(way.Max))
            return false;
        things = CollectionsMarshal.AsSpan(others).Slice(known.First, known.Count);
        return true;
    }

    /// <summary>Finds the neighbours of a bundle and keeps the result, because it is asked for often.</summary>
    static void LookAround(RigidBody body, Bundle bundle, ref Neighbourhood known)
    {
        float reach = MathF.Max(Surroundings, body.Velocity.Length() * Foresight);
        known = new Neighbourhood
        {
            Arrangement = arrangement,
            Box = ToBounds(bundle.WorldBoundingBox).Grown(reach),
            First = others.Count,
        };
        near.Clear();
        World.DynamicTree.Query(near, new JBoundingBox(known.Box.Min, known.Box.Max));
        foreach (IDynamicTreeProxy proxy in near)
            if (proxy is RigidBodyShape thing && !ReferenceEquals(thing, bundle))
                others.Add((thing, ToBounds(thing.WorldBoundingBox).Grown(Play)));
        known.Count = others.Count - known.First;
    }
}
