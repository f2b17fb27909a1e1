using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>
    /// How far around a body solid objects are searched: as far as it moves in this many seconds, but at least <see
    /// cref="Surroundings"/> metres.
    /// </summary>
    const float Foresight = 0.15f;
    const float Surroundings = 1.2f;

    /// <summary>
    /// The bounding boxes of solid objects near a body are stored larger by this many metres. The objects' parts may move
    /// before the next search, like the wheels of a vehicle on its springs.
    /// </summary>
    const float Play = 0.4f;

    /// <summary>
    /// A counter that rises with each physics step, and when a solid object is added or jumps. Search results are stored with
    /// its value, and are out of date once it has risen.
    /// </summary>
    static int arrangement = 1;

    /// <summary>
    /// Cached lists of the solid objects near bodies, one list after the other, with the objects' bounding boxes. Cleared as
    /// soon as solid objects may have moved.
    /// </summary>
    static readonly List<(RigidBodyShape Thing, Bounds Box)> others = [];

    public static void SolidsChanged()
    {
        arrangement++;
        others.Clear();
    }

    /// <summary>
    /// Returns the solid objects near a body from a cache, which is filled again after objects have moved. False if the
    /// cached objects don't cover the whole box, so that the caller must search for them. For casts that start at a body and
    /// ignore it, such as those of wheels.
    /// </summary>
    /// <param name="way">The box around the cast's path.</param>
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

    /// <summary>Finds the solid objects around a body and stores them, because they are needed often.</summary>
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
