using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Vostrane.Engine;

/// <summary>A collider in the form of a sphere. If its object's scale differs between axes, the largest one is used.</summary>
public sealed class SphereCollider : Collider
{
    Vector3 centre;
    float radius = 0.5f;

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

    private protected override Bounds LocalBounds =>
        new(centre - new Vector3(radius), centre + new Vector3(radius));

    private protected override (RigidBodyShape, Vector3, Quaternion)? MakeShape(Vector3 scale)
    {
        Vector3 s = Vector3.Abs(scale);
        float largest = MathF.Max(s.X, MathF.Max(s.Y, s.Z));
        return (
            new SphereShape(MathF.Max(radius * largest, 1e-3f)),
            centre * scale,
            Quaternion.Identity
        );
    }
}
