using System.Collections;

namespace Vostrane.Game;

/// <summary>A short message on top of all menus that fades by itself and blocks no clicks.</summary>
sealed class PassingText : Screen
{
    /// <summary>
    /// The fewest seconds for which the text can be read before it fades, and seconds that it takes to fade. Long messages
    /// stay for a second for each <see cref="ReadInSecond"/> characters.
    /// </summary>
    const float Reading = 1;
    const float InfoTime = 1.5f;
    const float ReadInSecond = 25;

    /// <summary>
    /// Longest message in characters that is shown on one line; longer ones wrap. At the bottom, the gauges leave less room.
    /// </summary>
    const int LongestLine = 60;
    const int LongestAtFoot = 48;

    readonly Text text;
    readonly CanvasGroup group;
    readonly RectArea line;
    Routine? fading;

    public PassingText(GameObject root, UIManager ui)
        : base(root, ui)
    {
        group = root.Add<CanvasGroup>();
        group.BlocksTouches = false;
        // A dark box behind the message, as it may lie over menus and scenes of any brightness.
        Row row = root.AddRow("Line");
        row.Padding = new Vector2(24, 10);
        row.Object.Add<Box>().Surface = Surface.Shade;
        line = row.Get<RectArea>()!;
        text = row.Object.AddText("", TextStyle.Heading);
        text.Across = Align.Centre;
    }

    /// <summary>Shows a new message and restarts its fading. The screen must be open already.</summary>
    /// <param name="message">The text.</param>
    /// <param name="atFoot">Whether it is shown at the bottom of the screen instead of in the upper part.</param>
    public void Tell(string message, bool atFoot)
    {
        text.Content = message;
        // Short messages stay on one line, and the panel shrinks to their width.
        text.Wrap = message.Length > (atFoot ? LongestAtFoot : LongestLine);
        text.Area.Size = Vector2.Zero;
        if (text.Wrap)
            text.Wide(IsOnPage || atFoot ? Room.Large : Room.Huge);
        if (atFoot)
            line.Pin(0.5f, 1, down: -28);
        else if (IsOnPage)
            // On menu pages, it is at the very top, so that it covers neither headings nor panels.
            line.Pin(0.5f, 0, down: 6);
        else
            line.Pin(0.5f, 0.22f);
        text.StopRoutine(fading);
        fading = text.StartRoutine(Fade());
    }

    /// <summary>Whether a menu page is open: in the yard, or in a level a drive's result or one of the workshop's pages.</summary>
    bool IsOnPage =>
        Ui.isMenu
        || (UIManager.MenusEnum)Ui.currentMenu
            is UIManager.MenusEnum.WinMenu
                or UIManager.MenusEnum.CarModMenu
                or UIManager.MenusEnum.WheelModMenu
                or UIManager.MenusEnum.Suspension;

    IEnumerator Fade()
    {
        group.Alpha = 1;
        yield return Wait.RealSeconds(MathF.Max(Reading, text.Content.Length / ReadInSecond));
        for (float left = InfoTime; left > 0; left -= Clock.RealDelta)
        {
            group.Alpha = left / InfoTime;
            yield return null;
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
