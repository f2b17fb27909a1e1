namespace Vostrane.Game;

/// <summary>Calculates smooth curves for roads and tracks, as lists of points about a metre apart.</summary>
static class Track
{
    /// <summary>
    /// Points on a smooth curve that runs through all given points. They are about <paramref name="step"/> metres apart.
    /// </summary>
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

    /// <summary>
    /// Number of parts into which a curve is divided between two of the points that it runs through. Each part is about step
    /// metres long.
    /// </summary>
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

    /// <summary>Smooths a line: replaces each point by the average of itself and its neighbours. The two end points stay.</summary>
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

    /// <summary>Returns the same line with its points exactly one metre apart, measured horizontally.</summary>
    static List<Vector3> Even(List<Vector3> line)
    {
        List<Vector3> even = [line[0]];
        float left = 1;
        for (int i = 1; i < line.Count; i++)
        {
            Vector3 way = line[i] - line[i - 1];
            float length = new Vector2(way.X, way.Z).Length();
            for (; left <= length; left++)
                even.Add(line[i - 1] + way * (left / length));
            left -= length;
        }
        return even;
    }

    /// <summary>Widens bends in which a long truck would get stuck.</summary>
    public static List<Vector3> Widen(List<Vector3> line)
    {
        const int around = 14;
        const float tightest = 1 / 17f;
        line = Even(line);
        for (int round = 0; round < 150; round++)
        {
            bool[] isTight = new bool[line.Count];
            bool isAny = false;
            for (int i = 4; i < line.Count - 4; i++)
            {
                Vector3 before = line[i] - line[i - 4];
                Vector3 after = line[i + 4] - line[i];
                float turn = MathF.Abs(
                    MathF.Atan2(
                        before.X * after.Z - before.Z * after.X,
                        before.X * after.X + before.Z * after.Z
                    )
                );
                if (turn / 4 <= tightest)
                    continue;
                isAny = true;
                isTight
                    .AsSpan(Math.Max(i - around, 0)..Math.Min(i + around, line.Count))
                    .Fill(true);
            }
            if (!isAny)
                break;
            List<Vector3> soft = Soften(line, 7, 1);
            line = Even([.. line.Select((place, i) => isTight[i] ? soft[i] : place)]);
        }
        return line;
    }

    /// <summary>The line's direction at a point, in degrees clockwise from north.</summary>
    public static float HeadingAt(IReadOnlyList<Vector3> line, int i)
    {
        Vector3 way = line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)];
        return (MathF.Atan2(way.X, way.Z) * 180 / MathF.PI + 360) % 360;
    }
}
