using System.Collections;

namespace Vostrane.Game;

/// <summary>A line over everything that fades by itself and is in nobody's way.</summary>
sealed class PassingText : Screen
{
    /// <summary>Seconds that the text takes to fade.</summary>
    const float InfoTime = 1.5f;
    const float InfoStep = 0.02f;

    readonly Text text;
    Routine? fading;

    public PassingText(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.Add<CanvasGroup>().BlocksTouches = false;
        text = root.AddText("", TextStyle.Heading).Wide(Room.Huge);
        (text.Wrap, text.Across) = (true, Align.Centre);
        text.StandsOut = true;
    }

    /// <summary>Shows a new text from its beginning. The screen is open by then.</summary>
    public void Tell(string message, bool atFoot)
    {
        text.Content = message;
        if (atFoot)
            text.Area.Pin(0.5f, 1, text.Area.Size.X, down: -28);
        else
            text.Area.Pin(0.5f, 0.22f, text.Area.Size.X);
        text.StopRoutine(fading);
        fading = text.StartRoutine(Fade());
    }

    IEnumerator Fade()
    {
        text.Tint = Color.White;
        for (float left = InfoTime; left > 0; )
        {
            yield return Wait.RealSeconds(InfoStep);
            left -= InfoStep;
            text.Tint = Color.White.WithAlpha(MathF.Max(0, left / InfoTime));
        }
        Ui.HideModalEnum(UIManager.ModalsEnum.SmallInfoText);
    }
}
