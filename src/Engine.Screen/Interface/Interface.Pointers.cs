using System.Numerics;

namespace Vostrane.Engine;

public static partial class Interface
{
    /// <summary>Distance in canvas units that a finger may move before a tap becomes a drag.</summary>
    const float Tremble = 14;

    /// <summary>Time in seconds within which a second click at the same position makes a double click.</summary>
    const double DoubleClick = 0.3;

    /// <summary>The last click: its control, position and time.</summary>
    static (Selectable? Target, Vector2 At, double Time) clicked;

    sealed class Press
    {
        public int Id;
        public Selectable? Target;
        public ScrollView? Scroll;
        public Vector2 Start;
        public bool Scrolls;

        /// <summary>Whether the press began on the scroll bar, which then follows it.</summary>
        public bool PullsBar;
    }

    static readonly List<Press> presses = [];

    /// <summary>
    /// Touches on controls that are fading out. As soon as these are gone, the touches act on the controls behind them, even
    /// if the finger was lifted meanwhile.
    /// </summary>
    static readonly List<Touch> early = [];
    static Selectable? hovered;

    /// <summary>Raised when the player uses a control, for example to play a click sound.</summary>
    public static event Action<Selectable>? Used;

    internal static void Tell(Selectable used) => Used?.Invoke(used);

    /// <summary>Whether a touch at this point of the window would hit the interface, not the scene behind it.</summary>
    public static bool IsAt(Vector2 pixel) => Hit(pixel) is not null;

    /// <summary>The control that a touch at a point of the window would reach.</summary>
    public static Selectable? ControlAt(Vector2 pixel) =>
        Hit(pixel) is { } hit ? hit.GetInParents<Selectable>() : null;

    /// <summary>Whether the mouse wheel scrolls a list at a point of the window.</summary>
    public static bool ScrollsAt(Vector2 pixel) =>
        Hit(pixel) is { } hit && hit.GetInParents<ScrollView>() is not null;

    static void Listen()
    {
        FollowTouches();
        Hover();
        FollowKeys();
    }

    static void FollowTouches()
    {
        for (int i = 0; i < Input.Touches.Count; i++)
        {
            Touch touch = Input.Touches[i];
            if (touch.Phase == TouchPhase.Began)
            {
                early.RemoveAll(t => t.Id == touch.Id);
                if (IsMeantForLast(touch.Position))
                    continue;
                if (IsLeavingAt(touch.Position))
                    early.Add(touch);
                else
                    Begin(touch);
            }
            else if (presses.Find(p => p.Id == touch.Id) is { } press)
                Continue(press, touch);
            else if (touch.Phase == TouchPhase.Ended)
                for (int k = 0; k < early.Count; k++)
                    if (early[k].Id == touch.Id)
                        early[k] = early[k] with { Phase = TouchPhase.Ended };
        }
        HearEarly();
    }

    /// <summary>
    /// Whether to ignore a click because it was meant for the previous screen: it is the second half of a double click, and
    /// the first half has changed what lies there. Clicks on a back button always count, as players often click it twice on
    /// purpose.
    /// </summary>
    static bool IsMeantForLast(Vector2 pixel) =>
        clicked.Target is { } last
        && Clock.RealTime - clicked.Time < DoubleClick
        && Vector2.Distance(pixel, clicked.At) < Tremble
        && ControlAt(pixel) is var now
        && !ReferenceEquals(now, last)
        && now is not Button { IsBack: true };

    static bool IsLeavingAt(Vector2 pixel) =>
        Hit(pixel) is { } hit && hit.GetInParents<CanvasGroup>() is { IsLeaving: true };

    static void HearEarly()
    {
        for (int i = early.Count - 1; i >= 0; i--)
        {
            Touch touch = early[i];
            if (IsLeavingAt(touch.Position))
                continue;
            early.RemoveAt(i);
            Begin(touch);
            if (touch.Phase == TouchPhase.Ended)
                Continue(presses[^1], touch);
        }
    }

