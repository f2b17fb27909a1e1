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

    /// <summary>
    /// Cliffs and steep slopes beside roads are worth a long way round: each metre by which the ground rises or falls there beyond
    /// <c>Steep</c> metres in a metre counts as <c>Cliff</c> metres of road. The ground is looked at every <c>Stride</c> metres.
    /// </summary>
    const float Steep = 0.4f;
    const float Cliff = 500;
    const float Stride = 2;

    /// <summary>
    /// Rivers too deep to ford are worth a detour too: each metre of water above <c>Ford</c> counts as <c>Deep</c> metres of road.
    /// The depth is taken at every third stride, and not on ways longer than <c>Farthest</c>: they are hardly ever taken, and looking
    /// for water on them would cost time.
    /// </summary>
    const float Ford = 0.6f;
    const float Deep = 500;
    const int Soundings = 3;
    const float Farthest = 400;

    /// <summary>The longest detour in metres round things that stand between a place and the road.</summary>
    const float Detour = 40;

    /// <summary>Turning round counts as much as this many metres of road: there may be little room for it.</summary>
    const float TurningRound = 60;

    /// <summary>The way's direction is taken this many metres from the vehicle; nearer points may lie in any direction.</summary>
    const float Ahead = 15;

    /// <summary>How many points of the roads are followed to see whether a way comes back past the vehicle.</summary>
    const int ComesBack = 6;

    /// <summary>Whether a thing stands between two places beside the roads.</summary>
    public Func<Vector2, Vector2, bool> IsBarred { get; init; } = static (_, _) => false;

    readonly LevelFile level;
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
        (this.level, this.to) = (level, to);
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
        left = [.. points.Select(point => Beside(point, to))];
        next = [.. points.Select(static _ => -1)];
        Search(
            neighbours
                .Concat(neighbours.Select(static pair => (pair.Item2, pair.Item1)))
                .ToLookup(static pair => pair.Item1, static pair => pair.Item2)
        );
    }

    /// <summary>How many metres of road a straight way beside the roads counts as.</summary>
    float Beside(Vector2 a, Vector2 b)
    {
        float metres = Vector2.Distance(a, b);
        int strides = Math.Max(1, (int)(metres / Stride));
        float last = level.HeightAt(a.X, a.Y);
        float cliffs = 0;
        float deep = 0;
        for (int i = 1; i <= strides; i++)
        {
            Vector2 at = Vector2.Lerp(a, b, i / (float)strides);
            float height = level.HeightAt(at.X, at.Y);
            cliffs += MathF.Max(0, MathF.Abs(height - last) - Steep * metres / strides);
            last = height;
            if (i % Soundings == 0 && metres < Farthest && level.WaterAt(at.X, at.Y) is { } surface)
                deep += MathF.Max(0, surface - height - Ford);
        }
        return Rough * metres + Cliff * cliffs + Deep * deep;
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

    /// <summary>
    /// Adds the way from a place to the destination to a line. <c>ahead</c> is the direction in which the vehicle stands there,
    /// of length 1, so that it needn't turn round if another way is hardly longer; zero if that doesn't matter.
    /// </summary>
    public void Trace(Vector2 from, List<Vector2> line, Vector2 ahead = default)
    {
        for (int at = Entry(from, ahead); at >= 0; at = next[at])
            line.Add(points[at]);
        line.Add(to);
    }

    /// <summary>The point at which the way from a place reaches the roads; -1 if it doesn't.</summary>
    int Entry(Vector2 from, Vector2 ahead)
    {
        (int first, float least) = (-1, Beside(from, to) + Turn(to));
        Choose(false);
        // Objects beside a road don't bar those who are on it.
        if (
            first >= 0 && Vector2.Distance(from, points[first]) < Junction
            || !IsBarred(from, first < 0 ? to : points[first])
        )
            return first;
        least += Detour;
        Choose(true);
        return first;

        void Choose(bool inTheOpen)
        {
            for (int i = 0; i < points.Count; i++)
                if (
                    Rough * Vector2.Distance(from, points[i]) + left[i] is var through
                    && through < least
                    && Beside(from, points[i]) + left[i] + Turn(Beyond(i)) is var metres
                    && metres < least
                    && !(inTheOpen && IsBarred(from, points[i]))
                )
                    (first, least) = (i, metres);
        }

        // Follows the way from a point of the roads until it has left the place behind. A way that begins ahead may soon come back
        // past the vehicle, which then has to turn round after all.
        Vector2 Beyond(int point)
        {
            int beyond = point;
            for (int at = point, i = 0; at >= 0 && i < ComesBack; at = next[at], i++)
                if (Vector2.Distance(from, points[at]) < Ahead)
                    beyond = next[at];
            return beyond >= 0 ? points[beyond] : to;
        }

        float Turn(Vector2 towards) =>
            towards == from
                ? 0
                : TurningRound * (1 - Vector2.Dot(ahead, Vector2.Normalize(towards - from))) / 2;
    }
}
