namespace Vostrane.Game;

/// <summary>A short line on the driving screen that rises and fades away, such as a mission's progress.</summary>
public sealed class InfoLine
{
    /// <summary>Canvas units that it rises in a second.</summary>
    const float InfoRise = 30;

    public Text? IngameInfoText { get; private set; }
    public Vector2 IngameInfoTextDefaultPosition { get; private set; }

    /// <summary>How much of the line's opacity is left.</summary>
    float colorProgress;

    internal void Add(GameObject root)
    {
        IngameInfoText = root.AddText("", TextStyle.Heading);
        IngameInfoText.Area.Pin(0.5f, 0.27f);
        IngameInfoText.StandsOut = true;
        IngameInfoText.Object.Active = false;
        IngameInfoTextDefaultPosition = IngameInfoText.Area.Offset;
    }

    public void ShowInfoText(string text, Color colour)
    {
        if (IngameInfoText == null)
            return;
        IngameInfoText!.Content = text;
        IngameInfoText.Area.Offset = IngameInfoTextDefaultPosition;
        IngameInfoText.Colour = colour;
        colorProgress = 1;
        IngameInfoText.Object.Active = true;
    }

    internal void FadeInfoText()
    {
        if (
            IngameInfoText is not { Colour: { } colour } line
            || line == null
            || !line.Object.Active
        )
            return;
        line.Colour = colour.WithAlpha(colour.A - Clock.Delta);
        line.Area.Offset -= new Vector2(0, InfoRise * Clock.Delta);
        colorProgress = colour.A - 1.5f * Clock.Delta;
        line.Object.Active = colorProgress >= 0.05f;
    }
}
