namespace Vostrane.Game;

/// <summary>
/// Shapes the edge of a level's terrain, so that vehicles can't leave it: with a rock wall, or with deep water if the edge is
/// in a lake. Existing steep walls stay as they are.
/// </summary>
public sealed class LandRim
{
    /// <summary>Width in metres of the strip along the edge in which the terrain is changed.</summary>
    public const float Width = 20;

    /// <summary>
    /// Width in metres of the strip along the terrain's edge that is searched for natural slopes too steep for trucks. A
    /// slope's steepness is measured between two points <see cref="Foot"/> metres apart.
    /// </summary>
    const int Reach = 60;
    const int Foot = 4;

    /// <summary>
    /// Steepness, in metres of height per metre, from which a natural slope stops every truck, so that no new wall is needed.
    /// Where the land isn't steeper than <see cref="Slope"/>, a full wall is built.
    /// </summary>
    const float Wall = 1.6f;
    const float Slope = 1.2f;

    /// <summary>Distance in metres between the points at which the terrain's edge is measured.</summary>
    const float Step = 2;

    /// <summary>
    /// Average distance in metres from the terrain's edge to the top edge of the new wall. It varies from place to place, so
    /// that the wall doesn't run straight.
    /// </summary>
    const float Brow = 8.5f;

    /// <summary>
    /// Depth in metres to which the terrain's edge is lowered where it lies in a lake, so that vehicles can't leave the level
    /// through the water.
    /// </summary>
    const float Deep = 3.5f;

    readonly LevelFile level;

    /// <summary>
    /// Where a new wall is needed, for points along each side of the terrain: 0 if there is a natural wall, 1 if there is
    /// none.
    /// </summary>
    readonly float[][] open;

    /// <summary>For points along each side of the terrain: which fraction of the edge nearby is under water, from 0 to 1.</summary>
    readonly float[][] wet;

    /// <summary>Height of the water's surface at the terrain's edge, for points along each side.</summary>
    readonly float[][] surface;

    LandRim(LevelFile level)
    {
        this.level = level;
        int count = (int)(level.Size / Step) + 1;
        open = [.. Enumerable.Range(0, 4).Select(_ => new float[count])];
        wet = [.. Enumerable.Range(0, 4).Select(_ => new float[count])];
        surface = [.. Enumerable.Range(0, 4).Select(_ => new float[count])];
        Parallel.For(0, 4, Measure);
    }

    /// <summary>
    /// Builds the walls at the edge of a level's terrain, and moves the objects and plants there to the new height.
    /// </summary>
    public static void Raise(LevelFile level)
    {
        if (level.Size <= 4 * Reach)
            return;
        LandRim rim = new(level);
        rim.Raise();
        new RimRocks(level, rim).Add();
    }

    /// <summary>Converts a distance along one side of the terrain, and a distance from that side, to a position.</summary>
    Vector2 Place(int side, float along, float away) =>
        side switch
        {
            0 => new(away, along),
            1 => new(level.Size - away, along),
            2 => new(along, away),
            _ => new(along, level.Size - away),
        };

    void Measure(int side)
    {
        float[] gaps = new float[open[side].Length];
        float[] water = new float[gaps.Length];
        float[] tops = new float[gaps.Length];
        float[] profile = new float[Reach];
        for (int i = 0; i < gaps.Length; i++)
        {
            for (int away = 0; away < profile.Length; away++)
                profile[away] = Height(side, i, away);
            float steepest = 0;
            for (int away = 0; away + Foot < profile.Length; away++)
                steepest = MathF.Max(steepest, (profile[away] - profile[away + Foot]) / Foot);
            gaps[i] = Maths.Clamp01((Wall - steepest) / (Wall - Slope));
            Vector2 shore = Place(side, i * Step, Width / 2);
            tops[i] = level.WaterAt(shore.X, shore.Y) ?? float.MinValue;
            water[i] = Height(side, i, Width / 2) < tops[i] ? 1 : 0;
        }
        // Extends each gap in the natural wall a little to both sides. The new wall then overlaps the natural one, and no
        // truck can get out between them.
        for (int i = 0; i < gaps.Length; i++)
        {
            open[side][i] = Around(gaps, i, 5).Max();
            wet[side][i] = Around(water, i, 10).Average();
            surface[side][i] = Around(tops, i, 10).Max();
        }
    }

    float Height(int side, int i, float away)
    {
        Vector2 place = Place(side, i * Step, away);
        return level.HeightAt(place.X, place.Y);
    }

    static ArraySegment<float> Around(float[] values, int i, int reach) =>
        new ArraySegment<float>(values)[
            Math.Max(i - reach, 0)..Math.Min(i + reach + 1, values.Length)
        ];

    void Raise()
    {
        GroundHeights heights = level.Heights;
        float cell = level.Size / (heights.Side - 1);
        int width = (int)(Width / cell);
        float[] above = HeightsOfPieces();
        Parallel.For(
            0,
            heights.Side,
            row =>
            {
                bool isWhole = row <= width || row >= heights.Side - 1 - width;
                for (int column = 0; column < heights.Side; column++)
                {
                    if (!isWhole && column == width)
                        column = heights.Side - 1 - width;
                    int at = row * heights.Row + column;
                    heights[at] = Shaped(column * cell, row * cell, heights[at]);
                }
            }
        );
        TakeAlong(above);
    }

