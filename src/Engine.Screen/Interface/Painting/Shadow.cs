/*
 * Blurs one round box into an image in memory, which Paint then draws as a nine-patch: the corners
 * keep their size while the middle stretches to the panel.
 */
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>The soft shadow under panels: painted and blurred once, then stretched to fit each panel.</summary>
static class Shadow
{
    const int Soft = 22;
    const int Side = 128;

    static readonly SKImage image = Make();
    static readonly SKPaint paint = new();

    static SKImage Make()
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(Side, Side));
        using SKPaint blurred = new()
        {
            IsAntialias = true,
            Color = new SKColor(0, 0, 0, 130),
            MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Soft * 0.45f),
        };
        surface.Canvas.DrawRoundRect(
            Soft,
            Soft,
            Side - 2 * Soft,
            Side - 2 * Soft,
            Look.Corner,
            Look.Corner,
            blurred
        );
        return surface.Snapshot();
    }

    public static void Paint(Painter painter, Rect r)
    {
        if (painter.Sums)
            return;
        paint.Color = painter.Dim(SKColors.White);
        // The margin of 22 plus 14 reaches past the corner of 12, so the rounding isn't stretched;
        // only 36 to 92 is.
        const int inner = Soft + 14;
        // Growing by the margin puts the blurred box's edges on the panel's; the 6 moves the
        // shadow down.
        painter.Canvas.DrawImageNinePatch(
            image,
            new SKRectI(inner, inner, Side - inner, Side - inner),
            new SKRect(r.X - Soft, r.Y - Soft + 6, r.Right + Soft, r.Bottom + Soft + 6),
            paint
        );
    }
}
