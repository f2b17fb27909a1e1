using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>Writing for things in the world, such as number plates.</summary>
public static class WrittenPicture
{
    /// <summary>A text in the middle of a plain ground; a long one becomes smaller.</summary>
    public static ImageTexture Of(string text, int width, int height, Color ink, Color ground)
    {
        ImageTexture picture = ImageTexture.OfColour(ground, width, height);
        Line line = Shaper.Shape(text, Fonts.Bold, height * 0.7f);
        if (line.Blob is not { } letters)
            return picture;
        using SKSurface surface = SKSurface.Create(
            new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul)
        );
        surface.Canvas.Clear(Shade(ground));
        float size = MathF.Min(1, width * 0.88f / line.Width);
        surface.Canvas.Translate(width / 2f, height * (0.5f + 0.25f * size));
        surface.Canvas.Scale(size);
        using SKPaint paint = new() { Color = Shade(ink), IsAntialias = true };
        surface.Canvas.DrawText(letters, -line.Width / 2, 0, paint);
        using SKPixmap pixels = surface.PeekPixels();
        pixels.GetPixelSpan().CopyTo(picture.Pixels);
        return picture;

        static SKColor Shade(Color c) =>
            new((byte)(c.R * 255), (byte)(c.G * 255), (byte)(c.B * 255));
    }
}
