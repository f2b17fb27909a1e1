/*
 * Paints a plain background over the widget's area and tells whether it catches touches. Surface
 * decides both: CatchesTouches compares it with a fixed set, and Paint runs the one branch that
 * belongs to it. The branches that blend two colours share a single gradient object.
 */
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// The background behind other objects, painted as its Surface says: a rounded box, a frame, or a cover over everything
/// behind it.
/// </summary>
public sealed class Box : Widget
{
    /// <summary>
    /// One gradient is enough for Panel, Accent, Side and Foot, since a painting runs only one
    /// branch.
    /// </summary>
    [NotCopied]
    readonly Gradient gradient = new();

    public Surface Surface { get; set; }

    /// <summary>
    /// Nothing has no branch in Paint, so it catches touches without drawing. A new surface stays
    /// out of this set unless it is added here.
    /// </summary>
    internal override bool CatchesTouches =>
        Surface is Surface.Panel or Surface.Overlay or Surface.Black or Surface.Nothing;

    internal override void Paint(Painter painter)
    {
        Rect r = Area.Rect;
        switch (Surface)
        {
            case Surface.Panel:
                // The shadow comes first, so that the panel is drawn over it.
                Shadow.Paint(painter, r);
                painter.Box(
                    r,
                    Look.Corner,
                    gradient.For(r, Look.CharcoalLight.WithAlpha(246), Look.Charcoal.WithAlpha(246))
                );
                painter.Edge(r, Look.Corner, new SKColor(255, 255, 255, 16), 1.5f);
                break;
            case Surface.Inset:
                painter.Box(r, Look.Corner, new SKColor(0, 0, 0, 60));
                break;
            case Surface.Card:
                painter.Box(r, Look.Corner, new SKColor(255, 255, 255, 14));
                break;
            case Surface.Accent:
                painter.Box(r, Look.Corner, gradient.For(r, Look.AccentLight, Look.AccentDark));
                break;
            case Surface.Shade:
                painter.Box(r, Look.Corner, new SKColor(12, 14, 17, 150));
                break;
            // Both ends are the same charcoal, so only the opacity changes, from 236 of 255 (about
            // 93%) to 0.
            case Surface.Side:
                painter.Box(
                    r,
                    0,
                    gradient.Across(r, Look.Charcoal.WithAlpha(236), Look.Charcoal.WithAlpha(0))
                );
                break;
            case Surface.Foot:
                painter.Box(
                    r,
                    0,
                    gradient.For(r, Look.Charcoal.WithAlpha(0), Look.Charcoal.WithAlpha(236))
                );
                break;
            case Surface.Frame:
                // The rectangle is grown by 3, which moves the outline outwards from the area's
                // own edge.
                painter.Edge(r.Grown(3), Look.SmallCorner, Look.Accent, 4);
                break;
            case Surface.Black:
                painter.Cover();
                painter.Box(r, 0, SKColors.Black);
                break;
            case Surface.Overlay:
                painter.Cover();
                painter.Sheet(r, new SKColor(8, 10, 12, 165));
                break;
        }
    }
}
