using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Creates controls for all options of the editor's present tool.</summary>
sealed class ToolPanel(GameObject parent)
{
    /// <summary>Maximum height of a palette, in canvas units; larger ones scroll.</summary>
    const float PaletteHeight = 430;

    IReadOnlyList<ToolOption> shown = [];

    /// <summary>
    /// The labels and choices of all options for which the present controls were made. If those of the tool differ, new
    /// controls are made.
    /// </summary>
    string madeFor = "";

    /// <summary>For each control, the function that updates it.</summary>
    readonly List<Action<ToolOption>> updates = [];

    /// <summary>Search words for a palette. They are kept when the player switches to another category.</summary>
    string words = "";

    /// <summary>
    /// Label of the option whose palette is searched. When another option's palette is shown, the search words are cleared.
    /// </summary>
    string searched = "";

    /// <summary>Tiles of the palette whose images haven't been made yet.</summary>
    readonly List<(Picture Tile, string Model)> waiting = [];

    public void Show(IReadOnlyList<ToolOption> options)
    {
        shown = [.. options.Where(static option => option.IsShown())];
        string wanted = string.Join(
            '|',
            shown.Select(static option => option.Label + string.Join(',', option.Choices))
        );
        if (wanted != madeFor)
        {
            madeFor = wanted;
            foreach (GameObject old in parent.Children.ToArray())
                GameObject.Destroy(old);
            updates.Clear();
            waiting.Clear();
            for (int i = 0; i < shown.Count; i++)
                updates.Add(Add(i));
        }
        for (int i = 0; i < shown.Count; i++)
            updates[i](shown[i]);
    }

    /// <summary>
    /// Sets an option's value. The option may have been replaced since its control was made, so it is found by its index.
    /// </summary>
    void Set(int index, float value)
    {
        shown[index].Set(value);
        LevelEditor.Current.Living()?.TellChanged();
    }

    Action<ToolOption> Add(int index)
    {
        ToolOption option = shown[index];
        if (option.ArePictures)
            return AddPalette(index, option);
        if (option.IsButton)
        {
            parent
                .AddButton(
                    T(option.Label),
                    () =>
                    {
                        Set(index, 0);
                        if (option.Folder != "")
                            Links.OpenAddress(new Uri(option.Folder).AbsoluteUri);
                    }
                )
                .Explanation = option.Help;
            return static _ => { };
        }
        if (option.IsSwitch)
        {
            Toggle toggle = parent.AddToggle(T(option.Label), false, on => Set(index, on ? 1 : 0));
            return now => toggle.SetSilently(now.Get() > 0);
        }
        if (option.Choices.Count > 0)
        {
            Dropdown choice = parent.AddChoice(
                T(option.Label),
                option.Choices.Select(T),
                0,
                value => Set(index, value)
            );
            return now => choice.SetSilently((int)now.Get());
        }
        Slider slider = parent.AddSlider(
            T(option.Label),
            option.Min,
            option.Max,
            option.Min,
            value => Set(index, value),
            value => option.Max > 1 ? $"{value:0.#}" : $"{value * 100:0} %"
        );
        slider.Step = option.Step;
        return now => slider.SetSilently(now.Get());
    }

    Action<ToolOption> AddPalette(int index, ToolOption option)
    {
        if (searched != option.Label)
            (searched, words) = (option.Label, "");
        InputField search = parent.AddField("", words);
        (search.Hint, search.IsReplaced) = (T("EditorSearch"), true);
        GameObject view = parent.AddScroll(flush: true);
        RectArea area = view.Parent!.Get<RectArea>()!;
        (area.Grow, area.Size) = (0, new Vector2(0, PaletteHeight));
        Grid grid = view.AddGrid(Room.Tiny, 3);
        List<Button> tiles = [];
        // For each tile, the words by which a search finds it. Plants are found by their names only, as they have no other
        // words in the catalogue.
        List<string> found = [];
        for (int i = 0; i < option.Choices.Count; i++)
        {
            int value = i;
            string model = option.Choices[i];
            Sprite picture = model == "" ? Sprite.Icon("layers") : Sprite.Icon("");
            string name = model == "" ? T("EditorMixture") : ThingCatalogue.NameOf(model);
            Button tile = grid.Object.AddTile(picture, () => Set(index, value), name);
            tile.Explanation = name;
            tiles.Add(tile);
            found.Add(model == "" ? tile.Explanation : ThingCatalogue.WordsFor(model));
            if (model != "")
                waiting.Add((tile.Object.GetInChildren<Picture>(true)!, model));
        }
        search.Changed += Find;
        return now =>
        {
            option = now;
            for (int i = 0; i < tiles.Count; i++)
                tiles[i].IsChosen = i == (int)now.Get();
            Find(words);
        };

        void Find(string typed)
        {
            words = typed;
            for (int i = 0; i < tiles.Count; i++)
                tiles[i].Object.Active =
                    typed.Trim() == ""
                        ? option.IsUsual(i)
                        : typed
                            .Split(' ', StringSplitOptions.RemoveEmptyEntries)
                            .All(word =>
                                found[i].Contains(word, StringComparison.CurrentCultureIgnoreCase)
                            );
        }
    }

    /// <summary>
    /// Makes the next missing image of the palette, first for the tiles in sight. One in each frame causes no stutter.
    /// </summary>
    public void ShowPictures()
    {
        if (waiting.Count == 0)
            return;
        int next = Math.Max(
            waiting.FindIndex(static entry =>
                entry.Tile != null && entry.Tile.Object.ActiveInHierarchy
            ),
            0
        );
        (Picture tile, string model) = waiting[next];
        waiting.RemoveAt(next);
        if (tile != null && ThingPictures.Of(model) is { } taken)
            tile.Sprite = Sprite.Of(taken);
    }
}
