using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// Makes the paint for filling a box with a colour gradient. It is kept, and only made anew when the box moves or its colours
/// change.
/// </summary>
sealed class Gradient
{
    readonly SKPaint paint = new() { IsAntialias = true };
    (float, float, SKColor, SKColor) made;

    public SKPaint For(Rect rect, SKColor top, SKColor bottom)
    {
        if (made == (rect.Y, rect.Bottom, top, bottom))
            return paint;
        made = (rect.Y, rect.Bottom, top, bottom);
        SKShader? old = paint.Shader;
        paint.Shader = SKShader.CreateLinearGradient(
            new SKPoint(0, rect.Y),
            new SKPoint(0, rect.Bottom),
            [top, bottom],
            SKShaderTileMode.Clamp
        );
        old?.Dispose();
        return paint;
    }

    (float, float, int) through;

    /// <summary>A gradient from left to right through several colours at equal distances.</summary>
    public SKPaint Through(Rect rect, Color[] colours)
    {
        HashCode sum = new();
        foreach (Color colour in colours)
            sum.Add(colour);
        (float, float, int) wanted = (rect.X, rect.Right, sum.ToHashCode());
        if (through == wanted)
            return paint;
        through = wanted;
        SKShader? old = paint.Shader;
        paint.Shader = SKShader.CreateLinearGradient(
            new SKPoint(rect.X, 0),
            new SKPoint(rect.Right, 0),
            Array.ConvertAll(colours, Look.Of),
            SKShaderTileMode.Clamp
        );
        old?.Dispose();
        return paint;
    }

    /// <summary>
    /// Number of colour steps that make up a soft gradient. Its colour changes slowly at both ends, because the eye sees an
    /// edge where an even gradient begins or ends.
    /// </summary>
    const int Steps = 12;

    /// <summary>
    /// A soft gradient from left to right. The left third of the rectangle has the left colour, which then changes gradually
    /// to the right one.
    /// </summary>
    public SKPaint Across(Rect rect, SKColor left, SKColor right)
    {
        if (made == (rect.X, rect.Right, left, right))
            return paint;
        made = (rect.X, rect.Right, left, right);
        SKShader? old = paint.Shader;
        paint.Shader = SKShader.CreateLinearGradient(
            new SKPoint(rect.X, 0),
            new SKPoint(rect.Right, 0),
            [.. Enumerable.Range(0, Steps + 1).Select(i => Mix(left, right, Ease(i)))],
            [.. Enumerable.Range(0, Steps + 1).Select(i => (1 + 2f * i / Steps) / 3)],
            SKShaderTileMode.Clamp
        );
        old?.Dispose();
        return paint;

        static float Ease(int step) => (1 - MathF.Cos(MathF.PI * step / Steps)) / 2;

        static SKColor Mix(SKColor from, SKColor to, float part) =>
            from.WithAlpha((byte)(from.Alpha + part * (to.Alpha - from.Alpha)));
    }
}
