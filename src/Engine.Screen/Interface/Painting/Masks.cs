using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>Icons as opacity masks, which the graphics card draws quickly. They are painted once for each size.</summary>
static class Masks
{
    const int Most = 600;

    static readonly Dictionary<(Sprite, int), SKImage?> known = [];

    /// <summary>Returns an icon's mask for a size in pixels; null for an icon with colours of its own.</summary>
    public static SKImage? Of(Sprite sprite, int pixels)
    {
        if (known.TryGetValue((sprite, pixels), out SKImage? mask))
            return mask;
        if (known.Count >= Most)
            known.Clear();
        return known[(sprite, pixels)] = Make(sprite, pixels);
    }

    static SKImage? Make(Sprite sprite, int pixels)
    {
        if (Array.Exists(Icons.Of(sprite), static part => part.Colour is not null))
            return null;
        using SKSurface surface = SKSurface.Create(
            new SKImageInfo(pixels, pixels, SKColorType.Alpha8, SKAlphaType.Premul)
        );
        Painter painter = new() { Canvas = surface.Canvas };
        painter.Icon(sprite, new Rect(0, 0, pixels, pixels), SKColors.White);
        return surface.Snapshot();
    }
}
