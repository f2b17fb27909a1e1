namespace Vostrane.Game;

/// <summary>
/// The easiest ways over open ground to a place that lies off the roads: round trees, cliffs, deep water and walls, from wherever
/// one is near it.
/// </summary>
public sealed class RoughWay
{
    /// <summary>Distance in metres between the spots that a way leads over, and how many of them lie between middle and edge.</summary>
    const float Cell = 4;
    const int Reach = 75;
    const int Row = 2 * Reach + 1;

    /// <summary>
    /// Costs, in metres of road: a metre over open ground, a spot beside a tree, and a wall.
    /// </summary>
    const float Rough = 2.5f;
    const float Tree = 120;
    const float Wall = 400;

    /// <summary>
    /// Slopes up to <c>Gentle</c> are easy. Each further metre of height counts as <c>Slope</c> metres, and beyond <c>Steep</c> as
    /// <c>Cliff</c> metres more; so does each metre of water above <c>Ford</c>.
    /// </summary>
    const float Gentle = 0.2f;
    const float Slope = 300;
    const float Steep = 0.3f;
    const float Cliff = 2000;
    const float Ford = 0.6f;

    /// <summary>
    /// A truck also tips over beside a slope, and where its wheels sink into cracks: by up to <c>Crack</c> metres ground may be higher
    /// or lower than halfway between the places <c>Half</c> metres to both sides of it.
    /// </summary>
    const float Crack = 0.25f;
    const float Half = 2;

    readonly Vector2 to;
    readonly float[] left = new float[Row * Row];
    readonly int[] next = new int[Row * Row];

    public RoughWay(
        LevelFile level,
        Vector2 to,
        Func<Vector2, bool> isWooded,
        Func<Vector2, Vector2, bool> isWalled
    )
    {
        this.to = to;
        Array.Fill(left, float.PositiveInfinity);
        Array.Fill(next, -1);
        float[] ground = new float[left.Length];
        float[] cost = new float[left.Length];
        Array.Fill(cost, float.NaN);
        bool[] isDone = new bool[left.Length];
        PriorityQueue<(int At, int From, bool IsSeen), float> open = new();
        int middle = Reach * Row + Reach;
        open.Enqueue((middle, -1, true), 0);
        while (open.TryDequeue(out (int At, int From, bool IsSeen) step, out float metres))
        {
            (int at, int from, bool isSeen) = step;
            if (isDone[at])
                continue;
            // Walls are looked for only on the ways that count: that takes long.
            if (!isSeen && isWalled(PlaceOf(at), PlaceOf(from)))
            {
                open.Enqueue((at, from, true), metres + Wall);
                continue;
            }
            (isDone[at], left[at], next[at]) = (true, metres, from);
            (int x, int z) = (at % Row, at / Row);
            for (int dz = -1; dz <= 1; dz++)
            for (int dx = -1; dx <= 1; dx++)
            {
                (int a, int b) = (x + dx, z + dz);
                if (a is < 0 or >= Row || b is < 0 or >= Row || isDone[b * Row + a])
                    continue;
                int other = b * Row + a;
                float length = Cell * MathF.Sqrt(dx * dx + dz * dz);
                float rise = MathF.Abs(Height(other) - Height(at));
                float steep =
                    Slope * MathF.Max(0, rise - Gentle * length)
                    + Cliff * MathF.Max(0, rise - Steep * length);
                open.Enqueue((other, at, false), metres + Rough * length + cost[other] + steep);
            }
        }

        float Height(int spot)
        {
            if (!float.IsNaN(cost[spot]))
                return ground[spot];
            Vector2 place = PlaceOf(spot);
            ground[spot] = level.HeightAt(place.X, place.Y);
            float deep = (level.WaterAt(place.X, place.Y) ?? ground[spot]) - ground[spot] - Ford;
            cost[spot] =
                (isWooded(place) ? Tree : 0)
                + Cliff * MathF.Max(0, deep)
                + Slope * Jagged(place, ground[spot]);
            return ground[spot];
        }

        // Metres of height by which the ground round a place is too steep and too uneven.
        float Jagged(Vector2 place, float height)
        {
            float east = level.HeightAt(place.X + Half, place.Y);
            float west = level.HeightAt(place.X - Half, place.Y);
            float north = level.HeightAt(place.X, place.Y + Half);
            float south = level.HeightAt(place.X, place.Y - Half);
            float slope = new Vector2(east - west, north - south).Length() / (2 * Half);
            float crack = MathF.Max(
                MathF.Abs((east + west) / 2 - height),
                MathF.Abs((north + south) / 2 - height)
            );
            return Cell * MathF.Max(0, slope - Steep) + MathF.Max(0, crack - Crack);
        }
    }

    Vector2 PlaceOf(int spot) => to + Cell * new Vector2(spot % Row - Reach, spot / Row - Reach);

    int SpotAt(Vector2 place)
    {
        Vector2 off = (place - to) / Cell;
        (int x, int z) = (Maths.Round(off.X) + Reach, Maths.Round(off.Y) + Reach);
        return x is < 0 or >= Row || z is < 0 or >= Row ? -1 : z * Row + x;
    }

    /// <summary>How many metres of road the way from a place counts as; null if that is too far away.</summary>
    public float? Effort(Vector2 from) => SpotAt(from) is var spot and >= 0 ? left[spot] : null;

    /// <summary>Adds the way from a place to the destination to a line, without the destination itself.</summary>
    public void Trace(Vector2 from, List<Vector2> line)
    {
        int spot = SpotAt(from);
        if (spot < 0)
            return;
        // The first spots lie beside the vehicle, or behind it.
        for (spot = next[spot]; spot >= 0 && next[spot] >= 0; spot = next[spot])
            if (Vector2.Distance(from, PlaceOf(spot)) > Cell)
                line.Add(PlaceOf(spot));
    }
}
