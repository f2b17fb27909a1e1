using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Says what the signs and colours on a level's map stand for. Its buttons choose a destination, for players without a mouse:
/// one for each kind of sign, and two arrows that go through all places.
/// </summary>
sealed class MapLegend
{
    readonly MiniMap map;
    readonly List<(string Icon, Button Button)> kinds = [];
    readonly Text destination;

    /// <summary>The line for circles in which crates lie somewhere.</summary>
    readonly GameObject crate;

    /// <summary>The lines for crates that a precise locator marks, in the colours of their worth.</summary>
    readonly List<(Crate.Rarity Kind, GameObject Line)> exact = [];

    public GameObject Object { get; }

    public MapLegend(GameObject parent, MiniMap map)
    {
        this.map = map;
        Column legend = parent.AddColumn("Legend");
        (legend.Gap, legend.Padding) = (4, new Vector2(12));
        Object = legend.Object;
        Object.Add<Box>().Surface = Surface.Shade;
        AddKind(MissionController.SignOfStory(default), T("LegendStory"));
        foreach (MissionKind kind in MissionKind.All)
            AddKind(kind.SignAt(default), T(kind.Tab));
        crate = AddCrate(Crate.vague, T("LegendCrate", Labels.Metres(Crate.Farthest)));
        foreach (Crate.Rarity kind in Enum.GetValues<Crate.Rarity>())
            exact.Add((kind, AddCrate(Crate.ColourOf(kind), T("LegendCrateOf", T($"{kind}")))));
        (GameObject steps, destination) = Object.AddStepper(map.Step);
        steps.Get<RectArea>()!.Size = new Vector2(Width, 0);
        destination.Wrap = true;
        destination.Style = TextStyle.Small;
    }

    const float Width = 330;

    void AddKind(MapSign sign, string meaning)
    {
        Button button = Object.AddButton(
            meaning,
            () => map.ChooseNext(sign.Icon),
            ButtonKind.Item,
            sign.Icon
        );
        (button.Along, button.Colour) = (Align.Start, sign.Colour);
        kinds.Add((sign.Icon, button));
    }

    GameObject AddCrate(Color colour, string meaning)
    {
        Row line = Object.AddRow("Crate");
        line.Padding = new Vector2(8, 4);
        line.Object.AddIcon("disc").Colour = colour.WithAlpha(1);
        line.Object.AddText(meaning, TextStyle.Small);
        return line.Object;
    }

    /// <summary>Shows the player's destination, and which kinds of signs the map has.</summary>
    public void Refresh()
    {
        HashSet<Crate.Rarity> located = CrateManager.Current.Living()?.Located ?? [];
        crate.Active = located.Count == 0;
        foreach ((Crate.Rarity kind, GameObject line) in exact)
            line.Active = located.Contains(kind);
        foreach ((string icon, Button button) in kinds)
            button.Interactable = map.Shows(icon);
        destination.Content = map.Destination is { Length: > 0 } place ? place : T("MapHint");
    }
}
