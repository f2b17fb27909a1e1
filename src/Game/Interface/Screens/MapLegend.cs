using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Says what the signs and colours on a level's map stand for.</summary>
static class MapLegend
{
    public static GameObject Add(GameObject parent)
    {
        Column legend = parent.AddColumn("Legend");
        (legend.Gap, legend.Padding) = (8, new Vector2(16, 12));
        legend.Object.Add<Box>().Surface = Surface.Shade;
        foreach (MissionKind kind in MissionKind.All)
            AddSign(kind.SignAt(default), T(kind.Tab));
        AddSign(MissionController.SignOfStory(default), T("LegendStory"));
        AddSign(new MapSign(default, "disc", Crate.vague.WithAlpha(1)), T("LegendCrate", Labels.Metres(Crate.Farthest)));
        Text hint = legend.Object.AddText(T("MapHint"), TextStyle.Small, Tone.Accent);
        hint.Wrap = true;
        return legend.Object;

        void AddSign(MapSign sign, string meaning)
        {
            Row row = legend.Object.AddRow(sign.Icon);
            row.Object.AddIcon(sign.Icon).Colour = sign.Colour;
            row.Object.AddText(meaning, TextStyle.Small);
        }
    }
}
