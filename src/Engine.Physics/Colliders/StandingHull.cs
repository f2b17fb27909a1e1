using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>A convex hull for objects that never move. Its mass takes long to calculate, so that waits until it is needed.</summary>
sealed class StandingHull : RigidBodyShape
{
    /// <summary>Thickness in metres below which a set of points counts as flat, so that it has no volume.</summary>
    const float Thinnest = 0.01f;

    readonly JVector[] points;
    readonly VertexSupportMap skin;
    readonly JVector centre;
    SolidHull? weighed;

    public StandingHull(JVector[] points)
    {
        this.points = points;
        skin = new VertexSupportMap(points);
        foreach (JVector p in points)
            centre += (1f / points.Length) * p;
    }

    public override void SupportMap(in JVector direction, out JVector result) =>
        skin.SupportMap(direction, out result);

    public override void GetCenter(out JVector point) => point = centre;

    public override void CalculateMassInertia(
        out JSymmetricMatrix inertia,
        out JVector com,
        out float mass
    )
    {
        weighed ??= HullCollider.MakeSolid(points);
        weighed.CalculateMassInertia(out inertia, out com, out mass);
    }

    /// <summary>Whether points enclose a volume: finds a large triangle among them, and the point farthest from its plane.</summary>
    public static bool HasVolume(ReadOnlySpan<JVector> points)
    {
        JVector a = points[0];
        JVector along = Farthest(points, a, static (p, _) => p.LengthSquared(), default);
        if (along.Length() < Thinnest)
            return false;
        along = JVector.Normalize(along);
        JVector across = Farthest(points, a, static (p, l) => (p % l).LengthSquared(), along);
        JVector normal = along % across;
        if (normal.Length() < Thinnest)
            return false;
        normal = JVector.Normalize(normal);
        JVector off = Farthest(points, a, static (p, n) => MathF.Abs(JVector.Dot(p, n)), normal);
        return MathF.Abs(JVector.Dot(off, normal)) >= Thinnest;
    }

    /// <summary>
    /// Finds the point that is farthest from a starting point, and returns the vector to it. The function "measure"
    /// calculates each distance from the vector and the given direction.
    /// </summary>
    static JVector Farthest(
        ReadOnlySpan<JVector> points,
        JVector from,
        Func<JVector, JVector, float> measure,
        JVector direction
    )
    {
        JVector best = default;
        float most = -1;
        foreach (JVector p in points)
            if (measure(p - from, direction) is var far && far > most)
                (most, best) = (far, p - from);
        return best;
    }
}
