using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// Converts the game's textures to images that the interface can paint. The images are kept, and converted again when a
/// texture changes.
/// </summary>
static class Pictures
{
    sealed class Made(SKImage image, int version)
    {
        public readonly SKImage Image = image;
        public readonly int Version = version;

        /// <summary>The frame in which the image was last painted.</summary>
        public int Used;
    }

    static readonly ConditionalWeakTable<Texture, Made> known = [];

    static Pictures() => Memory.Returning += Release;

    /// <summary>Frees the images of closed menus. If needed again, they are read from their files.</summary>
    static void Release()
    {
        foreach ((Texture texture, Made made) in known.ToArray())
            if (Clock.Frame - made.Used > 1)
            {
                known.Remove(texture);
                made.Image.Dispose();
            }
    }

    public static SKImage? Of(Texture texture)
    {
        if (texture is not ImageTexture picture)
            return null;
        if (known.TryGetValue(texture, out Made? made) && made.Version == picture.Version)
        {
            made.Used = Clock.Frame;
            return made.Image;
        }
        SKImageInfo info = new(
            picture.Width,
            picture.Height,
            SKColorType.Rgba8888,
            SKAlphaType.Unpremul
        );
        SKImage image = picture.OwnPixels is { } shared
            ? Share(shared, info)
            : SKImage.FromPixelCopy(info, picture.Contents, info.RowBytes);
        // Tell the texture that its pixels aren't needed any more. If they came from a file, they are dropped from memory.
        picture.Sent();
        known.AddOrUpdate(texture, new Made(image, picture.Version) { Used = Clock.Frame });
        return image;
    }

    /// <summary>
    /// Makes an image that uses these pixels directly, because a copy would take more memory: 2 MB for a level's map.
    /// </summary>
    static SKImage Share(byte[] pixels, SKImageInfo info)
    {
        GCHandle held = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        using SKPixmap map = new(info, held.AddrOfPinnedObject(), info.RowBytes);
        return SKImage.FromPixels(map, (_, _) => held.Free());
    }
}
