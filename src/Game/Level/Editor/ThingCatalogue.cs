namespace Vostrane.Game;

/// <summary>The objects that players can place in the level editor, in groups, as listed in content/Editor/things.txt.</summary>
public static class ThingCatalogue
{
    /// <summary>Models by group. A group's name is the last part of the text id that translates it.</summary>
    public static IReadOnlyList<(string Group, IReadOnlyList<string> Models)> Groups { get; } =
        Read();

    static readonly Dictionary<string, Bounds> sizes = [];

    /// <summary>Reads the groups from the file, and puts a group with all objects in front, for searching.</summary>
    static List<(string, IReadOnlyList<string>)> Read()
    {
        List<(string Name, IReadOnlyList<string> Models)> groups =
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
        return [("All", [.. groups.SelectMany(static group => group.Models)]), .. groups];
    }

    /// <summary>
    /// Radius in metres of the ground that a model needs, including a margin of 1 m, from a stored list of sizes. Unlike the
    /// model itself, this can be used on any thread.
    /// </summary>
    public static float RoomOf(string model) => rooms.GetValueOrDefault(model, 2) + 1;

    static readonly Dictionary<string, float> rooms = ReadRooms("Props", "Nature");

    /// <summary>
    /// Reads the models' sizes from lines such as "Props/Cabin: 2053 354  7.5 x 5.2 x 6 m", which end with width, height and
    /// depth. A model's radius is half its width or depth, whichever is larger.
    /// </summary>
    static Dictionary<string, float> ReadRooms(params string[] folders)
    {
        Dictionary<string, float> found = [];
        foreach (
            string line in folders
                .Select(static folder => Path.Combine(Resources.Folder, folder, "list.txt"))
                .Where(File.Exists)
                .SelectMany(File.ReadLines)
        )
        {
            string[] words = line.Split([' ', ':'], StringSplitOptions.RemoveEmptyEntries);
            if (
                words is [var model, .., var width, "x", _, "x", var depth, "m"]
                && TextSection.TryNumber(width, out float x)
                && TextSection.TryNumber(depth, out float z)
            )
                found[model] = MathF.Max(x, z) / 2;
        }
        return found;
    }

    /// <summary>Whether a model stands in a group, by the group's index.</summary>
    public static bool IsIn(int group, string model) => Groups[group].Models.Contains(model);

    /// <summary>
    /// Whether vehicles drive over a model. Such things lean with the ground, so that their ends don't hang in the air on a
    /// slope.
    /// </summary>
    public static bool IsJump(string model) =>
        Groups.Any(entry => entry.Group == "Jumps" && entry.Models.Contains(model));

    /// <summary>The name of a model in the player's language.</summary>
    public static string NameOf(string model) =>
        TextManager.GetText("Thing" + model[(model.LastIndexOf('/') + 1)..]);

    /// <summary>
    /// All words by which a search in the level editor's list of objects finds a model: its name, its group, and other words
    /// for that group.
    /// </summary>
    public static string WordsFor(string model)
    {
        string name = NameOf(model);
        foreach ((string group, IReadOnlyList<string> models) in Groups.Skip(1))
            if (models.Contains(model))
                name += $" {Labels.T("Editor" + group)} {Labels.T($"Editor{group}Words")}";
        return name;
    }

    /// <summary>The bounding box of a model at scale 1, relative to its origin.</summary>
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
