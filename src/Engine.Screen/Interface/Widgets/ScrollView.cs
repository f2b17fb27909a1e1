using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// Scrolls its first child, which may be larger than the view. The player can drag the child; when let go, it keeps moving
/// and slows down.
/// </summary>
public sealed class ScrollView : Widget
{
    const float Slowing = 0.135f;

    bool horizontal;
    Vector2 shift;

    [NotCopied]
    Vector2 extent;

    [NotCopied]
    Vector2 speed;

    [NotCopied]
    bool dragged;

    [NotCopied]
    double painted;

    [NotCopied]
    Vector2? goal;

    [NotCopied]
    RectArea? shown;

    /// <summary>Whether the view scrolls sideways instead of down.</summary>
    public bool Horizontal
    {
        get => horizontal;
        set => Set(ref horizontal, value);
    }

    /// <summary>Raised when the player begins to drag the contents or turns the mouse wheel.</summary>
    public event Action? DragBegan;

    /// <summary>How much larger the contents are than the view, in canvas units.</summary>
    Vector2 Hidden => Vector2.Max(Vector2.Zero, extent - Area.Rect.Size);

    /// <summary>The scroll position, from 0 at the start (left or top) to 1 at the end.</summary>
    public float Place
    {
        get
        {
            float hidden = horizontal ? Hidden.X : Hidden.Y;
            return hidden <= 0 ? 0 : (horizontal ? shift.X : shift.Y) / hidden;
        }
        set
        {
            Vector2 to = Hidden * value;
            (goal, speed) = (null, Vector2.Zero);
            MoveTo(horizontal ? to with { Y = 0 } : to with { X = 0 });
        }
    }

    internal override bool CatchesTouches => true;

    void MoveTo(Vector2 to)
    {
        if (to == shift)
            return;
        shift = to;
        Area.Invalidate();
    }

    /// <summary>Scrolls until an area is in view.</summary>
    public void Show(RectArea area)
    {
        // The layout may not be up to date yet, so the area's position is looked up when the view is next painted.
        shown = area;
    }

    internal bool Leads(Vector2 way, float tremble) =>
        horizontal
            ? Hidden.X > 0 && MathF.Abs(way.X) > tremble && MathF.Abs(way.X) > MathF.Abs(way.Y)
            : Hidden.Y > 0 && MathF.Abs(way.Y) > tremble;

    internal void BeginDrag()
    {
        (dragged, goal) = (true, null);
        DragBegan?.Invoke();
    }

    internal void Drag(Vector2 by)
    {
        by = horizontal ? by with { Y = 0 } : by with { X = 0 };
        // If the contents are dragged beyond their start or end, they move less than the finger, as if against a spring.
        Vector2 over = shift - Vector2.Clamp(shift, Vector2.Zero, Hidden);
        if (over != Vector2.Zero)
            by *= 0.35f;
        MoveTo(shift - by);
        float time = MathF.Max(Clock.RealDelta, 0.001f);
        speed = Vector2.Lerp(speed, -by / time, 0.5f);
    }

    internal void EndDrag() => dragged = false;

    internal void Roll(float steps)
    {
        Vector2 from = goal ?? shift;
        Vector2 way = horizontal ? Vector2.UnitX : Vector2.UnitY;
        goal = Vector2.Clamp(from - way * steps * Notch, Vector2.Zero, Hidden);
        DragBegan?.Invoke();
    }

    /// <summary>
    /// How far a notch of the mouse wheel scrolls, in canvas units. A row of pictures moves by whole ones: by two if four of them
    /// fit into the view, so that none is skipped.
    /// </summary>
    float Notch
    {
        get
        {
            const float down = 120;
            if (!horizontal || Area.Kids is not [{ Kids: [var first, var second, ..] }, ..])
                return down;
            float picture = second.Rect.X - first.Rect.X;
            return picture <= 0 ? down
                : Area.Rect.Width >= 4 * picture ? 2 * picture
                : picture;
        }
    }

