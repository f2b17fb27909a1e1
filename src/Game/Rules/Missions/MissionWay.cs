namespace Vostrane.Game;

/// <summary>Route of a mission through its checkpoints, along the roads. All its distances are horizontal.</summary>
sealed class MissionWay
{
    readonly List<Vector3> points = [];

    /// <summary>Distance in metres from the start to each point of the route.</summary>
    readonly List<float> gone = [];

    /// <summary>
    /// Distances in metres from the start to each checkpoint and to the end, and on a circuit also back to the marker.
    /// </summary>
    readonly List<float> stops = [];

    public float Length => gone.Count > 0 ? gone[^1] : 0;

    public void Add(Vector3 point)
    {
        float on = points.Count == 0 ? 0 : Flat(point - points[^1]).Length();
        // Skips a point that is less than half a metre from the last one: a checkpoint often lies right on a point of the
        // road.
        if (points.Count > 0 && on < 0.5f)
            return;
        gone.Add(Length + on);
        points.Add(point);
    }

    /// <summary>Adds a checkpoint or the end to the route.</summary>
    public void AddStop(Vector3 place)
    {
        Add(place);
        stops.Add(Length);
    }

    static Vector2 Flat(Vector3 way) => new(way.X, way.Z);

    /// <summary>
    /// Distance in metres from the start to a stop (a checkpoint or the end), given by its index. Indices that are too high
    /// mean the last stop.
    /// </summary>
    public float ToStop(int stop) =>
        stop < 0 || stops.Count == 0 ? 0 : stops[Math.Min(stop, stops.Count - 1)];

    /// <summary>
    /// Finds the point of the route that is nearest to a vehicle, and returns its distance in metres from the start. Only the
    /// part between the vehicle's last stop and its next one (<c>stop</c>) is searched, even if the vehicle is far off the
    /// route.
    /// </summary>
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

    /// <summary>The point on the route at this distance in metres from its start.</summary>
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

    /// <summary>Adds the part of the route between two distances in metres from its start to a line on a map.</summary>
    public void Trace(List<Vector2> line, float from, float to)
    {
        for (int i = 0; i < points.Count; i++)
            if (gone[i] > from && gone[i] <= to)
                line.Add(Flat(points[i]));
    }
}
