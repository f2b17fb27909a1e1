namespace Vostrane.Game;

/// <summary>The way that a mission takes through its checkpoints, as the roads go. Heights don't count in its metres.</summary>
sealed class MissionWay
{
    readonly List<Vector3> points = [];

    /// <summary>Metres from the beginning to each point.</summary>
    readonly List<float> gone = [];

    /// <summary>Metres from the beginning to each checkpoint, to the end, and on a circuit back to the marker.</summary>
    readonly List<float> stops = [];

    public float Length => gone.Count > 0 ? gone[^1] : 0;

    public void Add(Vector3 point)
    {
        float on = points.Count == 0 ? 0 : Flat(point - points[^1]).Length();
        // Checkpoints often stand on the last point of the way to them.
        if (points.Count > 0 && on < 0.5f)
            return;
        gone.Add(Length + on);
        points.Add(point);
    }

    /// <summary>Adds a checkpoint or the end to the way.</summary>
    public void AddStop(Vector3 place)
    {
        Add(place);
        stops.Add(Length);
    }

    static Vector2 Flat(Vector3 way) => new(way.X, way.Z);

    /// <summary>Metres to a stop, counted from the first; beyond the last those to the last.</summary>
    public float ToStop(int stop) =>
        stop < 0 || stops.Count == 0 ? 0 : stops[Math.Min(stop, stops.Count - 1)];

    /// <summary>Metres along the way of a vehicle on its way to a stop, wherever it has strayed to.</summary>
    public float Nearest(Vector3 place, int stop)
    {
        (float from, float to) = (ToStop(stop - 1), ToStop(stop));
        (float nearest, float least) = (from, float.PositiveInfinity);
        for (int i = 1; i < points.Count; i++)
        {
            if (gone[i] <= from || gone[i - 1] >= to)
                continue;
            Vector2 side = Flat(points[i] - points[i - 1]);
            Vector2 off = Flat(place - points[i - 1]);
            float part = Math.Clamp(Vector2.Dot(off, side) / side.LengthSquared(), 0, 1);
            float away = (off - part * side).LengthSquared();
            if (away < least)
                (nearest, least) = (gone[i - 1] + part * (gone[i] - gone[i - 1]), away);
        }
        return Math.Clamp(nearest, from, to);
    }

    /// <summary>The place so many metres from the beginning.</summary>
    public Vector3 At(float metres)
    {
        int after = gone.BinarySearch(metres);
        if (after < 0)
            after = ~after;
        if (after == 0 || after >= points.Count)
            return points[Math.Min(after, points.Count - 1)];
        float part = (metres - gone[after - 1]) / (gone[after] - gone[after - 1]);
        return Vector3.Lerp(points[after - 1], points[after], part);
    }

    /// <summary>Draws a part of the way for a map.</summary>
    public void Trace(List<Vector2> line, float from, float to)
    {
        for (int i = 0; i < points.Count; i++)
            if (gone[i] > from && gone[i] <= to)
                line.Add(Flat(points[i]));
    }
}
