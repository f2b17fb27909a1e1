using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>Seconds that a body's way is looked ahead for solid things.</summary>
    const float Foresight = 0.15f;

    /// <summary>Whether anything but ground stands where a body may soon be.</summary>
    public static bool IsNearSolids(RigidBody body)
    {
        JBoundingBox box = JBoundingBox.SmallBox;
        foreach (Collider collider in body.colliders)
            if (!collider.IsTrigger && collider.part is { } part)
            {
                JBoundingBox.AddPointInPlace(ref box, part.WorldBoundingBox.Min);
                JBoundingBox.AddPointInPlace(ref box, part.WorldBoundingBox.Max);
            }
        if (box.Min.X > box.Max.X)
            return false;
        JVector reach = new(body.Velocity.Length() * Foresight);
        near.Clear();
        World.DynamicTree.Query(near, new JBoundingBox(box.Min - reach, box.Max + reach));
        foreach (IDynamicTreeProxy proxy in near)
            if (proxy is IOwned owned && !ReferenceEquals(owned.Owner.body, body))
                return true;
        return false;
    }
}
