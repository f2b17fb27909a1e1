using System.Runtime.InteropServices;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>An image in memory, four bytes a pixel from the top row down; it is sent to the graphics card when first drawn.</summary>
public sealed class ImageTexture : Texture
{
    readonly string? file;

    /// <summary>
    /// Pixels that were created by code, not read from a file. They are compressed to save memory, because they are seldom
    /// read.
    /// </summary>
    Task<SKData>? packed;

    /// <summary>
    /// Decoding of the image file on another thread, started early because a texture is usually loaded some frames before it
    /// is drawn. Code that needs the pixels sooner decodes them itself.
    /// </summary>
    Lazy<Unpacked>? unpacking;
    byte[]? pixels;

    /// <summary>The pixels as bytes in the order red, green, blue, opacity. Call <see cref="Changed"/> after writing.</summary>
    public byte[] Pixels
    {
        get
        {
            if (pixels is null)
            {
                pixels = Contents.ToArray();
                unpacking = null;
            }
            return pixels;
        }
    }

    /// <summary>
    /// The pixels for reading only. Use them before the texture is sent to the graphics card, which may free their memory.
    /// </summary>
    internal ReadOnlySpan<byte> Contents =>
        pixels is not null ? pixels : (unpacking ??= new Lazy<Unpacked>(Decode)).Value.Bytes;

    /// <summary>Pixels that were created by the game and must stay in memory; null for a texture loaded from a file.</summary>
    internal byte[]? OwnPixels => file is null ? pixels : null;

    /// <summary>Whether <see cref="Contents"/> can be read without decoding the file.</summary>
    internal bool IsAtHand => pixels is not null || unpacking is not null;

    /// <summary>Whether the pixels of an image file are being decoded or already decoded for the graphics card.</summary>
    internal bool IsUnpacked => unpacking is not null;

    /// <summary>
    /// Decoded pixels of a file, stored outside the garbage collector's memory. Most are sent to the graphics card once and
    /// would then remain as garbage.
    /// </summary>
    sealed unsafe class Unpacked(int size)
    {
        readonly void* bytes = NativeMemory.AllocZeroed((nuint)size);

        public Span<byte> Bytes => new(bytes, size);

        ~Unpacked() => Free();

        public void Free()
        {
            NativeMemory.Free(bytes);
            GC.SuppressFinalize(this);
        }
    }

    /// <summary>
    /// Returns the pixels, which must not be changed. Pixels that were already dropped from memory are decoded for this call
    /// only.
    /// </summary>
    public byte[] Look()
    {
        if (pixels is not null)
            return pixels;
        Unpacked seen = unpacking?.Value ?? Decode();
        byte[] copy = seen.Bytes.ToArray();
        GC.KeepAlive(seen);
        return copy;
    }

    /// <summary>Whether the texture repeats beyond its edges.</summary>
    public bool Repeat { get; set; } = true;

    /// <summary>Whether colours are blended between pixels when the texture is enlarged.</summary>
    public bool Smooth { get; set; } = true;

    /// <summary>Whether the texture has mipmaps, for distant surfaces.</summary>
    public bool Mipmaps { get; set; } = true;

    /// <summary>Whether pixels that are more than half transparent are not drawn at all (alpha test).</summary>
    internal bool CutOut { get; set; }

    /// <summary>
    /// Whether a material uses the texture for the surface of a model, and not the interface for an icon or the like. A
    /// software renderer halves such a texture if it is large.
    /// </summary>
    internal bool IsWorn { get; set; }

    /// <summary>Rises with each change of the pixels, so that the copy on the graphics card can be updated.</summary>
    public int Version { get; private set; }

    public ImageTexture(int width, int height, byte[]? pixels = null)
    {
        (Width, Height) = (width, height);
        this.pixels = pixels ?? new byte[width * height * 4];
    }

    ImageTexture(string file)
    {
        this.file = file;
        using SKCodec codec = Open(file);
        (Width, Height) = (codec.Info.Width, codec.Info.Height);
        Lazy<Unpacked> begun = unpacking = new(Decode);
        Task.Run(() => begun.Value);
    }

    public static ImageTexture OfColour(Color colour, int width = 1, int height = 1)
    {
        ImageTexture made = new(width, height);
        byte[] data = made.Pixels;
        for (int i = 0; i < data.Length; i += 4)
        {
            data[i] = Byte(colour.R);
            data[i + 1] = Byte(colour.G);
            data[i + 2] = Byte(colour.B);
            data[i + 3] = Byte(colour.A);
        }
        return made;

        static byte Byte(float v) => (byte)MathF.Round(Maths.Clamp01(v) * 255);
    }

    public void Changed()
    {
        Version++;
        packed = null;
    }

