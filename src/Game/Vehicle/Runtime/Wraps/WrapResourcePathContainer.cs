namespace Vostrane.Game;

/// <summary>Catalogue of the images and fonts for wraps, by category and number.</summary>
public sealed class WrapResourcePathContainer
{
    /// <summary>Name of the section with fonts in the catalogue file.</summary>
    const string FontSection = "Fonts";

    /// <summary>The catalogue of all images and fonts for wraps.</summary>
    public static WrapResourcePathContainer All =>
        field ??= Read(
            SectionText.Read(
                Path.Combine(Resources.Folder, "Wraps/catalogue.txt"),
                "Wraps/catalogue"
            )
        );

    string pathParent = "Wraps/";
    string fontParent = "Fonts/";

    /// <summary>
    /// Wrap images by category. The name of a category is the id of the text that the player sees, which is translated into
    /// his language.
    /// </summary>
    public SpritePathContainer[] spritePathGroups = [];
    public SpritePathContainer fontSpritePaths = new();

    readonly HashSet<string> all = [];

    /// <summary>Reads the catalogue file, in which each section is a category.</summary>
    public static WrapResourcePathContainer Read(SectionText list)
    {
        WrapResourcePathContainer made = new();
        foreach (string problem in list.Problems)
            Log.Error(problem);
        SpritePathContainer[] groups =
        [
            .. list.Sections.Select(static section => new SpritePathContainer
            {
                name = section.Name,
                spritePaths = [.. section.Lines.Select(static line => line.Text)],
            }),
        ];
        made.spritePathGroups = Array.FindAll(groups, static g => g.name != FontSection);
        made.fontSpritePaths = Array.Find(groups, static g => g.name == FontSection) ?? new();
        for (int cat = 0; cat < made.spritePathGroups.Length; cat++)
            made.Know(cat, made.spritePathGroups[cat]);
        made.Know(WrapLayerInfo.TextCategory, made.fontSpritePaths);
        return made;
    }

    void Know(int cat, SpritePathContainer group)
    {
        for (int id = 0; id < group.spritePaths.Count; id++)
            all.Add(GetPath(cat, id));
    }

    /// <summary>Resource path of an image or font; the item must exist.</summary>
    public string GetPath(int cat, int id) =>
        cat == WrapLayerInfo.TextCategory
            ? fontParent + fontSpritePaths.spritePaths[id]
            : pathParent + spritePathGroups[cat].spritePaths[id];

    /// <summary>Whether the catalogue contains a path. Builds also come from other players, so nothing else is ever loaded.</summary>
    public bool Holds(string? path) => path is not null && all.Contains(path);
}
