/*
 * Turns a radius, full height and axis into a capsule or sphere for the object's scale; a new
 * value passes through Reform, which drops the old shape so that MakeShape runs again.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Vostrane.Engine;

/// <summary>A collider in the form of a rod with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    Vector3 centre;
    float radius = 0.5f;
    float height = 2;
    int axis = 1;

    public Vector3 Centre
    {
        get => centre;
        set => Reform(ref centre, value);
    }

    public float Radius
    {
        get => radius;
        set => Reform(ref radius, value);
    }

    /// <summary>The length from end to end, including the round caps.</summary>
    public float Height
    {
        get => height;
        set => Reform(ref height, value);
    }

    /// <summary>The capsule's own axis: 0 is x, 1 is y, 2 is z.</summary>
    public int Axis
    {
        get => axis;
        set => Reform(ref axis, value);
    }

    private protected override Bounds LocalBounds
    {
        get
        {
            Vector3 half = new(radius);
            // A height below twice the radius gives a sphere's bounds, as in MakeShape.
            half[axis] = MathF.Max(radius, height / 2);
            return new(centre - half, centre + half);
        }
    }

    private protected override (RigidBodyShape, Vector3, Quaternion)? MakeShape(Vector3 scale)
    {
        Vector3 s = Vector3.Abs(scale);
        // The cross-section must stay round, so the larger scale across the axis counts; for axis
        // 1, that of z or x.
        float across = MathF.Max(s[(axis + 1) % 3], s[(axis + 2) % 3]);
        float r = MathF.Max(radius * across, 1e-3f);
        // Length between the caps: height 2 and radius 0.5 leave 1 at scale 1, but 0 at scale (3,
        // 1, 1), where r is 1.5.
        float straight = MathF.Max(height * s[axis] - 2 * r, 0);
        // The library's capsule stands along y, so only x and z need a quarter turn.
        Quaternion turn = axis switch
        {
            0 => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2),
            2 => Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2),
            _ => Quaternion.Identity,
        };
        RigidBodyShape shape = straight > 0 ? new CapsuleShape(r, straight) : new SphereShape(r);
        return (shape, centre * scale, turn);
    }
}
