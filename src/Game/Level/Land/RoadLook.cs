namespace Vostrane.Game;

/// <summary>
/// Road type: its ground, its width and how it lies on the land. content/Editor/roads.txt has eight looks for each
/// type.
/// </summary>
public sealed record RoadLook
{
    /// <summary>Text id of the road's name.</summary>
    public string Name { get; private init; } = "";

    /// <summary>Kinds of ground, the best first. The level's first that is among them covers the road.</summary>
    public string[] Ground { get; private init; } = ["dirt"];

    /// <summary>Metres from edge to edge.</summary>
    public float Width { get; private init; } = 5;

    /// <summary>Metres that the middle lies above the edges.</summary>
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
