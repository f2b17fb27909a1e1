namespace Vostrane.Game;

/// <summary>One type of plant or stone in a plant mixture: how common it is, its size, and where it grows.</summary>
public sealed record ScatterLayer
{
    public string Model { get; private init; } = "";

    /// <summary>How common this plant is, relative to the weights of the others in the mixture.</summary>
    public float Weight { get; private init; }

    /// <summary>Smallest and largest scale at which the plant is placed.</summary>
    public Vector2 Scale { get; private init; }

    /// <summary>
    /// Radius in metres around the plant, at scale 1, that it needs for itself. With 0 it can grow anywhere, even close to
    /// others.
    /// </summary>
    public float Radius { get; private init; }

    /// <summary>Steepest ground on which the plant grows, in degrees.</summary>
    public float MaxSlope { get; private init; }

    /// <summary>Depth in metres, at scale 1, by which the plant is sunk into the ground.</summary>
    public float Sink { get; private init; }

    /// <summary>Whether the plant also grows in shallow water and close to it.</summary>
    public bool IsWet { get; private init; }

    /// <summary>Names of the ground layers on which it doesn't grow or lie.</summary>
    public string[] Avoids { get; private init; } = [];

    /// <summary>
    /// Lowest red, green and blue values, from 0 to 1, of the pattern image's colour where the plant grows. <see
    /// cref="HighColour"/> has the highest ones.
    /// </summary>
    public Vector3 LowColour { get; private init; }
    public Vector3 HighColour { get; private init; }

    static readonly Dictionary<string, List<ScatterLayer>> growths = ReadAll();

    /// <summary>Names of all plant mixtures that can fill an area.</summary>
    public static IReadOnlyCollection<string> Growths => growths.Keys;

    /// <summary>Plants of the mixture with the given name; empty if there is none.</summary>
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
                        Avoids = section
                            .Text("avoids")
                            .Split(' ', StringSplitOptions.RemoveEmptyEntries),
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
