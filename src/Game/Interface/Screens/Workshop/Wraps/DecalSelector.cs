namespace Vostrane.Game;

/// <summary>
/// Lets the player choose a picture or a typeface for one layer of the wrap, which is the decoration on a vehicle's paint:
/// first a category, then an item in it.
/// </summary>
public sealed class DecalSelector : BaseComponent
{
    public WrapManager wrapManager = null!;
    public GameObject entryParent = null!;
    public Button backButton = null!;

    /// <summary>True while the categories are shown, false while the items of one are.</summary>
    bool categoryMode = true;
    int category;

    static WrapResourcePathContainer Catalogue => WrapResourcePathContainer.All;

    public void OpenCategory(int cat)
    {
        if (categoryMode || category != cat)
            Show(cat, false);
    }

    public void CloseCategory() => Show(0, true);

    void Show(int cat, bool categories)
    {
        // The focus of keys and gamepad goes on in the list: in a category with its first picture, after it with the category.
        bool hasFocus =
            backButton.HasFocus
            || entryParent.GetAllInChildren<Button>().Exists(static tile => tile.HasFocus);
        int next = categories ? category : 0;
        (category, categoryMode) = (cat, categories);
        ClearEntries();
        if (categories)
            PopulateDecalCategories();
        else
            PopulateDecalItems(cat);
        backButton.Object.Active = !categories;
        entryParent.GetInParents<ScrollView>(true)!.Place = 0;
        if (hasFocus)
            Focus(next);
    }

    /// <summary>Moves the focus of keys and gamepad to an entry of the list.</summary>
    public void Focus(int entry = 0)
    {
        List<Button> tiles = entryParent.GetAllInChildren<Button>();
        if (tiles.Count > 0)
            tiles[Math.Clamp(entry, 0, tiles.Count - 1)].Focus();
    }

    void ClearEntries()
    {
        while (entryParent.Children.Count > 0)
        {
            GameObject entry = entryParent.Children[^1];
            entry.Parent = null;
            GameObject.Destroy(entry);
        }
    }

    void PopulateDecalCategories()
    {
        for (int i = 0; i < Catalogue.spritePathGroups.Length; i++)
        {
            int cat = i;
            entryParent.AddTile(
                PictureOf(cat, 0),
                () => OpenCategory(cat),
                Labels.T(Catalogue.spritePathGroups[cat].name)
            );
        }
        entryParent.AddTile(
            Sprite.Icon("letters"),
            () => OpenCategory(WrapLayerInfo.TextCategory),
            Labels.T("Text")
        );
    }

    void PopulateDecalItems(int cat)
    {
        int count =
            cat == WrapLayerInfo.TextCategory ? Catalogue.fontSpritePaths.spritePaths.Count
            : cat < Catalogue.spritePathGroups.Length
                ? Catalogue.spritePathGroups[cat].spritePaths.Count
            : 0;
        // Number of the category with stripes. Its pictures are listed in reverse order, so that the simplest one, which is
        // the last in the files, comes first.
        const int stripes = 0;
        for (int i = 0; i < count; i++)
        {
            int id = cat == stripes ? count - 1 - i : i;
            entryParent.AddTile(PictureOf(cat, id), () => ButtonPressed(cat, id));
        }
    }

    static Sprite? PictureOf(int cat, int id)
    {
        string path = Catalogue.GetPath(cat, id);
        return cat == WrapLayerInfo.TextCategory ? Sprite.Of(WrittenPicture.Outline("Aa1", path))
            : SpriteCache.GetSprite(path) is { } picture ? Sprite.Of(picture)
            : null;
    }

    void ButtonPressed(int cat, int id)
    {
        Log.Detail($"wanting to set cat {cat} sprite {id}");
        wrapManager.ButtonSetSprite(cat, id);
    }
}
