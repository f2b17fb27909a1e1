namespace Vostrane.Game;

/// <summary>
/// A short line on the driving screen, such as a mission's progress. In its last second it rises and fades away.
/// </summary>
sealed class InfoLine
{
    /// <summary>Speed at which the line rises, in canvas units a second.</summary>
    const float InfoRise = 30;

    public Text IngameInfoText { get; }
    public Vector2 IngameInfoTextDefaultPosition { get; }

    public InfoLine(GameObject root)
    {
        IngameInfoText = root.AddText("", TextStyle.Heading);
        // The info line is placed below the text with the distance to the next checkpoint, and must not reach it when it
        // moves up.
        IngameInfoText.Area.Pin(0.5f, 0.295f);
        IngameInfoText.StandsOut = true;
        IngameInfoText.Across = Align.Centre;
        IngameInfoText.Object.Active = false;
        IngameInfoTextDefaultPosition = IngameInfoText.Area.Offset;
    }

    /// <summary>Distance in metres below which the player isn't told that his vehicle was moved.</summary>
    const float HardlyMoved = 8;

    /// <summary>Tells the player how far his vehicle was moved to be put back on its wheels.</summary>
    public void TellPutBack(float metres)
    {
        if (metres > HardlyMoved)
            ShowInfoText(Labels.T("PutBack", MathF.Round(metres)), new Color(1, 1, 1, 2.5f));
    }

    public void ShowInfoText(string text, Color colour)
    {
        IngameInfoText.Content = text;
        IngameInfoText.Area.Offset = IngameInfoTextDefaultPosition;
        IngameInfoText.Colour = colour;
        IngameInfoText.Object.Active = true;
    }

    /// <summary>Hides a text that no longer holds, if the line still shows it.</summary>
    public void TakeBack(string text)
    {
        if (IngameInfoText.Content == text)
            IngameInfoText.Object.Active = false;
    }

    /// <summary>
    /// Makes the text a little more transparent in each frame, and hides it at the end. In its last second it also rises.
    /// </summary>
    public void FadeInfoText()
    {
        if (!IngameInfoText.Object.Active || IngameInfoText.Colour is not { } colour)
            return;
        IngameInfoText.Colour = colour.WithAlpha(colour.A - Clock.Delta);
        if (colour.A < 1)
            IngameInfoText.Area.Offset -= new Vector2(0, InfoRise * Clock.Delta);
        IngameInfoText.Object.Active = colour.A - 1.5f * Clock.Delta >= 0.05f;
    }
}
