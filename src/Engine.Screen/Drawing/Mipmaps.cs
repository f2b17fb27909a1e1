using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Creates mipmaps: smaller copies of a texture, each half as wide as the one before. The game calculates them itself,
/// because software renderers take fifty times as long.
/// </summary>
static unsafe class Mipmaps
{
    const uint TwoParts = 0x00FF00FF;
    const uint Half = 0x00020002;

    /// <summary>
    /// Working memory for calculating mipmaps. "Copies" holds the smaller images. "Decided" holds cut-out textures, in which
    /// every pixel was made either opaque or transparent, and enlarged images.
    /// </summary>
    /// <param name="isOwn">Whether the memory belongs to a background thread.</param>
    sealed class Room(bool isOwn)
    {
        public readonly WorkRoom<byte> Copies = new(isOwn);
        public readonly WorkRoom<byte> Decided = new(isOwn);
    }

    static readonly Room shared = new(false);

    [ThreadStatic]
    static Room? own;

    static Room Here => own ?? shared;

    /// <summary>Gives this thread its own working memory, because it runs at the same time as the game's main thread.</summary>
    public static void TakeOwnRoom() => own = new Room(true);

    public static void LeaveOwnRoom()
    {
        own?.Copies.Release();
        own?.Decided.Release();
        own = null;
    }

    /// <summary>
    /// Calculates an image's mipmaps and sends them to the bound texture (or one of its layers), which already holds the
    /// image itself. With "cutOut" each mipmap keeps as much opaque area as the image; otherwise thin leaves would disappear
    /// with distance. With "hasRoom" the texture already has memory for its mipmaps.
    /// </summary>
    public static void Send(
        TextureTarget target,
        byte* picture,
        int width,
        int height,
        int layer = 0,
        bool cutOut = false,
        bool hasRoom = false
    )
    {
        int room = Math.Max(width / 2, 1) * Math.Max(height / 2, 1) * 4;
        Span<byte> copy = Here.Copies.For(room);
        Span<byte> kept = cutOut ? Here.Decided.For(room) : copy;
        fixed (byte* means = copy)
        fixed (byte* made = kept)
        {
            byte* from = picture;
            for (int level = 1; width > 1 || height > 1; level++)
            {
                Shrink((uint*)from, (uint*)means, ref width, ref height);
                from = means;
                if (cutOut)
                    Decide(means, made, width, height);
                if (target == TextureTarget.Texture2D && hasRoom)
                    Gpu.Gl.TexSubImage2D(
                        target,
                        level,
                        0,
                        0,
                        (uint)width,
                        (uint)height,
                        PixelFormat.Rgba,
                        PixelType.UnsignedByte,
                        made
                    );
                else if (target == TextureTarget.Texture2D)
                    Gpu.Gl.TexImage2D(
                        target,
                        level,
                        InternalFormat.Rgba8,
                        (uint)width,
                        (uint)height,
                        0,
                        PixelFormat.Rgba,
                        PixelType.UnsignedByte,
                        made
                    );
                else
                    Gpu.Gl.TexSubImage3D(
                        target,
                        level,
                        0,
                        0,
                        layer,
                        (uint)width,
                        (uint)height,
                        1,
                        PixelFormat.Rgba,
                        PixelType.UnsignedByte,
                        made
                    );
            }
        }
    }

    /// <summary>
    /// Shrinks an image to half its width and height, for textures that are sent to the graphics card at half size. The
    /// result lies in memory that is soon used again, so pass it to <see cref="Send"/> at once.
    /// </summary>
    public static byte* Halve(byte* picture, ref int width, ref int height)
    {
        fixed (byte* made = Here.Copies.For(width / 2 * (height / 2) * 4))
        {
            Shrink((uint*)picture, (uint*)made, ref width, ref height);
            return made;
        }
    }

    /// <summary>How many times more pixels an image may get when it is enlarged to powers of two.</summary>
    const float MostLarger = 1.4f;

    /// <summary>
    /// Enlarges an image to the next powers of two, to be sent instead of it. <see cref="Send"/> must be called next. For
    /// other sizes a software renderer would compile its shaders once more, often while driving.
    /// </summary>
    public static byte* Even(byte* picture, ref int width, ref int height)
    {
        int wide = (int)BitOperations.RoundUpToPowerOf2((uint)width);
        int high = (int)BitOperations.RoundUpToPowerOf2((uint)height);
        if ((wide, high) == (width, height) || wide * high > width * height * MostLarger)
            return picture;
        fixed (byte* made = Here.Decided.For(wide * high * 4))
        {
            Stretch((uint*)picture, width, height, (uint*)made, wide, high);
            (width, height) = (wide, high);
            return made;
        }
    }

