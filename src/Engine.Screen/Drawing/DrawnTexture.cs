using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// A texture that pictures are drawn into and others show. Mesa has the processor finish all drawing before it reads a texture
/// by the name by which it was drawn, and nothing is put together meanwhile: there it has a second name for reading. What is
/// drawn later sees it complete even so, except for vertex shaders.
/// </summary>
sealed unsafe class DrawnTexture : IDisposable
{
    readonly int life = Gpu.Life;
    readonly uint memory;
    readonly byte* contents;
    bool isGone;

    public int Width { get; }
    public int Height { get; }

    /// <summary>Bytes from one row of <see cref="Pixels"/> to the next.</summary>
    public int Stride => (Width + 15) / 16 * 64;

    /// <summary>The name to draw by, and to read by for vertex shaders and the game.</summary>
    public uint Drawn { get; }

    /// <summary>The name to read by.</summary>
    public uint Read { get; }

    /// <summary>The first byte of its pixels, row by row, or null where the game can't see them. It doesn't wait for the drawing.</summary>
    public byte* Pixels => contents;

    /// <summary>With layers it's an array of pictures. Of a cube's sides each has the given size.</summary>
    public DrawnTexture(
        int width,
        int height,
        SizedInternalFormat format = SizedInternalFormat.Rgba8,
        TextureTarget target = TextureTarget.Texture2D,
        int layers = 0,
        bool smooth = true,
        bool repeat = false,
        bool mipmaps = false
    )
    {
        (Width, Height) = (width, height);
        Drawn = Read = Name();
        int levels = mipmaps ? 1 + (int)Math.Log2(Math.Max(width, height)) : 1;
        if (SharedMemory.IsOffered)
        {
            // The driver rounds rows and columns up.
            long size = 0;
            for (int level = 0; level < levels; level++)
                size += ((width >> level) + 64L) * ((height >> level) + 8) * BytesOf(format);
            size *= target == TextureTarget.TextureCubeMap ? 6 : Math.Max(layers, 1);
            memory = SharedMemory.Take(size, out contents);
        }
        if (memory != 0)
        {
            SharedMemory.Give(memory, target, levels, format, width, height, layers);
            Read = Name();
            SharedMemory.Give(memory, target, levels, format, width, height, layers);
            return;
        }
        (PixelFormat layout, PixelType type) = format switch
        {
            SizedInternalFormat.DepthComponent16 or SizedInternalFormat.DepthComponent24 => (
                PixelFormat.DepthComponent,
                PixelType.UnsignedInt
            ),
            SizedInternalFormat.Rgba32ui => (PixelFormat.RgbaInteger, PixelType.UnsignedInt),
            _ => (PixelFormat.Rgba, PixelType.UnsignedByte),
        };
        if (layers > 0)
            Gpu.Gl.TexImage3D(
                target,
                0,
                (InternalFormat)format,
                (uint)width,
                (uint)height,
                (uint)layers,
                0,
                layout,
                type,
                null
            );
        else
            for (int side = 0; side < (target == TextureTarget.TextureCubeMap ? 6 : 1); side++)
                Gpu.Gl.TexImage2D(
                    target == TextureTarget.TextureCubeMap
                        ? TextureTarget.TextureCubeMapPositiveX + side
                        : target,
                    0,
                    (InternalFormat)format,
                    (uint)width,
                    (uint)height,
                    0,
                    layout,
                    type,
                    null
                );

        uint Name()
        {
            uint name = Gpu.Gl.GenTexture();
            Gpu.Bind(0, name, target);
            Gpu.Filter(target, smooth, repeat, mipmaps);
            return name;
        }
    }

    static int BytesOf(SizedInternalFormat format) =>
        format switch
        {
            SizedInternalFormat.Rgba32ui => 16,
            SizedInternalFormat.Rgba16f => 8,
            SizedInternalFormat.DepthComponent16 => 2,
            _ => 4,
        };

    ~DrawnTexture() => Dispose();

    /// <summary>Gives it back at once: textures for paint are large.</summary>
    public void Dispose()
    {
        if (isGone)
            return;
        isGone = true;
        GC.SuppressFinalize(this);
        Gpu.Free(Gpu.Kind.Texture, Drawn, life);
        if (memory == 0)
            return;
        Gpu.Free(Gpu.Kind.Texture, Read, life);
        Gpu.Free(Gpu.Kind.Memory, memory, life);
        SharedMemory.Leave(contents);
    }
}
