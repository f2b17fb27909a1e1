/*
 * Builds the cover for a change of scenes and steps through pictures and hints by counters kept in
 * Preferences, so that each build shows the next one; Picture also serves other screens.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Covers the change of scenes with a picture and a piece of advice.</summary>
static class LoadingScreen
{
    const int Pictures = 4;
    const int Hints = 8;

    public static void Build(GameObject root, UIManager ui)
    {
        // With nothing stored, -1 + 1 starts at picture 0; after picture 3, 4 % 4 returns to 0.
        int picture = (Preferences.GetInt("currentLoadingBg", -1) + 1) % Pictures;
        Preferences.SetInt("currentLoadingBg", picture);
        root.AddLayer("Cover").Add<Box>().Surface = Surface.Overlay;
        // Without a picture the plain overlay beneath remains as the cover.
        if (Picture($"Interface/Loading{picture}") is { } shown)
        {
            Engine.Picture view = root.AddPicture(shown);
            view.Get<RectArea>()!.Fill();
            view.Covers = true;
        }
        Column text = root.AddColumn("Text");
        text.Get<RectArea>()!.Pin(0, 1, right: 72, down: -64);
        text.Object.AddText(T("Loading"), TextStyle.Title).StandsOut = true;
        int hint = Preferences.GetInt("currentHint", -1) + 1;
        hint %= Hints;
        Preferences.SetInt("currentHint", hint);
        string id = $"hint_{hint}";
        // T giving back the key itself counts as a missing hint: the line is left out, but the
        // counter has already moved on.
        if (T(id) != id)
            text.Object.AddText(T(id), TextStyle.Body, Tone.Normal).StandsOut = true;
    }

    /// <summary>A picture for the interface, or null if there is none.</summary>
    public static Sprite? Picture(string path) =>
        Resources.Load<ImageTexture>(path) is { } texture ? Sprite.Of(texture) : null;
}
