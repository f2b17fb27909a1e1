namespace Vostrane.Game;

/// <summary>
/// A look that a road can have: its surface, width and cross section. content/Editor/roads.txt defines eight looks for each
/// type of road.
/// </summary>
public sealed record RoadLook
{
    /// <summary>Id of the text that names this look in the level editor.</summary>
    public string Name { get; private init; } = "";

    /// <summary>Possible ground layers for the road's surface; the first one that the level has is used.</summary>
    public string[] Ground { get; private init; } = ["dirt"];

    /// <summary>Width of the road in metres.</summary>
    public float Width { get; private init; } = 5;

    /// <summary>Height in metres of the road's middle above its edges.</summary>
    public float Crown { get; private init; }

    /// <summary>Depth in metres of the ruts that wheels have worn into the road.</summary>
    public float Ruts { get; private init; }

    static readonly Dictionary<(RoadNodeType, int), RoadLook> all = ReadAll();

    public static RoadLook Of(RoadNodeType type, int look) =>
        all.GetValueOrDefault((type, look)) ?? new RoadLook();

    static Dictionary<(RoadNodeType, int), RoadLook> ReadAll()
    {
        SectionText text = SectionText.Read(
            Path.Combine(Resources.Folder, "Editor", "roads.txt"),
            "Editor/roads.txt"
        );
        Dictionary<(RoadNodeType, int), RoadLook> looks = [];
        RoadLook usual = new();
        foreach (RoadNodeType type in Enum.GetValues<RoadNodeType>())
            for (int i = 0; i < LevelRoad.Looks; i++)
            {
                TextSection section = text.Section($"{type.ToString().ToLowerInvariant()} {i}");
                looks[(type, i)] = new RoadLook
                {
                    Name = section.Text("name", $"{type}{i}"),
                    Ground = section
                        .Text("ground", "dirt")
                        .Split(' ', StringSplitOptions.RemoveEmptyEntries),
                    Width = section.Number("width", usual.Width),
                    Crown = section.Number("crown"),
                    Ruts = section.Number("ruts"),
                };
                section.ReportUnknownKeys();
            }
        foreach (string problem in text.Problems)
            Log.Warning(problem);
        return looks;
    }
}
