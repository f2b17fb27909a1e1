using System.Numerics;
using System.Runtime.CompilerServices;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>A triangle of the terrain, as a shape for the physics library.</summary>
struct Facet : ISupportMappable
{
    public JVector A;
    public JVector B;
    public JVector C;

    public readonly JVector Up => JVector.Normalize((B - A) % (C - A));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public readonly void SupportMap(in JVector direction, out JVector result)
    {
        float a = JVector.Dot(A, direction);
        float b = JVector.Dot(B, direction);
        float c = JVector.Dot(C, direction);
        result =
            a >= b && a >= c ? A
            : b >= c ? B
            : C;
    }

    public readonly void GetCenter(out JVector point) => point = (1f / 3) * (A + B + C);

    /// <summary>
    /// Whether a ray hits the triangle from above. Also returns the distance along the ray, in multiples of the direction's
    /// length.
    /// </summary>
    public readonly bool RayCast(in JVector from, in JVector direction, out float way)
    {
        way = 0;
        JVector ab = B - A;
        JVector ac = C - A;
        JVector n = ab % ac;
        float sink = JVector.Dot(direction, n);
        if (sink >= 0)
            return false;
        JVector start = from - A;
        way = -JVector.Dot(start, n) / sink;
        if (way < 0)
            return false;
        JVector side = start % direction;
        float u = JVector.Dot(ac, side) / -sink;
        float v = -JVector.Dot(ab, side) / -sink;
        return u >= -1e-5f && v >= -1e-5f && u + v <= 1 + 1e-5f;
    }

    /// <summary>
    /// Finds where a moving sphere first touches the triangle: on its face, else at an edge, else at a corner. Only hits from
    /// above count. The caller passes the distance of the nearest hit found so far, and only a nearer one replaces it.
    /// </summary>
    public readonly bool SphereCast(
        in JVector from,
        float radius,
        in JVector direction,
        in JVector up,
        ref float way,
        ref Vector3 point,
        ref Vector3 normal
    )
    {
        float height = JVector.Dot(from - A, up);
        float sink = JVector.Dot(direction, up);
        if (height < 0 || sink >= 0)
            return false;
        float toPlane = (radius - height) / sink;
        if (toPlane > way)
            return false;
        JVector touch = from + direction * toPlane - up * radius;
        if (toPlane >= 0)
        {
            if (Holds(touch, up))
            {
                (way, point, normal) = (toPlane, touch, up);
                return true;
            }
        }
        else if (Holds(from - up * height, up))
            return false;
        bool hit = Edge(from, radius, direction, A, B, ref way, ref touch);
        hit |= Edge(from, radius, direction, B, C, ref way, ref touch);
        hit |= Edge(from, radius, direction, C, A, ref way, ref touch);
        if (hit)
            (point, normal) = (touch, JVector.Normalize(from + direction * way - touch));
        return hit;
    }

    /// <summary>Whether a point is inside the triangle's outline, seen along its normal.</summary>
    public readonly bool Holds(in JVector p, in JVector n) =>
        JVector.Dot((B - A) % (p - A), n) >= 0
        && JVector.Dot((C - B) % (p - B), n) >= 0
        && JVector.Dot((A - C) % (p - C), n) >= 0;

    static bool Edge(
        in JVector from,
        float radius,
        in JVector direction,
        in JVector a,
        in JVector b,
        ref float way,
        ref JVector point
    )
    {
        JVector along = b - a;
        JVector start = from - a;
        float length = along.LengthSquared();
        float alongWay = JVector.Dot(along, direction);
        float alongStart = JVector.Dot(along, start);
        float p = length - alongWay * alongWay;
        if (p > 1e-9f)
        {
            float q = length * JVector.Dot(start, direction) - alongWay * alongStart;
            float r = length * (start.LengthSquared() - radius * radius) - alongStart * alongStart;
            float root = q * q - p * r;
            if (root >= 0)
            {
                float t = (-q - MathF.Sqrt(root)) / p;
                float s = (alongStart + t * alongWay) / length;
                if (t >= 0 && t < way && s is >= 0 and <= 1)
                {
                    way = t;
                    point = a + along * s;
                    return true;
                }
            }
        }
        // Test whether the sphere hits the corner at which this edge starts. The corner at its end is tested as the start of
        // the next edge.
        float toCorner = JVector.Dot(start, direction);
        float depth = toCorner * toCorner - start.LengthSquared() + radius * radius;
        if (depth < 0)
            return false;
        float first = -toCorner - MathF.Sqrt(depth);
        if (first < 0 || first >= way)
            return false;
        way = first;
        point = a;
        return true;
    }
}
