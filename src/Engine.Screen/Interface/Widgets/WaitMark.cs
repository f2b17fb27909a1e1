/*
 * Paints a faint full ring and a brighter quarter arc whose angle comes from the clock alone, so
 * no state is kept between frames.
 */
using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A ring that turns while the player has to wait.</summary>
public sealed class WaitMark : Widget
{
    internal override Vector2 Measure(float width) => new(44);

    internal override void Paint(Painter painter)
    {
        Rect r = Area.Rect;
        float radius = MathF.Min(r.Width, r.Height) / 2 - 4;
        // 300 degrees a second make one turn in 1.2 seconds.
        float angle = (float)(Clock.RealTime * 300 % 360);
        painter.Ring(r.Centre, radius, new SKColor(255, 255, 255, 30), 5);
        painter.Arc(r.Centre, radius, angle, 90, Look.Accent, 5);
    }
}