    /// <summary>
    /// Compresses the pixels, so that the uncompressed ones can be dropped from memory between levels. They are decompressed
    /// when they are next read.
    /// </summary>
    public void Pack()
    {
        byte[] whole = Pixels;
        packed = Task.Run(() => Encode(Width, Height, whole, SKAlphaType.Unpremul));
        beingPacked.Add(this);
    }

    /// <summary>Registers the loader for <c>Resources.Load&lt;ImageTexture&gt;</c>.</summary>
    public static void Install() =>
        Resources.Register(static path =>
            Resources.FileOf(path, ".webp", ".png", ".jpg") is { } file ? Read(file) : null
        );

    /// <summary>Reads a WebP, PNG or JPEG file.</summary>
    public static ImageTexture Read(string file) => new(file);

    static SKCodec Open(string file) =>
        SKCodec.Create(file)
        ?? throw new InvalidDataException($"{file} is missing or holds no picture");

    /// <summary>
    /// Decodes the image file, or the pixels compressed by Pack. Pixels missing from a damaged file stay transparent.
    /// </summary>
    Unpacked Decode()
    {
        using SKCodec codec = packed is null ? Open(file!) : SKCodec.Create(packed.Result);
        SKImageInfo form = new(
            Width,
            Height,
            SKColorType.Rgba8888,
            codec.Info.AlphaType == SKAlphaType.Opaque ? SKAlphaType.Opaque : SKAlphaType.Unpremul
        );
        Unpacked data = new(form.BytesSize);
        SKCodecResult result;
        unsafe
        {
            fixed (byte* p = data.Bytes)
                result = codec.GetPixels(form, (nint)p);
        }
        if (result is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
            Log.Error($"{file} is damaged: {result}");
        return data;
    }

    /// <summary>Reads an image from an untrusted file. Null if the file holds none, or one larger than allowed.</summary>
    public static ImageTexture? ReadStrange(string file, int widest)
    {
        using SKCodec? codec = SKCodec.Create(file);
        return codec is { Info: var info } && info.Width <= widest && info.Height <= widest
            ? new ImageTexture(file)
            : null;
    }

    /// <summary>Writes a PNG file, or a JPEG file if the name ends so.</summary>
    public void Save(string path) => Save(path, Width, Height, Pixels, SKAlphaType.Unpremul);

    internal static void Save(string path, int width, int height, byte[] pixels, SKAlphaType alpha)
    {
        using SKData data = path.EndsWith(".jpg", StringComparison.Ordinal)
            ? EncodeJpeg(width, height, pixels)
            : Encode(width, height, pixels, alpha);
        if (System.IO.Path.GetDirectoryName(path) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
        using FileStream stream = File.Create(path);
        data.SaveTo(stream);
    }

    static unsafe SKData EncodeJpeg(int width, int height, byte[] pixels)
    {
        const int quality = 88;
        fixed (byte* p = pixels)
        {
            SKImageInfo form = new(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque);
            using SKPixmap map = new(form, (nint)p);
            return map.Encode(SKEncodedImageFormat.Jpeg, quality)
                ?? throw new InvalidOperationException(
                    $"A picture of {width} x {height} can't be encoded"
                );
        }
    }

    static unsafe SKData Encode(int width, int height, byte[] pixels, SKAlphaType alpha)
    {
        fixed (byte* p = pixels)
        {
            using SKPixmap map = new(new(width, height, SKColorType.Rgba8888, alpha), (nint)p);
            // Compress only weakly, at level 3: stronger compression would take twice as long and save just a tenth of the
            // bytes.
            return map.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 3))
                ?? throw new InvalidOperationException(
                    $"A picture of {width} x {height} can't be encoded"
                );
        }
    }

    /// <summary>Called when the graphics card has the texture. Pixels that can be decoded again are dropped from memory.</summary>
    internal void Sent()
    {
        if (file is null && packed is null || Version != 0)
            return;
        // Keep these pixels a little longer. In the same frame, the flat images of distant plants are trimmed to their
        // outline, and decoding them again takes long.
        if (CutOut && !Renderer.NewThingsCanWait)
            justSent.Add(this);
        else
            Release();
    }

    static readonly List<ImageTexture> justSent = [];
    static readonly List<ImageTexture> beingPacked = [];

    static ImageTexture() =>
        Memory.Freeing += static () =>
        {
            TextureBuffer.SendWaiting();
            foreach (ImageTexture image in justSent)
                if (image.Version == 0)
                    image.Release();
            justSent.Clear();
            foreach (ImageTexture image in beingPacked)
                if (image.packed is not null)
                    image.Release();
            beingPacked.Clear();
        };

    void Release()
    {
        if (unpacking is { IsValueCreated: true } done)
            done.Value.Free();
        (pixels, unpacking) = (null, null);
    }
}
