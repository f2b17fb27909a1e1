using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>A collider in the form of the convex hull of some points.</summary>
public sealed class HullCollider : Collider
{
    /// <summary>The thickness in metres given to a flat shape.</summary>
    const float Thickness = 0.02f;

    Vector3[] points = [];

    /// <summary>The hull's corners in the object's own space, at most a few dozen. Set the array again after changing it.</summary>
    public Vector3[] Points
    {
        get => points;
        set
        {
            points = value;
            FormChanged();
        }
    }

    private protected override Bounds LocalBounds => BoundsOf(points);

    internal static Bounds BoundsOf(ReadOnlySpan<Vector3> points)
    {
        Bounds box = Bounds.Empty;
        foreach (Vector3 p in points)
            box.Include(p);
        return box;
    }

    private protected override (RigidBodyShape, Vector3, Quaternion)? MakeShape(Vector3 scale) =>
        Make(points, scale, Stands);

    internal static (RigidBodyShape, Vector3, Quaternion)? Make(
        Vector3[] points,
        Vector3 scale,
        bool stands
    )
    {
        if (points.Length == 0)
            return null;
        JVector[] scaled = new JVector[points.Length];
        for (int i = 0; i < points.Length; i++)
        {
            scaled[i] = points[i] * scale;
            if (!float.IsFinite(scaled[i].LengthSquared()))
                throw new ArgumentException($"Point {i} of the hull is no place");
        }
        return (
            stands && StandingHull.HasVolume(scaled) ? new StandingHull(scaled) : MakeSolid(scaled),
            default,
            Quaternion.Identity
        );
    }

    internal static SolidHull MakeSolid(JVector[] points)
    {
        try
        {
            return new SolidHull(points);
        }
        catch (InvalidOperationException)
        {
            // A flat shape gets some thickness, because points in one plane have no volume.
            JVector[] thick = new JVector[points.Length * 8];
            for (int i = 0; i < thick.Length; i++)
                thick[i] =
                    points[i / 8]
                    + Thickness / 2 * new JVector((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1);
            return new SolidHull(thick);
        }
    }
}
