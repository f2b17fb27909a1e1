using SkiaSharp;

namespace Vostrane.Engine;

public static partial class Interface
{
    /// <summary>Everything is at its place at once, as pictures and checks want it.</summary>
    public static bool IsStill { get; set; }

    /// <summary>Paints the interface without window or scene, as PNG; a picture can stand for the scene.</summary>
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
}
