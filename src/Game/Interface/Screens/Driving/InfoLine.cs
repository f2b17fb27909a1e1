namespace Vostrane.Game;

/// <summary>A short line on the driving screen that rises and fades away, such as a mission's progress.</summary>
sealed class InfoLine
{
    /// <summary>Canvas units that it rises in a second.</summary>
    const float InfoRise = 30;

    public Text IngameInfoText { get; }
    public Vector2 IngameInfoTextDefaultPosition { get; }

    public InfoLine(GameObject root)
    {
        IngameInfoText = root.AddText("", TextStyle.Heading);
        IngameInfoText.Area.Pin(0.5f, 0.27f);
        IngameInfoText.StandsOut = true;
        IngameInfoText.Object.Active = false;
        IngameInfoTextDefaultPosition = IngameInfoText.Area.Offset;
    }

    public void ShowInfoText(string text, Color colour)
    {
        IngameInfoText.Content = text;
        IngameInfoText.Area.Offset = IngameInfoTextDefaultPosition;
        IngameInfoText.Colour = colour;
        IngameInfoText.Object.Active = true;
    }

    /// <summary>Each frame.</summary>
    public void FadeInfoText()
    {
        if (!IngameInfoText.Object.Active || IngameInfoText.Colour is not { } colour)
            return;
        IngameInfoText.Colour = colour.WithAlpha(colour.A - Clock.Delta);
        IngameInfoText.Area.Offset -= new Vector2(0, InfoRise * Clock.Delta);
        IngameInfoText.Object.Active = colour.A - 1.5f * Clock.Delta >= 0.05f;
    }
}
