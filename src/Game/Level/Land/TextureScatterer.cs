namespace Vostrane.Game;

/// <summary>
/// Fills areas with plants and stones. Each type grows where the pattern image has its colour, on suitable slopes, apart from
/// others, and never on roads or objects. The same area on the same terrain always gets the same plants.
/// </summary>
public sealed class TextureScatterer(LevelFile level, ClearedGround cleared)
{
    /// <summary>Greatest number of plants in a level, including those placed by hand.</summary>
    public const int MostPlants = 60_000;

    /// <summary>
    /// Number of plants on each square metre of a planted area. It is multiplied by the density that the area itself sets.
    /// </summary>
    const float Density = 0.06f;

    /// <summary>Number of random positions tried for a plant before it is left out.</summary>
    const int PosFailCount = 20;

    /// <summary>
    /// How often, for each type of plant in an area, a plant gets another random position because the ground at the first one
    /// didn't suit it. With more tries, all plants of an area with a large lake would crowd on its shores.
    /// </summary>
    const int FailCount = 1000;

    /// <summary>
    /// Cell size in metres of the grid that finds occupied space quickly. Only neighbouring cells are searched, so plants may
    /// overlap if their radii add up to more than this, as for the few largest rocks.
    /// </summary>
    const float Square = 8;

    readonly Dictionary<(int, int), List<(Vector2 Middle, float Radius)>> instances = [];

    readonly Dictionary<string, List<ScatterPiece>> grown = [];

    int left = MostPlants - level.Scatter.Sum(static kind => kind.Pieces.Length);

    /// <summary>Fills all planted areas of the level, and adds the new plants to the level's list of plants.</summary>
    public void Fill()
    {
        foreach (PlantArea area in level.Areas)
            Fill(area);
        foreach ((string model, List<ScatterPiece> pieces) in grown)
        {
            int known = level.Scatter.FindIndex(kind => kind.Path == model);
            if (known < 0)
                level.Scatter.Add(new ScatterKind(model, [.. pieces]));
            else
                level.Scatter[known] = new ScatterKind(
                    model,
                    [.. level.Scatter[known].Pieces, .. pieces]
                );
        }
        grown.Clear();
    }

    void Fill(PlantArea area)
    {
        if (Patterns.Of(area.Pattern) is not { } pattern)
            return;
        IReadOnlyList<ScatterLayer> layers = ScatterLayer.Of(area.Growth);
        float all = layers.Sum(static layer => layer.Weight);
        float count = MathF.Min(area.Size.X * area.Size.Y * Density * area.Density, MostPlants);
        for (int i = 0; i < layers.Count; i++)
        {
            // Each type of plant has its own random numbers, so that a change to one type doesn't move the plants of the
            // others.
            Chance chance = new(area.Seed + i);
            int slots = (int)(count * layers[i].Weight / all);
            int fails = FailCount;
            for (int slot = 0; slot < slots && left > 0; slot++)
                while (!TryGrow(area, layers[i], pattern, chance) && fails-- > 0) { }
        }
    }

    /// <summary>Adds a plant at a random position. Returns false if the ground there doesn't suit it.</summary>
    bool TryGrow(PlantArea area, ScatterLayer layer, Pattern pattern, Chance chance)
    {
        float scale = chance.Range(layer.Scale.X, layer.Scale.Y);
        float heading = chance.Range(0f, 360f);
        if (FindPos(area, layer, pattern, chance) is not { } place)
            return true;
        float height = level.HeightAt(place.X, place.Y);
        if (!Suits(layer, place, height) || ReachesCleared(place, layer.Radius * scale))
            return false;
        if (Overlaps(place, layer.Radius * scale))
            return true;
        if (!grown.TryGetValue(layer.Model, out List<ScatterPiece>? pieces))
            grown[layer.Model] = pieces = [];
        Vector3 foot = new(place.X, height - layer.Sink * scale, place.Y);
        pieces.Add(new ScatterPiece(foot, heading, scale));
        left--;
        return true;
    }

    /// <summary>A random position in the area at which the pattern image has the plant's colour; null if none was found.</summary>
    static Vector2? FindPos(PlantArea area, ScatterLayer layer, Pattern pattern, Chance chance)
    {
        for (int i = 0; i < PosFailCount; i++)
        {
            (float u, float v) = (chance.Value, chance.Value);
            if (!pattern.IsBetween(u, v, layer.LowColour, layer.HighColour))
                continue;
            (float x, float z) = ((u - 0.5f) * area.Size.X, (v - 0.5f) * area.Size.Y);
            (float sin, float cos) = MathF.SinCos(area.Heading * MathF.PI / 180);
            return new Vector2(
                area.Position.X + x * cos + z * sin,
                area.Position.Z + z * cos - x * sin
            );
        }
        return null;
    }

    bool Suits(ScatterLayer layer, Vector2 place, float height)
    {
        (float x, float z) = (place.X, place.Y);
        if (x < 1 || z < 1 || x > level.Size - 1 || z > level.Size - 1 || cleared.IsClear(x, z))
            return false;
        float depth = DepthAt(x, height, z);
        if (layer.IsWet ? depth is < -0.5f or > 0.6f : depth > -0.1f)
            return false;
        GroundLayer ground = level.LayerAt(x, z);
        if (ground.Surface is "ice" or "track" || layer.Avoids.Contains(ground.Name))
            return false;
        float east = level.HeightAt(x + 1, z) - level.HeightAt(x - 1, z);
        float north = level.HeightAt(x, z + 1) - level.HeightAt(x, z - 1);
        float slope = MathF.Atan(new Vector2(east, north).Length() / 2) * 180 / MathF.PI;
        return slope <= layer.MaxSlope;
    }

    /// <summary>
    /// Whether a plant or stone of this radius would reach into ground that must stay free: a road, or the space around an
    /// object.
    /// </summary>
    bool ReachesCleared(Vector2 place, float radius) =>
        radius > 0
        && (
            cleared.IsClear(place.X - radius, place.Y)
            || cleared.IsClear(place.X + radius, place.Y)
            || cleared.IsClear(place.X, place.Y - radius)
            || cleared.IsClear(place.X, place.Y + radius)
        );

    /// <summary>Depth of the water above the ground in metres; negative on land.</summary>
    float DepthAt(float x, float height, float z)
    {
        float deepest = float.MinValue;
        foreach (LevelVolume water in level.Waters)
        {
            Vector2 away = new(x - water.Position.X, z - water.Position.Z);
            if (away.Length() < new Vector2(water.Size.X, water.Size.Z).Length() / 2)
                deepest = MathF.Max(deepest, water.Position.Y - height);
        }
        return deepest;
    }

    /// <summary>Whether the space around a position is occupied. If it is free, marks it as occupied.</summary>
    bool Overlaps(Vector2 place, float radius)
    {
        if (radius <= 0)
            return false;
        (int column, int row) = ((int)(place.X / Square), (int)(place.Y / Square));
        for (int z = row - 1; z <= row + 1; z++)
        for (int x = column - 1; x <= column + 1; x++)
            if (
                instances.TryGetValue((x, z), out var near)
                && near.Exists(other =>
                    Vector2.Distance(other.Middle, place) < other.Radius + radius
                )
            )
                return true;
        if (!instances.TryGetValue((column, row), out var here))
            instances[(column, row)] = here = [];
        here.Add((place, radius));
        return false;
    }
}
