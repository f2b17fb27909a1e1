using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// The whole interface: lays out all canvases, paints them over the scene, and hands them mouse, keys and gamepad.
/// </summary>
public static partial class Interface
{
    static readonly Painter painter = new();
    static bool started;

    internal static void Start()
    {
        if (started)
            return;
        started = true;
        Loop.BeforeFrame += _ => Listen();
        Loop.Resetting += Forget;
        Window.Closing += InterfaceSurface.Close;
        Renderer.PaintOver += InterfaceSurface.Paint;
    }

    static void Forget()
    {
        Canvas.ForgetAll();
        WorldText.ForgetAll();
        presses.Clear();
        clicked = default;
        (hovered, Focused) = (null, null);
        Input.IsTyping = false;
    }

    /// <summary>Updates the layout of every canvas for a window of this size.</summary>
    internal static void Arrange(int width, int height)
    {
        foreach (Canvas canvas in Canvas.All)
            canvas.Arrange(width, height);
    }

    internal static void Paint(SKCanvas target, int width, int height, GRContext? context = null)
    {
        Arrange(width, height);
        (painter.Canvas, painter.Context) = (target, context);
        WorldText.PaintAll(painter, width, height);
        foreach (Canvas canvas in Canvas.All)
        {
            int before = target.Save();
            try
            {
                target.Scale(canvas.UnitPixels);
                Paint(canvas.Area, 1, true, canvas.Area.Rect);
                if (canvas == Canvas.All[^1])
                {
                    painter.Alpha = 1;
                    ScreenKeys.Paint(painter, canvas.Area.Rect);
                }
            }
            finally
            {
                // Undoes scaling and clipping, as an exception in one canvas must not affect the next ones.
                target.RestoreToCount(before);
            }
        }
    }

    /// <summary>Margin around a cached group, in canvas units, for focus rings and shadows that reach beyond its edge.</summary>
    const float KeptMargin = 24;

    static void PaintKept(RectArea area, CanvasGroup group, float alpha, bool usable)
    {
        if (alpha < 0.004f)
            return;
        Action<Painter> paint = group.painting ??= PaintingOf(area, group);
        group.wasUsable = usable;
        group.kept ??= new KeptPicture(paint);
        long sum = painter.Sum(paint);
        painter.Alpha = alpha;
        group.kept.Draw(painter, area.Rect.Grown(KeptMargin), sum);
    }

    /// <summary>
    /// Returns the action that paints a group into its cached image, fully opaque: the group's opacity is applied when the
    /// image is shown. This is a method of its own because a lambda in the caller would allocate memory for its captured
    /// variables in each frame.
    /// </summary>
    static Action<Painter> PaintingOf(RectArea area, CanvasGroup group) =>
        _ =>
        {
            float own = group.Alpha;
            group.Alpha = 1;
            Paint(area, 1, group.wasUsable, area.Rect.Grown(KeptMargin), true);
            group.Alpha = own;
        };

    static void Paint(RectArea area, float alpha, bool usable, Rect clip, bool inside = false)
    {
        if (area.Group is { Enabled: true } group)
        {
            alpha *= group.Alpha;
            usable &= group.Interactable;
            if (group.KeepsPicture && painter.Context is not null && !painter.Sums && !inside)
            {
                PaintKept(area, group, alpha, usable);
                return;
            }
        }
        SKCanvas target = painter.Canvas;
        int saved = -1;
        if (area.Appear is { Enabled: true, Progress: < 1 and var progress } appear)
        {
            alpha *= progress;
            saved = target.Save();
            target.Translate(appear.From.X * (1 - progress), appear.From.Y * (1 - progress));
        }
        if (alpha < 0.004f)
        {
            if (saved >= 0)
                target.RestoreToCount(saved);
            return;
        }
        GameObject o = area.Object;
        if (!o.LocalRotation.IsIdentity || o.LocalScale != Vector3.One)
        {
            if (saved < 0)
                saved = target.Save();
            Vector2 pivot = new Vector2(area.Rect.X, area.Rect.Y) + area.Rect.Size * area.Pivot;
            target.Translate(pivot.X, pivot.Y);
            if (painter.Sums)
                painter.Mix(HashCode.Combine(o.LocalRotation, o.LocalScale));
            // The sign changes because positive angles turn objects counter-clockwise, but the painting library's canvas
            // clockwise.
            target.RotateDegrees(-o.LocalEulerAngles.Z);
            target.Scale(o.LocalScale.X, o.LocalScale.Y);
            target.Translate(-pivot.X, -pivot.Y);
        }
        if (area.Rect.Overlaps(clip))
            foreach (Widget widget in area.Widgets)
                if (widget.Enabled)
                {
                    painter.Alpha = alpha * widget.Tint.A;
                    painter.Usable = usable;
                    widget.Paint(painter);
                }
        if (area.Scroll is { } scroll)
        {
            clip = area.Rect;
            int inner = target.Save();
            target.ClipRect(new SKRect(clip.X, clip.Y, clip.Right, clip.Bottom));
            foreach (RectArea kid in area.Kids)
                Paint(kid, alpha, usable, clip);
            target.RestoreToCount(inner);
            painter.Alpha = alpha;
            scroll.PaintBar(painter);
        }
        else
            for (int i = 0; i < area.Kids.Count; i++)
                Paint(area.Kids[i], alpha, usable, clip);
        if (saved >= 0)
            target.RestoreToCount(saved);
    }
}
