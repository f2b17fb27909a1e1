namespace Vostrane.Game;

/// <summary>Plants trees, bushes and stones with a brush, removes them, or fills a rectangle with a mixture of plants.</summary>
public sealed class PlantTool(LevelEditor editor) : ITool
{
    enum Mode
    {
        Plant,
        Clear,
        Area,
    }

    /// <summary>Number of plants added per square metre and second at full density.</summary>
    const float Rate = 0.35f;

    /// <summary>
    /// Width in metres of the grid cells that mark occupied ground. A cell holds at most one plant; larger plants need free
    /// cells around them too.
    /// </summary>
    const float Apart = 0.7f;

    /// <summary>Seconds between updates of the scene while the brush adds plants.</summary>
    const double ShowPause = 0.12;

    readonly string[] growths = [.. ScatterLayer.Growths];

    Mode mode;
    int growth;

    /// <summary>Index of the plant to add; 0 for a mixture of all.</summary>
    int plant;
    float size = 18;
    float density = 0.5f;
    int pattern;

    /// <summary>Occupied cells of a grid whose cells are <see cref="Apart"/> metres wide.</summary>
    readonly HashSet<(int, int)> taken = [];

    /// <summary>Plants added since the mouse button was pressed, by model.</summary>
    readonly Dictionary<string, List<ScatterPiece>> fresh = [];
    float owed;
    double shownAt;
    Vector3 corner;
    Vector3 other;

    public string Name => "EditorPlants";
    public string Icon => "tree";
    public float Reach => mode == Mode.Area ? 0 : size;

    IReadOnlyList<ScatterLayer> Mixture => ScatterLayer.Of(growths[growth]);
    LevelFile Level => editor.Draft.Level;

    public IReadOnlyList<ToolOption> Options =>
        [
            ToolOption.Choice(
                "EditorShape",
                ["EditorPlant", "EditorClear", "EditorArea"],
                () => (int)mode,
                value => mode = (Mode)value
            ),
            ToolOption.Choice(
                "EditorGrowth",
                [.. growths.Select(static name => "Growth" + name)],
                () => growth,
                value => (growth, plant) = (value, 0)
            ) with
            {
                IsShown = () => mode != Mode.Clear,
            },
            ToolOption.Choice(
                "EditorMixture",
                ["", .. Mixture.Select(static layer => layer.Model)],
                () => plant,
                value => plant = value
            ) with
            {
                ArePictures = true,
                IsShown = () => mode == Mode.Plant,
            },
            ToolOption.Choice(
                "EditorPattern",
                [.. Patterns.Names.Select(static name => "Pattern" + name)],
                () => pattern,
                value => pattern = value
            ) with
            {
                IsShown = () => mode == Mode.Area,
            },
            new("EditorSize", 2, 80, () => size, value => size = value)
            {
                IsShown = () => mode != Mode.Area,
            },
            new("EditorDensity", 0.05f, 1, () => density, value => density = value)
            {
                IsShown = () => mode != Mode.Clear,
            },
        ];

    public void Turn(float steps) => size = Math.Clamp(size * MathF.Pow(1.15f, steps), 2, 80);

    public void Press(Spot spot)
    {
        (corner, other, owed) = (spot.Ground, spot.Ground, 1);
        fresh.Clear();
        taken.Clear();
        if (mode == Mode.Clear && Level.Areas.Count > 0)
        {
            // Single plants can't be removed from an area that is filled with plants automatically. So before the player
            // removes any, all plants of such areas are stored one by one, and the areas are deleted.
            Level.Scatter.Clear();
            Level.Scatter.AddRange(LevelInfo.Current!.File.Scatter);
            Level.Areas.Clear();
        }
        if (mode == Mode.Plant)
            foreach (ScatterKind kind in LevelInfo.Current!.File.Scatter)
            foreach (ScatterPiece piece in kind.Pieces)
                taken.Add(SquareOf(piece.Position));
    }

    static (int, int) SquareOf(Vector3 place) => ((int)(place.X / Apart), (int)(place.Z / Apart));

