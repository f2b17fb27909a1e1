namespace Vostrane.Game;

/// <summary>
/// A tooltip: explains a button without a label after the mouse, or the focus of keyboard and gamepad, has rested on it for a
/// moment.
/// </summary>
sealed class ToolTip : Component
{
    /// <summary>Seconds that the pointer or the focus rests before the tip appears.</summary>
    const double Rest = 0.35;

    const float Away = 10;

    RectArea screen = null!;
    Row box = null!;
    Text words = null!;
    Selectable? at;
    double since;

    public static void Add(GameObject root)
    {
        ToolTip made = root.Add<ToolTip>();
        made.screen = root.Get<RectArea>()!;
        made.box = root.AddRow("ToolTip");
        made.box.Padding = new Vector2(14, 8);
        made.box.Object.Add<Box>().Surface = Surface.Panel;
        made.box.Object.Add<CanvasGroup>().BlocksTouches = false;
        made.words = made.box.Object.AddText("", TextStyle.Small);
        made.box.Object.Active = false;
    }

    protected override void OnFrame()
    {
        Selectable? now = Engine.Interface.Pointed;
        if (now is { Explanation: "" })
            now = null;
        if (!ReferenceEquals(now, at))
            (at, since) = (now, Clock.RealTime);
        bool shows = now != null && Clock.RealTime - since >= Rest;
        box.Object.Active = shows;
        if (shows)
            Show(now!);
    }

    /// <summary>Shows the explanation beside the button, toward the middle of the screen.</summary>
    void Show(Selectable button)
    {
        words.Content = button.Explanation;
        (Rect r, Rect all) = (button.Area.Rect, screen.Rect);
        bool right = r.Centre.X > all.Centre.X;
        bool low = r.Centre.Y > all.Centre.Y;
        box.Get<RectArea>()!
            .Pin(
                right ? 1 : 0,
                low ? 1 : 0,
                right: right ? r.Right - all.Right : r.X - all.X,
                down: low ? r.Y - Away - all.Bottom : r.Bottom + Away - all.Y
            );
    }
}