    void Glide()
    {
        float time = MathF.Min(0.05f, (float)(Clock.RealTime - painted));
        painted = Clock.RealTime;
        if (shown is { } area)
        {
            shown = null;
            Rect r = Area.Rect;
            Rect a = area.Rect;
            Vector2 by = horizontal
                ? new(a.X < r.X ? a.X - r.X - 20 : MathF.Max(0, a.Right + 20 - r.Right), 0)
                : new(0, a.Y < r.Y ? a.Y - r.Y - 20 : MathF.Max(0, a.Bottom + 20 - r.Bottom));
            if (by != Vector2.Zero)
                goal = Vector2.Clamp(shift + by, Vector2.Zero, Hidden);
        }
        if (dragged)
            return;
        Vector2 kept = Vector2.Clamp(shift, Vector2.Zero, Hidden);
        if (goal is { } to)
        {
            MoveTo(Vector2.Lerp(shift, to, 1 - MathF.Exp(-time * 16)));
            if (Vector2.Distance(shift, to) < 0.5f)
            {
                MoveTo(to);
                goal = null;
            }
        }
        else if (kept != shift)
        {
            speed = Vector2.Zero;
            Vector2 next = Vector2.Lerp(shift, kept, 1 - MathF.Exp(-time * 14));
            MoveTo(Vector2.Distance(next, kept) < 0.5f ? kept : next);
        }
        else if (speed.LengthSquared() > 100)
        {
            speed *= MathF.Pow(Slowing, time);
            MoveTo(shift + speed * time);
        }
        else
            speed = Vector2.Zero;
    }

    internal Vector2 MeasureContents(float width)
    {
        if (Area.Kids.Count == 0)
            return Vector2.Zero;
        return Area.Kids[0].Wish(horizontal ? float.PositiveInfinity : width);
    }

    internal void PlaceContents(Rect view)
    {
        if (Area.Kids.Count == 0)
            return;
        RectArea contents = Area.Kids[0];
        Vector2 wish = contents.Wish(horizontal ? float.PositiveInfinity : view.Width);
        extent = horizontal
            ? new Vector2(MathF.Max(wish.X, view.Width), view.Height)
            : new Vector2(view.Width, MathF.Max(wish.Y, view.Height));
        contents.Place(new Rect(view.X - shift.X, view.Y - shift.Y, extent.X, extent.Y));
    }

    internal override void Paint(Painter painter) => Glide();

    /// <summary>Whether the contents reach the view's edges, without a margin.</summary>
    public bool IsFlush { get; set; }

    bool HasBar => (horizontal ? Hidden.X : Hidden.Y) > 1;

    /// <summary>Lengths of the scroll bar's track and of its handle, in canvas units.</summary>
    (float Track, float Handle) Bar
    {
        get
        {
            float view = horizontal ? Area.Rect.Width : Area.Rect.Height;
            return (view, MathF.Max(40, view * view / (horizontal ? extent.X : extent.Y)));
        }
    }

    /// <summary>Width of the strip in which the mouse takes the scroll bar, in canvas units.</summary>
    const float Grip = 14;

    /// <summary>Whether a point of the canvas is on the scroll bar.</summary>
    internal bool HasBarAt(Vector2 at) =>
        HasBar && (horizontal ? at.Y > Area.Rect.Bottom - Grip : at.X > Area.Rect.Right - Grip);

    /// <summary>Scrolls so that the middle of the scroll bar's handle comes to a point of the canvas.</summary>
    internal void PullBar(Vector2 at)
    {
        (float track, float handle) = Bar;
        float along = horizontal ? at.X - Area.Rect.X : at.Y - Area.Rect.Y;
        Place = Maths.Clamp01((along - handle / 2) / (track - handle));
    }

    /// <summary>Draws the scroll bar: inside the view's right edge or, if the contents reach that edge, just outside it.</summary>
    internal void PaintBar(Painter painter)
    {
        Rect r = Area.Rect;
        if (!HasBar)
            return;
        (float view, float length) = Bar;
        float at = (view - length) * Maths.Clamp01(Place);
        Rect bar = horizontal
            ? new Rect(r.X + at, r.Bottom - 5, length, 5)
            : new Rect(r.Right + (IsFlush ? 6 : -8), r.Y + at, 5, length);
        painter.Box(bar, 2.5f, new SKColor(255, 255, 255, 70));
    }
}
