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

    /// <summary>
    /// Deep mud on a road holds up whoever has no large tyres yet: a metre of it counts as <c>Mire</c> metres. Road points up to
    /// <c>MireEdge</c> metres from a marked point lie in it.
    /// </summary>
    const float Mire = 5;
    const float MireEdge = 8;

    /// <summary>
    /// In woods the way keeps to the road as long as it can: each tree close to the last stretch, which leads from the road to the
    /// destination, counts as <c>Tree</c> metres of road. Trees are looked for every <c>TreeStride</c> metres, and less often on long
    /// stretches: at <c>MostLooks</c> places. Who is within <c>Wide</c> metres of his destination sees it, and isn't sent back to
    /// the road.
    /// </summary>
    const float Wide = 60;
    const float Tree = 60;
    const float TreeStride = 3;
    const int MostLooks = 40;

    /// <summary>Metres beside a tree at which the way leads round it.</summary>
    const float Round = 5;

    /// <summary>The longest detour in metres round things that stand between a place and the road.</summary>
    const float Detour = 40;

    /// <summary>Turning round counts as much as this many metres of road: there may be little room for it.</summary>
    const float TurningRound = 60;

    /// <summary>The way's direction is taken this many metres from the vehicle; nearer points may lie in any direction.</summary>
    const float Ahead = 15;

    /// <summary>Metres of road after which one sees where a way leads.</summary>
    const float Leads = 40;

    /// <summary>
    /// A wall between a place and the destination counts as this many metres of road: the way leads through a gate instead. Walls are
    /// looked for on ways of at most <c>Fields</c> metres.
    /// </summary>
    const float Wall = 400;
    const float Fields = 150;

    readonly LevelFile level;
    readonly Vector2 to;
    readonly Func<Vector2, bool>? isWooded;
    readonly Func<Vector2, Vector2, bool>? isBarred;
    readonly Func<Vector2, Vector2, bool>? isWalled;
    readonly RoughWay? rough;
    readonly List<Vector2> points = [];

    /// <summary>For each point of a road, whether deep mud lies there.</summary>
    readonly bool[] isMire;

    /// <summary>
    /// For each point of a road, the metres from there to the destination, and the next point on the way; -1 if the way leaves
    /// the roads there.
    /// </summary>
    readonly float[] left;
    readonly int[] next;

    /// <param name="level">The level with its roads.</param>
    /// <param name="to">The destination.</param>
    /// <param name="isWooded">Whether a tree or stone stands so close to a place that a truck would hit it.</param>
    /// <param name="isBarred">Whether a thing that one drives round stands between two places beside the roads.</param>
    /// <param name="isWalled">Whether a wall stands between two places.</param>
    /// <param name="rough">The ways over open ground to a destination far from all roads; null if it lies close to one.</param>
    public RoadGuide(
        LevelFile level,
        Vector2 to,
        Func<Vector2, bool>? isWooded = null,
        Func<Vector2, Vector2, bool>? isBarred = null,
        Func<Vector2, Vector2, bool>? isWalled = null,
        RoughWay? rough = null
    )
    {
        (this.level, this.to, this.rough) = (level, to, rough);
        (this.isWooded, this.isBarred, this.isWalled) = (isWooded, isBarred, isWalled);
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
        Vector2[] mires =
        [
            .. level
                .Points.Where(static line => line.Key.StartsWith("soft", StringComparison.Ordinal))
                .SelectMany(static line => line.Value.Select(static point => point.Position))
                .Concat(level.Muds.Select(static mud => mud.Position))
                .Select(static at => new Vector2(at.X, at.Z)),
        ];
        isMire =
        [
            .. points.Select(point =>
                Array.Exists(mires, mire => Vector2.Distance(mire, point) < MireEdge)
            ),
        ];
        left = [.. points.Select(Straight)];
        next = [.. points.Select(static _ => -1)];
        Search(
            neighbours
                .Concat(neighbours.Select(static pair => (pair.Item2, pair.Item1)))
                .ToLookup(static pair => pair.Item1, static pair => pair.Item2)
        );
    }

    bool IsBarred(Vector2 from, Vector2 on) => isBarred?.Invoke(from, on) == true;

    bool IsWalled(Vector2 from, Vector2 on) =>
        Vector2.Distance(from, on) < Fields && isWalled?.Invoke(from, on) == true;

    /// <summary>
    /// How many metres of road the way from a place to the destination counts as if it takes no road. Beyond the ways over open ground
    /// nobody leaves the road: the straight way from there would seem easier than those.
    /// </summary>
    float Straight(Vector2 from) =>
        rough is null ? Beside(from, to) : rough.Effort(from) ?? float.PositiveInfinity;

    /// <summary>By how many metres of road a wall lengthens the straight way from a place to the destination.</summary>
    float Walls(Vector2 from) => rough?.Effort(from) is null && IsWalled(from, to) ? Wall : 0;

    /// <summary>By how many metres of road the trees and walls on the last stretch lengthen it.</summary>
    float Woods(Vector2 from)
    {
        if (rough?.Effort(from) is not null)
            return 0;
        float metres = Vector2.Distance(from, to);
        float wall = Walls(from);
        if (isWooded is null)
            return wall;
        float stride = MathF.Max(TreeStride, metres / MostLooks);
        float trees = 0;
        for (float at = stride; at < metres; at += stride)
            if (isWooded(Vector2.Lerp(from, to, at / metres)))
                trees += stride / TreeStride;
        return Tree * trees + wall;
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

    /// <summary>
    /// Finds the shortest ways by Dijkstra's algorithm, from the destination outwards. Trees are looked for only where the way may
    /// leave the road: that is at few points.
    /// </summary>
    void Search(ILookup<int, int> neighbours)
    {
        bool[] isDone = new bool[points.Count];
        bool[] isSeen = new bool[points.Count];
        PriorityQueue<int, float> open = new(left.Select(static (metres, i) => (i, metres)));
        while (open.TryDequeue(out int at, out float metres))
        {
            if (isDone[at] || metres > left[at])
                continue;
            if (next[at] < 0 && !isSeen[at] && Woods(points[at]) is var woods and > 0)
            {
                (isSeen[at], left[at]) = (true, metres + woods);
                foreach (int other in neighbours[at])
                    if (isDone[other])
                        Lead(at, other);
                open.Enqueue(at, left[at]);
                continue;
            }
            isDone[at] = true;
            foreach (int other in neighbours[at])
                if (Lead(other, at))
                    open.Enqueue(other, left[other]);
        }

        // Leads from one point on to a neighbour, if that is shorter than its way so far.
        bool Lead(int from, int on)
        {
            float through =
                left[on]
                + Vector2.Distance(points[from], points[on])
                    * (isMire[from] || isMire[on] ? Mire : 1);
            if (through >= left[from])
                return false;
            (left[from], next[from]) = (through, on);
            return true;
        }
    }

    /// <summary>
    /// Adds the way from a place to the destination to a line. <c>ahead</c> is the direction in which the vehicle stands there,
    /// of length 1, so that it needn't turn round if another way is hardly longer; zero if that doesn't matter.
    /// </summary>
    public void Trace(Vector2 from, List<Vector2> line, Vector2 ahead = default)
    {
        int entry = Entry(from, ahead);
        if (entry < 0 && rough is null && PastTrees(from) is { } bend)
            line.Add(bend);
        for (int at = entry; at >= 0; at = next[at])
            line.Add(points[at]);
        rough?.Trace(entry < 0 ? from : line[^1], line);
        line.Add(to);
    }

    /// <summary>
    /// Place beside the nearest tree that stands between the player and his destination, from which he goes on freely; null if
    /// there is no such tree, or no way past it. Keeps the last answer until he has moved on.
    /// </summary>
    Vector2? PastTrees(Vector2 from)
    {
        if (isWooded is null || Vector2.Distance(from, to) > Wide)
            return null;
        if (Vector2.Distance(from, bentFrom) < 1)
            return bend;
        (bentFrom, bend) = (from, null);
        if (FirstTree(from, to) is not { } tree)
            return null;
        Vector2 way = Vector2.Normalize(to - from);
        float least = float.PositiveInfinity;
        foreach (float aside in (ReadOnlySpan<float>)[-Round, Round, -2 * Round, 2 * Round])
        {
            Vector2 beside = tree + aside * new Vector2(way.Y, -way.X);
            float metres = Vector2.Distance(from, beside) + Vector2.Distance(beside, to);
            if (metres < least && FirstTree(from, beside) is null && FirstTree(beside, to) is null)
                (least, bend) = (metres, beside);
        }
        return bend;
    }

    Vector2 bentFrom = new(float.PositiveInfinity);
    Vector2? bend;

    /// <summary>The first tree that stands in the way between two places; null if there is none.</summary>
    Vector2? FirstTree(Vector2 a, Vector2 b)
    {
        float metres = Vector2.Distance(a, b);
        for (float at = TreeStride; at < metres; at += TreeStride)
            if (Vector2.Lerp(a, b, at / metres) is var place && isWooded!(place))
                return place;
        return null;
    }

    /// <summary>How many metres of road the way from a place to the destination counts as.</summary>
    public float Effort(Vector2 from) =>
        Entry(from, default) is var entry and >= 0
            ? Beside(from, points[entry]) + left[entry]
            : Straight(from);

    /// <summary>
    /// Whether the way has left the roads for its last stretch. From then on trees don't lead back to the road: there will always be one
    /// more of them, and the player would drive to and fro.
    /// </summary>
    bool isOnLastStretch;

    /// <summary>The point at which the way from a place reaches the roads; -1 if it doesn't.</summary>
    int Entry(Vector2 from, Vector2 ahead)
    {
        int entry = FindEntry(from, ahead);
        isOnLastStretch = entry < 0;
        return entry;
    }

    const float Steady = 150;

    int FindEntry(Vector2 from, Vector2 ahead)
    {
        (int first, float least) = (-1, Straight(from) + Turn(to) + Walls(from));
        // A player who has left the road for good isn't called back by one that is hardly better.
        if (rough is not null && isOnLastStretch)
            least -= Steady;
        Choose(false);
        if (
            first < 0
            && !isOnLastStretch
            && Vector2.Distance(from, to) > Wide
            && Woods(from) is var woods and > 0
        )
        {
            least += woods;
            Choose(false);
        }
        // Objects beside a road don't bar those who are on it.
        if (first >= 0 && Vector2.Distance(from, points[first]) < Junction)
            return first;
        bool isBehindWall = first >= 0 && IsWalled(from, points[first]);
        if (!isBehindWall && !IsBarred(from, first < 0 ? to : points[first]))
            return first;
        least += isBehindWall ? Wall : Detour;
        Choose(true);
        return first;

        void Choose(bool inTheOpen)
        {
            for (int i = 0; i < points.Count; i++)
                if (
                    Rough * Vector2.Distance(from, points[i]) + left[i] is var through
                    && through < least
                    && Beside(from, points[i]) + left[i] + TurnInto(i) is var metres
                    && metres < least
                    && !(inTheOpen && (IsBarred(from, points[i]) || IsWalled(from, points[i])))
                )
                    (first, least) = (i, metres);
        }

        // A way that begins ahead may soon come back past the vehicle, which then has to turn round after all.
        float TurnInto(int point) => MathF.Max(Turn(Beyond(point, 0)), Turn(Beyond(point, Leads)));

        // Follows the way from a point of the roads for some metres, and until it has left the place behind.
        Vector2 Beyond(int point, float metres)
        {
            Vector2 last = points[point];
            while (point >= 0 && (metres > 0 || Vector2.Distance(from, points[point]) < Ahead))
            {
                metres -= Vector2.Distance(last, points[point]);
                last = points[point];
                point = next[point];
            }
            return point >= 0 ? points[point] : to;
        }

        float Turn(Vector2 towards) =>
            towards == from
                ? 0
                : TurningRound * (1 - Vector2.Dot(ahead, Vector2.Normalize(towards - from))) / 2;
    }
}
