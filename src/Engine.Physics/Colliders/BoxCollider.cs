/*
 * Keeps a box's centre and size in the object's space; a new value passes through Reform, which
 * drops the old shape so that MakeShape builds another.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Vostrane.Engine;

/// <summary>A collider in the form of a box, parallel to its object's axes.</summary>
public sealed class BoxCollider : Collider
{
    Vector3 centre;
    Vector3 size = Vector3.One;

    [LevelValue]
    public Vector3 Centre
    {
        get => centre;
        set => Reform(ref centre, value);
    }

    [LevelValue]
    public Vector3 Size
    {
        get => size;
        set => Reform(ref size, value);
    }

    private protected override Bounds LocalBounds
    {
        get
        {
            // Without Abs, a negative size would swap the two corners.
            Vector3 half = Vector3.Abs(size) / 2;
            return new(centre - half, centre + half);
        }
    }

    /// <summary>
    /// Sides are at least 1 mm long, so size (2, 0, -1) at scale 1 gives 2, 0.001 and 1.
    /// </summary>
    private protected override (RigidBodyShape, Vector3, Quaternion)? MakeShape(Vector3 scale) =>
        (
            new BoxShape(Vector3.Max(Vector3.Abs(size * scale), new Vector3(1e-3f))),
            centre * scale,
            Quaternion.Identity
        );
}
