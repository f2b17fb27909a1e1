namespace Vostrane.Game;

/// <summary>
/// A type of landscape for new levels, such as hills or dunes, read from its folder in content/Landscapes: level.txt has
/// light, ground layers and plants, land.txt the shape of the terrain.
/// </summary>
public sealed class Landscape
{
    static string Folder => Path.Combine(Resources.Folder, "Landscapes");

    public string Name { get; }

    /// <summary>Metres from the lowest to the highest land.</summary>
    public float Height { get; }

    /// <summary>Width in metres of the large hills. Their height is divided by <see cref="Level1Div"/>.</summary>
    public float Level1Step { get; }
    public float Level1Div { get; }

    /// <summary>
    /// Width in metres of the small hills on top of the large ones. The next value, Level2Div, is a divisor that reduces
    /// their height.
    /// </summary>
    public float Level2Step { get; }
    public float Level2Div { get; }

    /// <summary>How much of the land runs in sharp ridges instead of round hills, 0 to 1.</summary>
    public float Ridges { get; }

    /// <summary>
    /// Shape of the small hills that lie on the large ones, from 0 for round hills to 1 for sharp ridges. A larger value also
    /// makes them higher on mountains and lower in valleys.
    /// </summary>
    public float Crests { get; }

    /// <summary>Greatest slope in degrees; on steeper ground, soil slides down while the terrain is generated.</summary>
    public float Steepest { get; }

    /// <summary>How many times longer than wide the hills are, for dunes shaped by wind.</summary>
    public float Stretch { get; }

    /// <summary>Strength of the erosion by rain, from 0 to 1.</summary>
    public float Wear { get; }

    /// <summary>Height of the unevenness that wheels feel, in metres.</summary>
    public float Roughness { get; }

    /// <summary>Height of the water's surface, as a fraction of the terrain's height range.</summary>
    public float Water { get; }

    /// <summary>
    /// Height of frozen lakes, as a fraction of the terrain's height range; 0 for none. IceGround is the index of their ground
    /// layer.
    /// </summary>
    public float Ice { get; }
    public int IceGround { get; }

    public DuneShape Dunes { get; }
    public MountainShape Mountains { get; }

    /// <summary>Greatest slope of a track, as height per distance.</summary>
    public float Grade { get; }

    public RoadNodeType RoadType { get; }
    public int RoadLook { get; }

    /// <summary>Number of mud patches on the tracks.</summary>
    public int MudHoles { get; }

    public LayerDefinition[] LayerDefinitions { get; }
    public BiomeDescription[] BiomDescriptions { get; }

    /// <summary>Types of landmarks placed beside the tracks, such as cabins and fences.</summary>
    public Sight[] Sights { get; }

    /// <summary>The names of all landscapes, in the order in which they are offered.</summary>
    public static IReadOnlyList<string> All { get; } =
    ["Plain", "Hills", "Mountains", "Dunes", "Snow"];

    public Landscape(string name)
    {
        Name = name;
        SectionText text = SectionText.Read(Path.Combine(Folder, name, "land.txt"), name);
        TextSection shape = text.Section("shape");
        Height = shape.Number("height", 60);
        Level1Step = shape.Number("level1Step", 400);
        Level1Div = shape.Number("level1Div", 1);
        Level2Step = shape.Number("level2Step", 100);
        Level2Div = shape.Number("level2Div", 4);
        Ridges = shape.Number("ridges");
        Crests = shape.Number("crests");
        Steepest = shape.Number("steepest", 36);
        Stretch = shape.Number("stretch", 1);
        Wear = shape.Number("wear");
        Roughness = shape.Number("roughness", 0.2f);
        Water = shape.Number("water");
        Ice = shape.Number("ice");
        shape.ReportUnknownKeys();
        TextSection tracks = text.Section("tracks");
        Grade = tracks.Number("grade", 0.14f);
        RoadType = tracks.Flag("primary") ? RoadNodeType.Primary : RoadNodeType.Dirt;
        RoadLook = tracks.Integer("look");
        MudHoles = tracks.Integer("mudHoles");
        tracks.ReportUnknownKeys();
        Sights =
        [
            .. text.Section("sights")
                .Entries()
                .Select(static entry => (entry.Key, Values: Numbers(entry.Value)))
                .Where(static entry => entry.Values.Length >= 2)
                .Select(static entry => new Sight(
                    entry.Key.Contains('/') ? entry.Key : "Props/" + entry.Key,
                    entry.Values[0],
                    (int)entry.Values[1],
                    (int)entry.Values.ElementAtOrDefault(2)
                )),
        ];
        LayerDefinitions =
        [
            .. Rows(text, "heights", 2).Select(static n => new LayerDefinition(n[0], n[1])),
        ];
        LevelFile ground = Empty(name);
        IceGround = LayerOf(ground, "ice");
        TextSection dunes = text.Section("dunes");
        Dunes = new DuneShape(
            dunes.Number("height"),
            dunes.Number("length", 80),
            dunes.Number("wind"),
            dunes.Number("cover", 0.5f),
            LayerOf(ground, dunes.Text("ground"))
        );
        dunes.ReportUnknownKeys();
        TextSection mountains = text.Section("mountains");
        Mountains = new MountainShape(
            mountains.Number("height", 30),
            mountains.Number("width", 50),
            mountains.Number("beds"),
            mountains.Flag("peaks"),
            mountains.Integer("tables")
        );
        mountains.ReportUnknownKeys();
        BiomDescriptions =
        [
            .. text.Section("ground")
                .Entries()
                .Select(entry => Biome(text, ground, entry.Line, entry.Key, entry.Value)),
        ];
        foreach (string problem in text.Problems)
            Log.Warning(problem);
    }

    /// <summary>Creates a flat level with the lighting, the kinds of ground and the plants of this landscape.</summary>
    public LevelFile Empty(string name) => LevelFile.Read(Path.Combine(Folder, Name)).CopyAs(name);

    static int LayerOf(LevelFile ground, string name) =>
        Math.Max(ground.Layers.FindIndex(layer => layer.Name == name), 0);

    static BiomeDescription Biome(
        SectionText text,
        LevelFile ground,
        int line,
        string layer,
        string range
    )
    {
        int index = ground.Layers.FindIndex(l => l.Name == layer);
        if (index < 0)
            text.Report(line, $"level.txt describes no ground \"{layer}\"");
        return Numbers(range) is [var low, var high, var flat, var steep]
            ? new BiomeDescription(low, high, flat, steep, Math.Max(index, 0))
            : default;
    }

    static IEnumerable<float[]> Rows(SectionText text, string section, int count) =>
        text.Section(section)
            .Lines.Select(line => Numbers(line.Text))
            .Where(n => n.Length == count);

    static float[] Numbers(string words)
    {
        List<float> numbers = [];
        foreach (string word in words.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (TextSection.TryNumber(word, out float number))
                numbers.Add(number);
        return [.. numbers];
    }
}
