namespace Vostrane.Game;

/// <summary>The pictures and typefaces that wraps are made of, by category and number.</summary>
public sealed class WrapResourcePathContainer
{
    /// <summary>Heading of the section of typefaces in the list.</summary>
    const string FontSection = "Fonts";

    /// <summary>Catalogue of everything that wraps can be made of.</summary>
    public static WrapResourcePathContainer All =>
        field ??= Read(
            SectionText.Read(
                Path.Combine(Resources.Folder, "Wraps/catalogue.txt"),
                "Wraps/catalogue"
            )
        );

    string pathParent = "Wraps/";
    string fontParent = "Fonts/";

    /// <summary>Wrap pictures by category; the names of categories are text ids.</summary>
    public SpritePathContainer[] spritePathGroups = [];
    public SpritePathContainer fontSpritePaths = new();

    readonly HashSet<string> all = [];

    /// <summary>Reads the list of pictures; each section is a category.</summary>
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

    /// <summary>The resource path of an item that exists.</summary>
    public string GetPath(int cat, int id) =>
        cat == WrapLayerInfo.TextCategory
            ? fontParent + fontSpritePaths.spritePaths[id]
            : pathParent + spritePathGroups[cat].spritePaths[id];

    /// <summary>Builds come from other players too: only what the list names is ever loaded.</summary>
    public bool Holds(string? path) => path is not null && all.Contains(path);
}
