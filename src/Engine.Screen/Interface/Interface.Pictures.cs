using SkiaSharp;

namespace Vostrane.Engine;

public static partial class Interface
{
    /// <summary>Everything is at its place at once, as pictures and checks want it.</summary>
    public static bool IsStill { get; set; }

    /// <summary>Paints the interface without window or scene, as PNG.</summary>
    public static void SavePicture(string file, int width, int height)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(width, height));
        surface.Canvas.Clear(new SKColor(74, 88, 84));
        Paint(surface.Canvas, width, height);
        using SKImage image = surface.Snapshot();
        using SKData data = image.Encode(SKEncodedImageFormat.Png, 90);
        using FileStream stream = File.Create(file);
        data.SaveTo(stream);
    }
}
