namespace Vostrane.Game;

/// <summary>The things that players can place, in groups, from content/Editor/things.txt.</summary>
public static class ThingCatalogue
{
    /// <summary>Models by group; a group's name is the end of its text's id.</summary>
    public static IReadOnlyList<(string Group, IReadOnlyList<string> Models)> Groups { get; } =
        Read();

    static readonly Dictionary<string, Bounds> sizes = [];

    static List<(string, IReadOnlyList<string>)> Read() =>
        [
            .. SectionText
                .Read(Path.Combine(Resources.Folder, "Editor", "things.txt"), "Editor/things.txt")
                .Sections.Select(static section =>
                    (
                        section.Name,
                        (IReadOnlyList<string>)[.. section.Lines.Select(static line => line.Text)]
                    )
                ),
        ];

    /// <summary>The room that a model takes at scale 1, seen from its own place.</summary>
    public static Bounds SizeOf(string model)
    {
        if (sizes.TryGetValue(model, out Bounds size))
            return size;
        size = Bounds.Empty;
        GameObject template = ModelTemplates.LoadOrStandIn(model);
        foreach (MeshRenderer part in template.GetAllInChildren<MeshRenderer>(true))
            for (int corner = 0; corner < 8; corner++)
            {
                Vector3 low = part.LocalBounds.Min;
                Vector3 high = part.LocalBounds.Max;
                Vector3 at = new(
                    (corner & 1) == 0 ? low.X : high.X,
                    (corner & 2) == 0 ? low.Y : high.Y,
                    (corner & 4) == 0 ? low.Z : high.Z
                );
                size.Include(part.Object.TransformPoint(at));
            }
        return sizes[model] = size;
    }

    /// <summary>Metres from a model's middle to its farthest edge on the ground, at scale 1.</summary>
    public static float RadiusOf(string model)
    {
        Vector3 size = SizeOf(model).Size;
        return MathF.Max(new Vector2(size.X, size.Z).Length() / 2, 0.4f);
    }
}
