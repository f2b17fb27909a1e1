namespace Vostrane.Game;

/// <summary>A soft curve through points, as places about a metre apart.</summary>
static class Track
{
    /// <summary>Places along the curve, which runs through every point.</summary>
    public static List<Vector3> Through(IReadOnlyList<Vector3> points, float step = 1)
    {
        List<Vector3> line = [];
        for (int i = 0; i + 1 < points.Count; i++)
        {
            Vector3 from = points[i];
            Vector3 to = points[i + 1];
            Vector3 before = i > 0 ? points[i - 1] : 2 * from - to;
            Vector3 after = i + 2 < points.Count ? points[i + 2] : 2 * to - from;
            int steps = StepsBetween(from, to, step);
            for (int k = 0; k < steps; k++)
                line.Add(Between(before, from, to, after, (float)k / steps));
        }
        if (points.Count > 0)
            line.Add(points[^1]);
        return line;
    }

    /// <summary>How many places of the curve lie from a point up to the next.</summary>
    public static int StepsBetween(Vector3 from, Vector3 to, float step) =>
        Math.Clamp((int)(Vector3.Distance(from, to) / step), 1, 2000);

    static Vector3 Between(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        0.5f
        * (
            2 * b
            + (c - a) * t
            + (2 * a - 5 * b + 4 * c - d) * (t * t)
            + (3 * b - a - 3 * c + d) * (t * t * t)
        );

    /// <summary>Replaces each place by the mean of its neighbours; the ends stay.</summary>
    public static List<Vector3> Soften(List<Vector3> line, int radius, int rounds)
    {
        for (int round = 0; round < rounds; round++)
        {
            List<Vector3> soft = [.. line];
            for (int i = 1; i + 1 < line.Count; i++)
            {
                int reach = Math.Min(radius, Math.Min(i, line.Count - 1 - i));
                Vector3 sum = Vector3.Zero;
                for (int k = -reach; k <= reach; k++)
                    sum += line[i + k];
                soft[i] = sum / (2 * reach + 1);
            }
            line = soft;
        }
        return line;
    }

    /// <summary>Degrees from north at a place of a line, as vehicles count them.</summary>
    public static float HeadingAt(IReadOnlyList<Vector3> line, int i)
    {
        Vector3 way = line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)];
        return (MathF.Atan2(way.X, way.Z) * 180 / MathF.PI + 360) % 360;
    }
}
