using SkiaSharp;

namespace Vostrane.Engine;

public static partial class Interface
{
    /// <summary>Whether animations are off, so that screenshots and checks see everything in its final position.</summary>
    public static bool IsStill { get; set; }

    /// <summary>Saves the interface as a PNG file, without window or scene. A texture can be painted in place of the scene.</summary>
    public static void SavePicture(string file, int width, int height, Texture? scene = null)
    {
        SKImageInfo form = new(width, height, SKColorType.Rgba8888);
        using SKSurface surface = SKSurface.Create(form);
        surface.Canvas.Clear(new SKColor(74, 88, 84));
        if (scene is not null)
        {
            (painter.Canvas, painter.Alpha) = (surface.Canvas, 1);
            painter.Cover(scene, new Rect(0, 0, width, height), 0, Look.White);
        }
        Paint(surface.Canvas, width, height);
        using SKPixmap pixels = surface.PeekPixels();
        byte[] copy = pixels.GetPixelSpan().ToArray();
        ImageTexture.Save(file, width, height, copy, SKAlphaType.Premul);
    }

    /// <summary>
    /// Paints a canvas that isn't on the screen into an image, for an object in the scene to show. The image has the canvas's
    /// reference size.
    /// </summary>
    public static void Paint(Canvas canvas, ImageTexture picture)
    {
        SKImageInfo form = new(picture.Width, picture.Height, SKColorType.Rgba8888);
        using SKSurface surface = SKSurface.Create(form);
        surface.Canvas.Clear(SKColors.Transparent);
        canvas.Arrange(picture.Width, picture.Height);
        (SKCanvas before, GRContext? context) = (painter.Canvas, painter.Context);
        (painter.Canvas, painter.Context) = (surface.Canvas, null);
        Paint(canvas.Area, 1, true, canvas.Area.Rect);
        (painter.Canvas, painter.Context) = (before, context);
        using SKImage painted = surface.Snapshot();
        unsafe
        {
            fixed (byte* pixels = picture.Pixels)
                painted.ReadPixels(
                    form.WithAlphaType(SKAlphaType.Unpremul),
                    (nint)pixels,
                    form.RowBytes,
                    0,
                    0
                );
        }
        picture.Changed();
    }
}
