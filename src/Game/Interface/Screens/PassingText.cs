using System.Collections;

namespace Vostrane.Game;

/// <summary>A line over everything that fades by itself and is in nobody's way.</summary>
sealed class PassingText : Screen
{
    /// <summary>Seconds that the text takes to fade.</summary>
    const float InfoTime = 1.5f;
    const float InfoStep = 0.02f;

    /// <summary>Letters that stand side by side.</summary>
    const int LongestLine = 60;

    readonly Text text;
    readonly CanvasGroup group;
    readonly RectArea line;
    Routine? fading;

    public PassingText(GameObject root, UIManager ui)
        : base(root, ui)
    {
        group = root.Add<CanvasGroup>();
        group.BlocksTouches = false;
        // The line has the dark background of the balances, because menus and scenes of any brightness lie behind it.
        Row row = root.AddRow("Line");
        row.Padding = new Vector2(24, 10);
        row.Object.Add<Box>().Surface = Surface.Shade;
        line = row.Get<RectArea>()!;
        text = row.Object.AddText("", TextStyle.Heading);
        text.Across = Align.Centre;
    }

    /// <summary>Shows a new text from its beginning. The screen is open by then.</summary>
    public void Tell(string message, bool atFoot)
    {
        text.Content = message;
        // Short lines stay on one row, with a panel as short as they are.
        text.Wrap = message.Length > LongestLine;
        text.Area.Size = Vector2.Zero;
        if (text.Wrap)
            text.Wide(Room.Huge);
        if (atFoot)
            line.Pin(0.5f, 1, down: -28);
        else
            line.Pin(0.5f, 0.22f);
        text.StopRoutine(fading);
        fading = text.StartRoutine(Fade());
    }

    IEnumerator Fade()
    {
        group.Alpha = 1;
        for (float left = InfoTime; left > 0; )
        {
            yield return Wait.RealSeconds(InfoStep);
            left -= InfoStep;
            group.Alpha = MathF.Max(0, left / InfoTime);
        }
        Ui.HideModalEnum(UIManager.ModalsEnum.SmallInfoText);
    }

    public override IEnumerable<string> Looks()
    {
        Tell(Labels.T("LongestMessage"), false);
        yield return "";
        Tell(Labels.T("WrapReplaced"), true);
        yield return "Short";
    }
}
