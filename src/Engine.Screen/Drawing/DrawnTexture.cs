using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// A texture that the game draws into and that shaders read. Some drivers wait for all drawing to end before they read a
/// texture. There a second OpenGL name for the same memory is used for reading, which avoids the wait.
/// </summary>
sealed unsafe class DrawnTexture : IDisposable
{
    readonly int life = Gpu.Life;
    readonly uint memory;
    readonly PixelFormat layout;
    readonly PixelType type;
    readonly bool mipmaps;

    /// <summary>Number of bytes per pixel.</summary>
    readonly int size;
    readonly TextureTarget target;
    readonly byte* contents;
    bool isGone;

    public int Width { get; }
    public int Height { get; }

    /// <summary>Bytes from one row of <see cref="Pixels"/> to the next.</summary>
    public int Stride => (((Width + 3) & ~3) * size + 63) & ~63;

    /// <summary>The texture's OpenGL name for drawing. Vertex shaders and the game also read the texture under this name.</summary>
    public uint Drawn { get; }

    /// <summary>The texture's OpenGL name for reading. The same as <see cref="Drawn"/> if no second name is needed.</summary>
    public uint Read { get; }

    /// <summary>Whether shaders may read the texture while more is drawn into it. This takes a second name for reading.</summary>
    public bool CanBeReadMeanwhile => Read != Drawn;

    /// <summary>
    /// The texture's pixels in memory, row by row, or null if the game can't read them. Reading them doesn't wait for
    /// unfinished draw calls.
    /// </summary>
    public byte* Pixels => contents;

    /// <summary>The first pixel of a row, counted from the bottom. Only for textures with four bytes per pixel.</summary>
    public uint* Row(int y) => (uint*)(contents + (long)y * Stride);

    /// <summary>
    /// Creates a texture to draw into. With layers it is an array of images; for a cube map the size is that of each side.
    /// </summary>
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
        (this.target, this.mipmaps) = (target, mipmaps);
        size = BytesOf(format);
        (layout, type) = format switch
        {
            SizedInternalFormat.DepthComponent16 or SizedInternalFormat.DepthComponent24 => (
                PixelFormat.DepthComponent,
                PixelType.UnsignedInt
            ),
            SizedInternalFormat.Depth24Stencil8 => (
                PixelFormat.DepthStencil,
                PixelType.UnsignedInt248
            ),
            SizedInternalFormat.R16 => (PixelFormat.Red, PixelType.UnsignedShort),
            SizedInternalFormat.Rgba32ui => (PixelFormat.RgbaInteger, PixelType.UnsignedInt),
            _ => (PixelFormat.Rgba, PixelType.UnsignedByte),
        };
        Drawn = Read = Name();
        int levels = mipmaps ? 1 + (int)Math.Log2(Math.Max(width, height)) : 1;
        if (SharedMemory.IsOffered)
        {
            // Calculate the memory with rounded-up widths and heights, because the driver stores them so.
            long room = 0;
            for (int level = 0; level < levels; level++)
                room += ((width >> level) + 64L) * ((height >> level) + 8) * size;
            room *= target == TextureTarget.TextureCubeMap ? 6 : Math.Max(layers, 1);
            SharedMemory.ForgetErrors();
            memory = SharedMemory.Take(room, out contents);
        }
        if (memory != 0)
        {
            SharedMemory.Give(memory, target, levels, format, width, height, layers);
            Read = Name();
            SharedMemory.Give(memory, target, levels, format, width, height, layers);
            if (SharedMemory.IsTaken())
                return;
            LetGo();
            memory = 0;
            contents = null;
            Drawn = Read = Name();
        }
        for (int level = 0; level < levels && layers > 0; level++)
            Gpu.Gl.TexImage3D(
                target,
                level,
                (InternalFormat)format,
                (uint)Math.Max(width >> level, 1),
                (uint)Math.Max(height >> level, 1),
                (uint)layers,
                0,
                layout,
                type,
                null
            );
        if (layers == 0)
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

    /// <summary>Replaces all pixels, and the smaller mipmap levels if the texture has any.</summary>
    public void Fill(void* pixels, int layer = 0)
    {
        Change(0, 0, Width, Height, pixels, Width, layer);
        if (!mipmaps)
            return;
        Gpu.Bind(0, Drawn, target);
        Mipmaps.Send(target, (byte*)pixels, Width, Height, layer, hasRoom: memory != 0);
    }

    /// <summary>
    /// Replaces some pixels, but not those of the mipmap levels. "apart" is the number of pixels from one source row to the
    /// next. If possible the game writes the pixels directly into memory. This doesn't wait for unfinished draw calls, which
    /// may therefore already show the new pixels.
    /// </summary>
    public void Change(int x, int y, int width, int height, void* pixels, int apart, int layer = 0)
    {
        if (contents != null)
        {
            // Test runs with fixed time steps must always give the same images, so they wait for unfinished draw calls.
            if (Clock.IsStepped)
                Gpu.Gl.Finish();
            // Each layer's number of rows is rounded up to a multiple of four.
            long first = (long)layer * ((Height + 3) & ~3) + y;
            for (int row = 0; row < height; row++)
                new ReadOnlySpan<byte>(
                    (byte*)pixels + (long)row * apart * size,
                    width * size
                ).CopyTo(
                    new Span<byte>(contents + (first + row) * Stride + x * size, width * size)
                );
            if (height == Height)
                SharedMemory.LookAway(contents);
            return;
        }
        Gpu.Bind(0, Drawn, target);
        Gpu.Gl.PixelStore(PixelStoreParameter.UnpackAlignment, Math.Min(size, 4));
        Gpu.Gl.PixelStore(PixelStoreParameter.UnpackRowLength, apart);
        if (target == TextureTarget.Texture2DArray)
            Gpu.Gl.TexSubImage3D(
                target,
                0,
                x,
                y,
                layer,
                (uint)width,
                (uint)height,
                1,
                layout,
                type,
                pixels
            );
        else
            Gpu.Gl.TexSubImage2D(target, 0, x, y, (uint)width, (uint)height, layout, type, pixels);
        Gpu.Gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        Gpu.Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
    }

    static int BytesOf(SizedInternalFormat format) =>
        format switch
        {
            SizedInternalFormat.Rgba32ui => 16,
            SizedInternalFormat.Rgba16f => 8,
            SizedInternalFormat.DepthComponent16 or SizedInternalFormat.R16 => 2,
            _ => 4,
        };

    ~DrawnTexture() => Dispose();

    /// <summary>
    /// Frees the memory at once instead of waiting for the garbage collector, because textures for paint are large.
    /// </summary>
    public void Dispose()
    {
        if (isGone)
            return;
        isGone = true;
        GC.SuppressFinalize(this);
        LetGo();
    }

    void LetGo()
    {
        Gpu.Free(Gpu.Kind.Texture, Drawn, life);
        if (memory == 0)
            return;
        Gpu.Free(Gpu.Kind.Texture, Read, life);
        Gpu.Free(Gpu.Kind.Memory, memory, life);
        SharedMemory.Leave(contents);
    }
}
