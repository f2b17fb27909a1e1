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
        Row crate = Object.AddRow("Crate");
        crate.Padding = new Vector2(8, 4);
        crate.Object.AddIcon("disc").Colour = Crate.vague.WithAlpha(1);
        crate.Object.AddText(T("LegendCrate", Labels.Metres(Crate.Farthest)), TextStyle.Small);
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

    /// <summary>Shows the player's destination, and which kinds of signs the map has.</summary>
    public void Refresh()
    {
        foreach ((string icon, Button button) in kinds)
            button.Interactable = map.Shows(icon);
        destination.Content = map.Destination is { Length: > 0 } place ? place : T("MapHint");
    }
}