    static void Begin(Touch touch)
    {
        // If this finger already has a press that hasn't ended, it was lifted and put down again within one frame. End the
        // first press now, so that both count as clicks.
        if (presses.Find(p => p.Id == touch.Id) is { } before)
            Continue(before, touch with { Phase = TouchPhase.Ended });
        Widget? hit = Hit(touch.Position);
        Selectable? target = hit == null ? null : hit!.GetInParents<Selectable>();
        if (target != null && !target!.IsUsable)
            target = null;
        if (!ReferenceEquals(target, Focused) || target == null)
            SetFocus(target is InputField ? target : null);
        if (target != null)
            Remember(target!);
        ScrollView? scroll = hit == null ? null : hit!.GetInParents<ScrollView>();
        bool pullsBar =
            target == null
            && scroll is not null
            && scroll.HasBarAt(InUnits(scroll, touch.Position));
        presses.Add(
            new Press
            {
                Id = touch.Id,
                Target = target,
                Scroll = scroll,
                Start = touch.Position,
                PullsBar = pullsBar,
            }
        );
        if (pullsBar)
            scroll!.PullBar(InUnits(scroll, touch.Position));
        target?.BeginPress(InUnits(target, touch.Position));
    }

    static void Continue(Press press, Touch touch)
    {
        // A control may have been destroyed while the finger was on it. The operator == treats destroyed objects as null, but
        // the pattern checks below don't, so replace them by null.
        Selectable? target = press.Target == null ? null : press.Target;
        ScrollView? scroll = press.Scroll == null ? null : press.Scroll;
        if (press.PullsBar)
        {
            scroll?.PullBar(InUnits(scroll, touch.Position));
            if (touch.Phase == TouchPhase.Ended)
                presses.Remove(press);
            return;
        }
        if (
            scroll is not null
            && !press.Scrolls
            && target is not { KeepsDrags: true }
            && scroll.Leads(InUnits(scroll, touch.Position - press.Start), Tremble)
        )
        {
            press.Scrolls = true;
            target?.Cancel();
            target = press.Target = null;
            scroll.BeginDrag();
        }
        if (press.Scrolls)
            scroll?.Drag(InUnits(scroll, touch.Delta));
        if (touch.Phase != TouchPhase.Ended)
        {
            target?.Drag(InUnits(target, touch.Position));
            return;
        }
        presses.Remove(press);
        if (press.Scrolls)
            scroll?.EndDrag();
        clicked = (target, touch.Position, Clock.RealTime);
        if (target is not null && target.IsActiveAndEnabled)
            target.EndPress(target.Area.ScreenRect.Grown(Tremble).Contains(touch.Position));
    }

    static Vector2 InUnits(Widget widget, Vector2 pixels) =>
        pixels / (widget.Area.Canvas?.UnitPixels ?? 1);

    static void Hover()
    {
        if (!Input.KeysWereLast && Focused is not (null or InputField or KeyField))
            SetFocus(null);
        Widget? hit = Input.KeysWereLast ? null : Hit(Input.MousePosition);
        Selectable? now = hit == null ? null : hit!.GetInParents<Selectable>();
        if (!ReferenceEquals(now, hovered))
        {
            if (hovered is not null)
                hovered.IsHovered = false;
            hovered = now;
            if (now is not null)
                now.IsHovered = true;
        }
        if (Input.MouseWheel != 0 && hit != null)
            hit!.GetInParents<ScrollView>()?.Roll(Input.MouseWheel);
    }

    /// <summary>The uppermost widget at a point of the window that catches touches.</summary>
    internal static Widget? Hit(Vector2 pixel)
    {
        for (int i = Canvas.All.Count - 1; i >= 0; i--)
        {
            Canvas canvas = Canvas.All[i];
            if (Hit(canvas.Area, pixel / canvas.UnitPixels) is { } found)
                return found;
        }
        return null;
    }

    static Widget? Hit(RectArea area, Vector2 at)
    {
        if (!area.IsActiveAndEnabled)
            return null;
        if (area.Group is { Enabled: true } group && (!group.BlocksTouches || group.Alpha <= 0))
            return null;
        bool inside = area.Rect.Contains(at);
        if (area.Scroll is not null && !inside)
            return null;
        for (int i = area.Kids.Count - 1; i >= 0; i--)
            if (Hit(area.Kids[i], at) is { } found)
                return found;
        if (inside)
            for (int i = area.Widgets.Length - 1; i >= 0; i--)
                if (area.Widgets[i] is { Enabled: true, CatchesTouches: true } widget)
                    return widget;
        return null;
    }
}
