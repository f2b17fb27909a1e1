namespace Vostrane.Game;

/// <summary>
/// Builds a level's roads into its terrain: cuttings and dams, the ground layer on the road, and a strip without plants.
/// </summary>
sealed class RoadBuilder(LevelFile level, ClearedGround cleared)
{
    /// <summary>Distance in metres on each side of a road within which the terrain can be changed.</summary>
    const float Reach = 34;

    /// <summary>Slope of a road's banks where they are steepest: horizontal metres for each metre of height.</summary>
    const float Bank = 2.1f;

    /// <summary>Width in metres of the level shoulder on each side of a road. The next value is the least width of a bank.</summary>
    const float Shoulder = 0.8f;
    const float LeastBank = 4;

    /// <summary>Depth in metres of the water where a road crosses it: the road runs through a ford.</summary>
    const float Ford = 0.3f;

    /// <summary>Width in metres of the strip on each side of a road that stays free of plants.</summary>
    const float Verge = 1.2f;

    /// <summary>
    /// The point of a road nearest to a position: its distance in metres, and its place along the road, as a point index with
    /// a fraction.
    /// </summary>
    readonly record struct Nearest(float Distance, float Along);

    public void Lay(LevelRoad road)
    {
        List<Vector3> line = Track.Through(road.Points, 2);
        if (line.Count < 2)
            return;
        for (int i = 0; i < line.Count; i++)
            if (level.WaterAt(line[i].X, line[i].Z) is { } water)
                line[i] = line[i] with { Y = MathF.Max(line[i].Y, water - Ford) };
        RoadLook look = RoadLook.Of(road.Type, road.Look);
        Shape(line, look);
        Cover(line, look);
    }

    void Shape(List<Vector3> line, RoadLook look)
    {
        GroundHeights heights = level.Heights;
        float half = look.Width / 2;
        float cell = level.Size / (heights.Side - 1);
        ForAllNear(
            line,
            half + Reach,
            cell,
            heights.Side,
            (column, row, near) =>
            {
                int i = row * heights.Row + column;
                float land = heights[i];
                float top = HeightAt(line, near.Along);
                // Banks of the highest dams and deepest cuttings are steeper, so that they end within reach.
                float bank = Math.Clamp(
                    MathF.Abs(land - top) * Bank * 1.5f,
                    LeastBank,
                    Reach - Shoulder
                );
                float share = Soft((half + Shoulder + bank - near.Distance) / bank);
                if (share > 0)
                    heights[i] = land + (top + Profile(look, near) - land) * share;
            }
        );
    }

    /// <summary>
    /// Height in metres of the road's surface at a point, relative to its middle: it is lower towards the edges and in the
    /// ruts.
    /// </summary>
    static float Profile(RoadLook look, Nearest near)
    {
        float beside = near.Distance / (look.Width / 2);
        float height = -look.Crown * MathF.Min(beside * beside, 1.4f);
        float toRut = (near.Distance - 0.8f) / 0.26f;
        return height - look.Ruts * MathF.Exp(-toRut * toRut);
    }

    void Cover(List<Vector3> line, RoadLook look)
    {
        int ground = -1;
        foreach (string name in look.Ground)
            if (ground < 0)
                ground = level.Layers.FindIndex(layer => layer.Name == name);
        float half = look.Width / 2;
        int side = level.SurfaceSide;
        ForAllNear(
            line,
            half + 3,
            level.Size / side,
            side,
            (column, row, near) =>
            {
                (float x, float z) = (
                    (column + 0.5f) * level.Size / side,
                    (row + 0.5f) * level.Size / side
                );
                if (near.Distance < half + Verge)
                    cleared.Clear(x, z);
                if (ground < 0 || IsMud(x, z))
                    return;
                // Makes the road's edges irregular, as if plants had grown into them.
                float ragged =
                    1.8f * (Noise.Perlin(x / 5.3f, z / 5.3f) - 0.5f)
                    + 1.2f * (Noise.Perlin(x / 2.1f, z / 2.1f) - 0.5f);
                float share = Soft((half + 0.6f + ragged - near.Distance) / 1.9f);
                int cell = row * side + column;
                for (int i = 0; i < level.Surfaces.Length; i++)
                {
                    float weight = level.Surfaces[i][cell];
                    float wanted = i == ground ? byte.MaxValue : 0;
                    level.Surfaces[i][cell] = (byte)MathF.Round(weight + (wanted - weight) * share);
                }
            }
        );
    }

    /// <summary>Whether a position is in or close to a mud patch. Roads leave the mud's ground layer unchanged there.</summary>
    bool IsMud(float x, float z)
    {
        foreach (LevelVolume mud in level.Muds)
            if (
                Vector2.Distance(new Vector2(x, z), new Vector2(mud.Position.X, mud.Position.Z))
                < mud.Size.X * 0.6f
            )
                return true;
        return false;
    }

    static float Soft(float share)
    {
        share = Maths.Clamp01(share);
        return share * share * (3 - 2 * share);
    }

    static float HeightAt(List<Vector3> line, float along)
    {
        int i = Math.Clamp((int)along, 0, line.Count - 2);
        return line[i].Y + (line[i + 1].Y - line[i].Y) * (along - i);
    }

    /// <summary>Calls a function for each grid cell within a distance of a line.</summary>
    static void ForAllNear(
        List<Vector3> line,
        float reach,
        float cell,
        int side,
        Action<int, int, Nearest> act
    )
    {
        int left = First(line.Min(static p => p.X));
        int right = Last(line.Max(static p => p.X));
        int low = First(line.Min(static p => p.Z));
        int high = Last(line.Max(static p => p.Z));
        int width = right - left + 1;
        if (width <= 0 || high < low)
            return;
        Nearest[] nearest = new Nearest[width * (high - low + 1)];
        nearest.AsSpan().Fill(new Nearest(reach, 0));
        for (int i = 0; i + 1 < line.Count; i++)
        {
            Vector2 from = new(line[i].X, line[i].Z);
            Vector2 way = new Vector2(line[i + 1].X, line[i + 1].Z) - from;
            float length = MathF.Max(way.LengthSquared(), 1e-6f);
            for (
                int row = First(MathF.Min(from.Y, from.Y + way.Y));
                row <= Last(MathF.Max(from.Y, from.Y + way.Y));
                row++
            )
            for (
                int column = First(MathF.Min(from.X, from.X + way.X));
                column <= Last(MathF.Max(from.X, from.X + way.X));
                column++
            )
            {
                Vector2 to = new Vector2(column, row) * cell - from;
                float share = Maths.Clamp01(Vector2.Dot(to, way) / length);
                float distance = Vector2.Distance(to, way * share);
                ref Nearest known = ref nearest[(row - low) * width + column - left];
                if (distance < known.Distance)
                    known = new Nearest(distance, i + share);
            }
        }
        for (int row = low; row <= high; row++)
        for (int column = left; column <= right; column++)
        {
            Nearest near = nearest[(row - low) * width + column - left];
            if (near.Distance < reach)
                act(column, row, near);
        }

        int First(float place) =>
            Math.Clamp((int)MathF.Ceiling((place - reach) / cell), 0, side - 1);
        int Last(float place) => Math.Clamp((int)((place + reach) / cell), 0, side - 1);
    }
}
