using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>Seconds that a body's way is looked ahead for solid things, and the metres that are looked at in any case.</summary>
    const float Foresight = 0.15f;
    const float Surroundings = 1.2f;

    /// <summary>Grows with each simulation, and when something solid comes or jumps: what was free of things may no longer be.</summary>
    static int arrangement = 1;

    public static void SolidsChanged() => arrangement++;

    /// <summary>Whether nothing but ground stands around a body and on its way. Asked often, looked up once.</summary>
    public static bool IsAlone(RigidBody body)
    {
        ref Neighbourhood known = ref body.neighbourhood;
        if (known.Arrangement == arrangement)
            return known.IsFree;
        (known.Arrangement, known.IsFree) = (arrangement, false);
        JBoundingBox box = JBoundingBox.SmallBox;
        foreach (Collider collider in body.colliders)
            if (!collider.IsTrigger && collider.part is { } part)
            {
                JBoundingBox.AddPointInPlace(ref box, part.WorldBoundingBox.Min);
                JBoundingBox.AddPointInPlace(ref box, part.WorldBoundingBox.Max);
            }
        if (box.Min.X > box.Max.X)
            return false;
        Vector3 reach = new(MathF.Max(Surroundings, body.Velocity.Length() * Foresight));
        known.Box = new Bounds(box.Min - (JVector)reach, box.Max + (JVector)reach);
        near.Clear();
        World.DynamicTree.Query(near, new JBoundingBox(known.Box.Min, known.Box.Max));
        foreach (IDynamicTreeProxy proxy in near)
            if (proxy is IOwned owned && !ReferenceEquals(owned.Owner.body, body))
                return false;
        known.IsFree = true;
        return true;
    }

    /// <summary>Whether a cast that ignores a body can meet nothing but ground: so it is with most wheels, most of the time.</summary>
    static bool MeetsGroundOnly(RigidBody? ignored, Vector3 from, Vector3 to, float radius) =>
        ignored?.raw is not null
        && IsAlone(ignored)
        && ignored.neighbourhood.Box.Contains(Vector3.Min(from, to) - new Vector3(radius))
        && ignored.neighbourhood.Box.Contains(Vector3.Max(from, to) + new Vector3(radius));
}
