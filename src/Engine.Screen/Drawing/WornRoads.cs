using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Worn roads on the ground: two smooth, dark lanes, with loose gravel between and beside them.</summary>
sealed class WornRoads
{
    /// <summary>
    /// Distance in metres from a road's middle to each of the two wheel tracks. The next values are half a track's width, and
    /// the distance from the middle up to which the road shows at all.
    /// </summary>
    const float LaneAside = 0.85f;
    const float LaneHalf = 0.42f;
    const float WornHalf = 2.2f;

    /// <summary>
    /// Edge length of a square in <see cref="worn"/>, as an exponent of 2: 5 stands for 32 points of the height grid.
    /// </summary>
    const int WornBits = 5;

    /// <summary>
    /// How much traffic has changed the ground's brightness at each point of the height grid: negative in the dark wheel
    /// tracks, positive on the loose gravel beside them. Stored in squares, which are null where there is no road.
    /// </summary>
    readonly sbyte[]?[] worn = [];

    readonly int wornSide;

    /// <summary>
    /// How much traffic has changed the ground's brightness at a point of the height grid, on a scale where white is 255.
    /// Negative values are darker, and 0 means no road.
    /// </summary>
    public int At(int x, int z) =>
        worn.Length > 0 && worn[(z >> WornBits) * wornSide + (x >> WornBits)] is { } square
            ? square[PlaceInSquare(x, z)]
            : 0;

    static int PlaceInSquare(int x, int z)
    {
        const int last = (1 << WornBits) - 1;
        return (z & last) << WornBits | x & last;
    }

    /// <summary>Creates an empty instance, for ground without roads.</summary>
    public WornRoads() { }

    public WornRoads(LevelFile level)
    {
        wornSide = ((level.HeightSide - 1) >> WornBits) + 1;
        worn = new sbyte[]?[wornSide * wornSide];
        float cell = level.Size / (level.HeightSide - 1);
        foreach ((string name, List<LevelPoint> points) in level.Points)
            if (name.StartsWith("road"))
                for (int i = 1; i < points.Count; i++)
                    Wear(points[i - 1].Position, points[i].Position, level.HeightSide, cell);
    }

    void Wear(Vector3 from, Vector3 to, int side, float cell)
    {
        Vector2 start = new(from.X, from.Z);
        Vector2 way = new Vector2(to.X, to.Z) - start;
        float length = way.Length();
        // Skips repeated points and gaps: the points of a road are never more than 40 m apart, except where a bridge lies
        // between them.
        if (length is < 0.1f or > 40)
            return;
        way /= length;
        int x1 = Math.Min(side - 1, (int)((MathF.Max(from.X, to.X) + WornHalf) / cell));
        int z1 = Math.Min(side - 1, (int)((MathF.Max(from.Z, to.Z) + WornHalf) / cell));
        for (int z = Math.Max(0, (int)((MathF.Min(from.Z, to.Z) - WornHalf) / cell)); z <= z1; z++)
        for (int x = Math.Max(0, (int)((MathF.Min(from.X, to.X) - WornHalf) / cell)); x <= x1; x++)
        {
            Vector2 at = new Vector2(x, z) * cell - start;
            float along = Vector2.Dot(at, way);
            if (along < -1 || along > length + 1)
                continue;
            // The lanes wander a little, as nobody drives exactly in the middle.
            float wander =
                0.35f * MathF.Sin((x + z) * cell * 0.11f) + 0.2f * MathF.Sin(x * cell * 0.27f);
            float aside = MathF.Abs(way.X * at.Y - way.Y * at.X + wander);
            if (aside > WornHalf)
                continue;
            float lane = MathF.Max(0, 1 - MathF.Abs(aside - LaneAside) / LaneHalf / 1.5f);
            float loose =
                MathF.Max(0, 1 - MathF.Abs(aside - 1.75f) / 0.5f) + MathF.Max(0, 1 - aside / 0.45f);
            sbyte wear = (sbyte)(36 * loose - 120 * lane);
            if (wear == 0)
                continue;
            ref sbyte[]? square = ref worn[(z >> WornBits) * wornSide + (x >> WornBits)];
            square ??= new sbyte[1 << 2 * WornBits];
            ref sbyte here = ref square[PlaceInSquare(x, z)];
            if (Math.Abs(wear) > Math.Abs(here))
                here = wear;
        }
    }
}
