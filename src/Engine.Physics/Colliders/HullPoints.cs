using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Selects, from many points, the few that determine their convex hull.</summary>
static class HullPoints
{
    public static Vector3[] Of(Vector3[] points, int most)
    {
        if (points.Length <= most)
            return points;
        // Choose the outermost point in each of many directions, which are spread evenly over a sphere.
        List<Vector3> chosen = [];
        float golden = MathF.PI * (3 - MathF.Sqrt(5));
        for (int i = 0; i < most; i++)
        {
            float y = 1 - 2 * (i + 0.5f) / most;
            float r = MathF.Sqrt(1 - y * y);
            Vector3 direction = new(r * MathF.Cos(golden * i), y, r * MathF.Sin(golden * i));
            Vector3 best = points[0];
            foreach (Vector3 p in points)
                if (Vector3.Dot(p, direction) > Vector3.Dot(best, direction))
                    best = p;
            if (!chosen.Contains(best))
                chosen.Add(best);
        }
        return [.. chosen];
    }
}
