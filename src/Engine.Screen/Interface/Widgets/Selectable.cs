using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A control that the mouse, a finger, the keyboard or a gamepad can reach.</summary>
public abstract class Selectable : Widget
{
    string label = "";

    [NotCopied]
    double painted;

    [NotCopied]
    float hover;

    [NotCopied]
    float press;

    [NotCopied]
    float focus;

    /// <summary>Whether the control can be used; if not, it is greyed out.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>The control's name, painted with it.</summary>
    public string Label
    {
        get => label;
        set => Set(ref label, value);
    }

    /// <summary>An explanation of the control, shown by screens that have a place for it.</summary>
    public string Explanation { get; set; } = "";

    /// <summary>Whether keyboard and gamepad act on this control.</summary>
    public bool HasFocus => ReferenceEquals(Interface.Focused, this);

    /// <summary>Whether keyboard and gamepad can reach this control.</summary>
    public bool Reach { get; set; } = true;

    /// <summary>Whether this control gets the focus first when the player begins to use the keyboard or gamepad.</summary>
    public bool IsFirst { get; set; }

    /// <summary>
    /// A group of controls to which the down key leads from here while it is shown, if that isn't the nearest one.
    /// </summary>
    public GameObject? Below { get; set; }

    /// <summary>The same for the up key.</summary>
    public GameObject? Above { get; set; }

    /// <summary>The same for the left key.</summary>
    public GameObject? ToTheLeft { get; set; }

    /// <summary>The same for the right key.</summary>
    public GameObject? ToTheRight { get; set; }

    /// <summary>
    /// A group of controls to which Escape leads from here while it is shown. Only from there it leaves the screen.
    /// </summary>
    public GameObject? BackTo { get; set; }

    /// <summary>Whether a finger, the mouse or a key holds the control down.</summary>
    public bool IsHeld { get; private protected set; }

    internal bool IsHovered { get; set; }

    /// <summary>
    /// Whether the player can use the control now: it is active, and neither the control nor a group around it is disabled.
    /// </summary>
    internal bool IsUsable
    {
        get
        {
            if (!Interactable || !IsActiveAndEnabled)
                return false;
            for (GameObject? o = Object; o is not null; o = o.Parent)
                if (o.Get<CanvasGroup>() is { Enabled: true, Interactable: false })
                    return false;
            return true;
        }
    }

    internal override bool CatchesTouches => true;

    /// <summary>Whether the control takes drags for itself, instead of the scroll view around it.</summary>
    internal virtual bool KeepsDrags => false;

    public void Focus() => Interface.SetFocus(this);

    internal virtual void BeginPress(Vector2 at) => IsHeld = true;

    internal virtual void Drag(Vector2 at) { }

    internal virtual void EndPress(bool inside)
    {
        IsHeld = false;
        if (inside && IsUsable)
            Submit();
    }

    internal virtual void Cancel() => IsHeld = false;

    /// <summary>Called for a click, Enter, the space bar, or the lower one of the gamepad's four face buttons.</summary>
    internal virtual void Submit() { }

    /// <summary>Called for an arrow key. Returns true if the control used the key itself, so that the focus stays.</summary>
    internal virtual bool Steer(int x, int y) => false;

    internal virtual void GainFocus() { }

    /// <summary>
    /// Called when the keyboard or a gamepad has moved the focus here. A list can show details of the entry at once.
    /// </summary>
    public Action? ReachedByKeys { get; set; }

    internal virtual void LoseFocus() { }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (IsHeld)
            Cancel();
        IsHovered = false;
    }

    /// <summary>
    /// Fades the control's highlights in or out by one step, and returns their strengths from 0 to 1: for being pointed at
    /// (Hover), pressed (Press) and focused (Focus).
    /// </summary>
    private protected (float Hover, float Press, float Focus) Feel()
    {
        float step = (float)(Clock.RealTime - painted) / Look.Motion;
        painted = Clock.RealTime;
        hover = Maths.MoveTowards(hover, IsHovered && IsUsable ? 1 : 0, step);
        press = Maths.MoveTowards(press, IsHeld ? 1 : 0, step * 2);
        focus = Maths.MoveTowards(focus, HasFocus ? 1 : 0, step * 1.5f);
        return (hover, press, focus);
    }

    private protected static void Ring(Painter painter, Rect r, float corner, float focus)
    {
        if (focus > 0)
            painter.Edge(
                r.Grown(2 + 4 * focus),
                corner + 2 + 4 * focus,
                Look.White.WithAlpha((byte)(250 * focus)),
                5
            );
    }

    /// <summary>
    /// Draws the background of a control that contains its own label, such as a slider. The strengths <c>hover</c> and
    /// <c>focus</c>, 0 to 1, make it brighter while the control is pointed at or has the focus.
    /// </summary>
    private protected static void Back(Painter painter, Rect r, float hover, float focus)
    {
        byte light = (byte)(11 + 12 * hover + 40 * focus);
        painter.Box(r, Look.SmallCorner, new SKColor(255, 255, 255, light));
        Ring(painter, r, Look.SmallCorner, focus);
    }
}