    /// <summary>
    /// Returns the height that the terrain gets at a position near its edge, where a wall or deep water is added. height is
    /// the terrain's present height there.
    /// </summary>
    float Shaped(float x, float z, float height)
    {
        float up = 0;
        float down = 0;
        for (int side = 0; side < 4; side++)
        {
            (float away, float along) = From(side, x, z);
            if (away >= Width)
                continue;
            (float gap, float lake) = Gap(side, along);
            if (gap == 0)
                continue;
            float wander = Wander(x, z);
            float rise =
                0.8f * Smooth(15, 10, away + wander)
                + (4.5f + 5 * Noise.Perlin(x / 37, z / 37)) * Smooth(Brow + 2, Brow, away + wander)
                + 2 * Smooth(8, 0, away);
            up = MathF.Max(up, gap * (1 - lake) * rise);
            if (lake > 0)
            {
                float deeper = MathF.Min(surface[side][(int)(along / Step)] - Deep - height, 0);
                down = MathF.Min(down, gap * lake * Smooth(Width, Width / 2, away) * deeper);
            }
        }
        return height + down + up;
    }

    /// <summary>
    /// Random variation, in metres, of the wall's distance from the terrain's edge, so that it doesn't run straight.
    /// </summary>
    static float Wander(float x, float z) =>
        7 * (Noise.Perlin(x / 19, z / 19) - 0.5f) + 2 * Noise.Perlin(x / 5, z / 5);

    /// <summary>Converts a position to the distance from one side of the terrain and the distance along that side.</summary>
    (float Away, float Along) From(int side, float x, float z) =>
        side switch
        {
            0 => (x, z),
            1 => (level.Size - x, z),
            2 => (z, x),
            _ => (level.Size - z, x),
        };

    (float Gap, float Lake) Gap(int side, float along) =>
        (At(open[side], along / Step), Smooth(0.3f, 0.7f, At(wet[side], along / Step)));

    /// <summary>
    /// Returns 1 for a position on a new wall and 0 for one away from it, with values in between at the wall's ends and foot.
    /// </summary>
    internal float WallAt(float x, float z)
    {
        float wall = 0;
        for (int side = 0; side < 4; side++)
            if (From(side, x, z) is var (away, along) && away < Width)
            {
                (float gap, float lake) = Gap(side, along);
                float share = gap * (1 - lake);
                if (share > wall)
                    wall = MathF.Max(wall, share * Smooth(Brow + 3, Brow, away + Wander(x, z)));
            }
        return wall;
    }

    /// <summary>Finds a position in front of a new wall; null if there is no new wall there.</summary>
    /// <param name="side">The side of the terrain, 0 to 3.</param>
    /// <param name="along">The distance in metres along that side.</param>
    /// <param name="metres">The distance in metres from the wall's top edge towards the middle of the level.</param>
    internal Vector2? Before(int side, float along, float metres)
    {
        (float gap, float lake) = Gap(side, along);
        if (gap * (1 - lake) < 0.5f)
            return null;
        Vector2 brow = Place(side, along, Brow);
        return Place(side, along, Brow + metres - Wander(brow.X, brow.Y));
    }

    static float At(float[] values, float place)
    {
        int i = Math.Min((int)place, values.Length - 2);
        return Maths.Lerp(values[i], values[i + 1], place - i);
    }

    /// <summary>
    /// Returns 0 for values up to <c>from</c>, 1 for values of at least <c>to</c>, and a smooth transition in between.
    /// </summary>
    internal static float Smooth(float from, float to, float value)
    {
        float t = Maths.Clamp01((value - from) / (to - from));
        return t * t * (3 - 2 * t);
    }

    bool IsOnRim(Vector3 place) =>
        MathF.Min(place.X, place.Z) < Width || MathF.Max(place.X, place.Z) > level.Size - Width;

    /// <summary>
    /// Returns how high each plant and stone near the terrain's edge is above the ground, in the order of the level's lists.
    /// They are put back at this height after the terrain was changed.
    /// </summary>
    float[] HeightsOfPieces() =>
        [
            .. level
                .Scatter.SelectMany(static kind => kind.Pieces)
                .Select(static piece => piece.Position)
                .Where(IsOnRim)
                .Select(place => place.Y - level.HeightAt(place.X, place.Z)),
        ];

    void TakeAlong(float[] above)
    {
        int next = 0;
        for (int i = 0; i < level.Scatter.Count; i++)
            level.Scatter[i] = level.Scatter[i] with
            {
                Pieces =
                [
                    .. level
                        .Scatter[i]
                        .Pieces.Select(piece =>
                            IsOnRim(piece.Position)
                                ? piece with
                                {
                                    Position = piece.Position with
                                    {
                                        Y =
                                            level.HeightAt(piece.Position.X, piece.Position.Z)
                                            + above[next++],
                                    },
                                }
                                : piece
                        ),
                ],
            };
    }
}