    public void Drag(Spot spot, float seconds)
    {
        other = spot.Ground;
        if (mode == Mode.Area)
            editor.Marks.ShowLine(Corners());
        else if (mode == Mode.Clear)
            Clear(spot.Ground);
        else
            Plant(spot.Ground, seconds);
        if (mode != Mode.Area && Clock.RealTime - shownAt > ShowPause)
        {
            shownAt = Clock.RealTime;
            editor.ShowFreshPlants(fresh);
        }
    }

    void Plant(Vector3 middle, float seconds)
    {
        owed += MathF.PI * size * size * density * Rate * seconds;
        int room = TextureScatterer.MostPlants - Level.Scatter.Sum(static k => k.Pieces.Length);
        for (; owed >= 1; owed--)
            if (fresh.Sum(static entry => entry.Value.Count) < room)
                PlantOne(middle);
    }

    void PlantOne(Vector3 middle)
    {
        ScatterLayer layer = plant == 0 ? Any() : Mixture[plant - 1];
        float turn = Chance.Effects.Range(0, MathF.Tau);
        float far = MathF.Sqrt(Chance.Effects.Value) * size;
        Vector2 away = new(far * MathF.Sin(turn), far * MathF.Cos(turn));
        Vector3 place = new(middle.X + away.X, 0, middle.Z + away.Y);
        if (place.X < 1 || place.Z < 1 || place.X > Level.Size - 1 || place.Z > Level.Size - 1)
            return;
        if (editor.Ground.SlopeAt(place.X, place.Z) > layer.MaxSlope || !Claim(place, layer.Radius))
            return;
        float scale = Chance.Effects.Range(layer.Scale.X, layer.Scale.Y);
        place.Y = editor.Ground.HeightAt(place.X, place.Z) - layer.Sink * scale;
        if (!fresh.TryGetValue(layer.Model, out List<ScatterPiece>? pieces))
            fresh[layer.Model] = pieces = [];
        pieces.Add(new ScatterPiece(place, Chance.Effects.Range(0f, 360f), scale));
    }

    /// <summary>Chooses a random plant of the mixture; those with a higher weight are chosen more often.</summary>
    ScatterLayer Any()
    {
        float pick = Chance.Effects.Range(0, Mixture.Sum(static layer => layer.Weight));
        foreach (ScatterLayer layer in Mixture)
            if ((pick -= layer.Weight) <= 0)
                return layer;
        return Mixture[^1];
    }

    /// <summary>
    /// Marks a position's grid cell as occupied. Returns false if a cell within the given radius is occupied already; then
    /// nothing is marked.
    /// </summary>
    bool Claim(Vector3 place, float radius)
    {
        int reach = (int)(radius / Apart);
        (int column, int row) = SquareOf(place);
        for (int z = row - reach; z <= row + reach; z++)
        for (int x = column - reach; x <= column + reach; x++)
            if (taken.Contains((x, z)))
                return false;
        taken.Add((column, row));
        return true;
    }

    void Clear(Vector3 middle) =>
        editor.RemovePlants(place =>
            Vector2.Distance(new(place.X, place.Z), new(middle.X, middle.Z)) < size
        );

    public void Release()
    {
        foreach ((string model, List<ScatterPiece> pieces) in fresh)
            editor.AddPlants(model, [.. pieces]);
        editor.ShowFreshPlants(fresh);
        editor.Marks.ShowLine([]);
        Vector2 wide = Vector2.Abs(new(other.X - corner.X, other.Z - corner.Z));
        if (mode == Mode.Area && wide is { X: > 2, Y: > 2 })
            Level.Areas.Add(
                new PlantArea(
                    growths[growth],
                    Patterns.Names[pattern],
                    (corner + other) / 2,
                    wide,
                    0,
                    2 * density,
                    Chance.Effects.Range(1, 100_000)
                )
            );
    }

    Vector3[] Corners() =>
        [corner, corner with { X = other.X }, other, corner with { Z = other.Z }, corner];
}
