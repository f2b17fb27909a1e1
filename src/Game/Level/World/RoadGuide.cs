namespace Vostrane.Game;

/// <summary>
/// The shortest way along a level's roads to one place, from wherever one is. Lanes count as roads here: ways out of walled
/// places, which wheels don't wear.
/// </summary>
public sealed class RoadGuide
{
    /// <summary>Roads meet where points of theirs are at most this many metres apart.</summary>
    const float Junction = 14;

    /// <summary>A metre beside roads counts as much as this many metres of road.</summary>
    const float Rough = 2.5f;

    /// <summary>The longest detour in metres round things that stand between a place and the road.</summary>
    const float Detour = 40;

    /// <summary>Whether a thing stands between two places beside the roads.</summary>
    public Func<Vector2, Vector2, bool> IsBarred { get; init; } = static (_, _) => false;

    readonly Vector2 to;
    readonly List<Vector2> points = [];

    /// <summary>
    /// For each point of a road, the metres from there to the destination, and the next point on the way; -1 if the way leaves
    /// the roads there.
    /// </summary>
    readonly float[] left;
    readonly int[] next;

    public RoadGuide(LevelFile level, Vector2 to)
    {
        this.to = to;
        List<(int, int)> neighbours = [];
        foreach ((string name, List<LevelPoint> road) in level.Points)
            if (
                name.StartsWith("road", StringComparison.Ordinal)
                || name.StartsWith("lane", StringComparison.Ordinal)
            )
                for (int i = 0; i < road.Count; i++)
                {
                    if (i > 0)
                        neighbours.Add((points.Count - 1, points.Count));
                    points.Add(new Vector2(road[i].Position.X, road[i].Position.Z));
                }
        for (int a = 0; a < points.Count; a++)
        for (int b = a + 1; b < points.Count; b++)
            if (Vector2.DistanceSquared(points[a], points[b]) < Junction * Junction)
                neighbours.Add((a, b));
        left = [.. points.Select(point => Rough * Vector2.Distance(point, to))];
        next = [.. points.Select(static _ => -1)];
        Search(
            neighbours
                .Concat(neighbours.Select(static pair => (pair.Item2, pair.Item1)))
                .ToLookup(static pair => pair.Item1, static pair => pair.Item2)
        );
    }

    /// <summary>Finds the shortest ways by Dijkstra's algorithm, from the destination outwards.</summary>
    void Search(ILookup<int, int> neighbours)
    {
        PriorityQueue<int, float> open = new(left.Select(static (metres, i) => (i, metres)));
        while (open.TryDequeue(out int at, out float metres))
            if (metres <= left[at])
                foreach (int other in neighbours[at])
                {
                    float through = metres + Vector2.Distance(points[at], points[other]);
                    if (through >= left[other])
                        continue;
                    (left[other], next[other]) = (through, at);
                    open.Enqueue(other, through);
                }
    }

    /// <summary>Adds the way from a place to the destination to a line.</summary>
    public void Trace(Vector2 from, List<Vector2> line)
    {
        for (int at = Entry(from); at >= 0; at = next[at])
            line.Add(points[at]);
        line.Add(to);
    }

    /// <summary>The point at which the way from a place reaches the roads; -1 if it doesn't.</summary>
    int Entry(Vector2 from)
    {
        (int first, float least) = (-1, Rough * Vector2.Distance(from, to));
        for (int i = 0; i < points.Count; i++)
            if (Through(i) is var metres && metres < least)
                (first, least) = (i, metres);
        // Objects beside a road don't bar those who are on it.
        if (
            first < 0
            || Vector2.Distance(from, points[first]) < Junction
            || !IsBarred(from, points[first])
        )
            return first;
        least += Detour;
        for (int i = 0; i < points.Count; i++)
            if (Through(i) is var metres && metres < least && !IsBarred(from, points[i]))
                (first, least) = (i, metres);
        return first;

        float Through(int point) => Rough * Vector2.Distance(from, points[point]) + left[point];
    }
}
