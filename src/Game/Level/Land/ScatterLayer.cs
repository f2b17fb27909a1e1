namespace Vostrane.Game;

/// <summary>
/// Plant or stone layer of a growth: how many there are of this kind, how large, and where they stand.
/// </summary>
public sealed record ScatterLayer
{
    public string Model { get; private init; } = "";

    /// <summary>Share of the area's plants that are of this kind, beside the weights of the others.</summary>
    public float Weight { get; private init; }

    /// <summary>Smallest and largest scale.</summary>
    public Vector2 Scale { get; private init; }

    /// <summary>
    /// Metres around the plant, at scale 1, in which nothing else with a radius stands; 0 lets it stand anywhere.
    /// </summary>
    public float Radius { get; private init; }

    /// <summary>Degrees up to which the ground may slope.</summary>
    public float MaxSlope { get; private init; }

    /// <summary>Metres that the plant's foot stands in the ground, at scale 1.</summary>
    public float Sink { get; private init; }

    /// <summary>Shallow water suits the plant too, and the ground near it.</summary>
    public bool IsWet { get; private init; }

    /// <summary>The pattern's colours that it grows on, each part from 0 to 1.</summary>
    public Vector3 LowColour { get; private init; }
    public Vector3 HighColour { get; private init; }

    static readonly Dictionary<string, List<ScatterLayer>> growths = ReadAll();

    /// <summary>Names of all growths, with which an area can be planted.</summary>
    public static IReadOnlyCollection<string> Growths => growths.Keys;

    /// <summary>Plant layers of a growth; none if there is no growth of that name.</summary>
    public static IReadOnlyList<ScatterLayer> Of(string growth) =>
        growths.GetValueOrDefault(growth, []);

    static Dictionary<string, List<ScatterLayer>> ReadAll()
    {
        SectionText text = SectionText.Read(
            Path.Combine(Resources.Folder, "Editor", "plants.txt"),
            "Editor/plants.txt"
        );
        Dictionary<string, List<ScatterLayer>> found = [];
        foreach (TextSection section in text.Sections)
        {
            if (section.Name.Split(' ') is not [var growth, var model])
            {
                text.Report(section.Line, $"[{section.Name}] is not [growth model]");
                continue;
            }
            found.TryAdd(growth, []);
            found[growth]
                .Add(
                    new ScatterLayer
                    {
                        Model = model,
                        Weight = section.Number("weight", 1),
                        Scale = section.Pair("scale", new Vector2(0.85f, 1.2f)),
                        Radius = section.Number("radius"),
                        MaxSlope = section.Number("maxSlope", 35),
                        Sink = section.Number("sink"),
                        IsWet = section.Flag("wet"),
                        LowColour = section.Colour("low"),
                        HighColour = section.Colour("high", Vector3.One),
                    }
                );
            section.ReportUnknownKeys();
        }
        foreach (string problem in text.Problems)
            Log.Warning(problem);
        return found;
    }
}