    /// <summary>
    /// Enlarges an image by blending the four nearest pixels. At the edges it continues on the opposite side, because most
    /// textures repeat.
    /// </summary>
    static void Stretch(uint* from, int width, int height, uint* into, int wide, int high)
    {
        for (int y = 0; y < high; y++)
        {
            (int low, int top, uint up) = Between(y, high, height);
            for (int x = 0; x < wide; x++)
            {
                (int left, int right, uint across) = Between(x, wide, width);
                *into++ = Blend(
                    Blend(from[low * width + left], from[low * width + right], across),
                    Blend(from[top * width + left], from[top * width + right], across),
                    up
                );
            }
        }

        // For a pixel of the enlarged image, returns the indices of the two original pixels to blend, and the second one's
        // weight from 0 to 255. "now" and "before" are the new and the old width.
        static (int, int, uint) Between(int at, int now, int before)
        {
            int place = (int)(
                ((2L * at + 1) * before * 128 / now - 128 + before * 256L) % (before * 256L)
            );
            int first = place >> 8;
            return (first, first + 1 == before ? 0 : first + 1, (uint)place & 255);
        }

        static uint Blend(uint a, uint b, uint part)
        {
            uint even = (a & TwoParts) * (256 - part) + (b & TwoParts) * part;
            uint odd = (a >> 8 & TwoParts) * (256 - part) + (b >> 8 & TwoParts) * part;
            return even >> 8 & TwoParts | odd & ~TwoParts;
        }
    }

    /// <summary>
    /// Makes every pixel either opaque or transparent, and passes the difference on to its neighbours (dithering). This is
    /// only done with half-transparent pixels, so that no specks appear in the empty space around leaves.
    /// </summary>
    static void Decide(byte* from, byte* into, int width, int height)
    {
        new ReadOnlySpan<byte>(from, width * height * 4).CopyTo(
            new Span<byte>(into, width * height * 4)
        );
        int[] below = new int[width + 2];
        for (int y = 0; y < height; y++)
        {
            (int right, int corner) = (0, 0);
            for (int x = 0; x < width; x++)
            {
                byte* opacity = into + (y * width + x) * 4 + 3;
                bool mixed = *opacity is > 40 and < 215;
                int wanted = *opacity * 16 + (mixed ? right + below[x + 1] : 0);
                *opacity = (byte)(wanted >= 128 * 16 ? 255 : 0);
                int rest = mixed ? (wanted - *opacity * 16) / 16 : 0;
                right = rest * 7;
                below[x] += rest * 3;
                below[x + 1] = corner + rest * 5;
                corner = rest;
            }
        }
    }

    /// <summary>Makes an image's first mipmap, which may be written over the image itself.</summary>
    public static void Halve(ReadOnlySpan<byte> picture, int width, int height, Span<byte> into)
    {
        fixed (byte* from = picture)
        fixed (byte* made = into)
            Shrink((uint*)from, (uint*)made, ref width, ref height);
    }

    /// <summary>
    /// Shrinks an image to half its width and height, by averaging each 2 x 2 pixels. The result may be written over the
    /// original, because each pixel is only overwritten after it was read.
    /// </summary>
    static void Shrink(uint* from, uint* into, ref int width, ref int height)
    {
        (int wide, int high) = (width, height);
        (width, height) = (Math.Max(wide / 2, 1), Math.Max(high / 2, 1));
        int next = wide > 1 ? 1 : 0;
        for (int y = 0; y < height; y++)
        {
            uint* low = from + 2 * y * wide;
            uint* top = high > 1 ? low + wide : low;
            for (int x = 0; x < width; x++, low += 2, top += 2)
                *into++ = Mean(low[0], low[next], top[0], top[next]);
        }
    }

    /// <summary>Averages four colours. Two of their four channels are calculated at once.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static uint Mean(uint a, uint b, uint c, uint d)
    {
        uint even = (a & TwoParts) + (b & TwoParts) + (c & TwoParts) + (d & TwoParts) + Half;
        uint odd =
            (a >> 8 & TwoParts)
            + (b >> 8 & TwoParts)
            + (c >> 8 & TwoParts)
            + (d >> 8 & TwoParts)
            + Half;
        return even >> 2 & TwoParts | (odd >> 2 & TwoParts) << 8;
    }
}
