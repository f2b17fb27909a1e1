using System.Numerics;

namespace Vostrane.Engine;

/// <summary>The tight convex skin around some points.</summary>
public sealed class HullCollider : Collider
{
    /// <summary>At most a few dozen, in the object's own space.</summary>
    public Vector3[] Points { get; set; } = [];
}
