using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>Makes textures with writing for objects in the world, such as number plates.</summary>
public static class WrittenPicture
{
    /// <summary>Paints a text in the middle of a plain background; a long text is shrunk to fit.</summary>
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

    static readonly Dictionary<string, SKTypeface> typefaces = [];

    /// <summary>
    /// Paints white text, of one or more lines, on a transparent background. The image is as large as the text; the typeface
    /// is a file below content/.
    /// </summary>
    public static ImageTexture Outline(string text, string typeface)
    {
        const float size = 160;
        const float most = 1024;
        if (!typefaces.TryGetValue(typeface, out SKTypeface? face))
            typefaces[typeface] = face = Resources.FileOf(typeface, ".ttf") is { } file
                ? SKTypeface.FromFile(file) ?? Fonts.Bold
                : Fonts.Bold;
        Line[] lines = [.. text.Split('\n').Select(line => Shaper.Shape(line, face, size))];
        float width = MathF.Max(size / 2, lines.Max(static line => line.Width)) + size / 4;
        float height = (lines.Length + 0.3f) * size;
        float scale = MathF.Min(1, most / MathF.Max(width, height));
        (int across, int down) = ((int)(width * scale), (int)(height * scale));
        ImageTexture picture = new(across, down) { Repeat = false };
        using SKSurface surface = SKSurface.Create(
            new SKImageInfo(across, down, SKColorType.Rgba8888, SKAlphaType.Premul)
        );
        surface.Canvas.Scale(scale);
        using SKPaint paint = new() { Color = SKColors.White, IsAntialias = true };
        for (int i = 0; i < lines.Length; i++)
            if (lines[i].Blob is { } letters)
                surface.Canvas.DrawText(
                    letters,
                    (width - lines[i].Width) / 2,
                    (i + 0.9f) * size,
                    paint
                );
        using SKPixmap pixels = surface.PeekPixels();
        pixels.GetPixelSpan().CopyTo(picture.Pixels);
        return picture;
    }
}
