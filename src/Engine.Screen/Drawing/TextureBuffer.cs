using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>An image's texture on the graphics card.</summary>
sealed unsafe class TextureBuffer
{
    readonly int life = Gpu.Life;
    readonly uint name;
    int version;
    float bias;

    static ImageTexture? white;

    /// <summary>
    /// A software renderer's frames usually have too few pixels to show large textures. Those whose shorter edge has at least
    /// this many pixels are therefore halved. Images laid onto paint (<see cref="LargeForOthers"/>) and leaves (<see
    /// cref="LargeForLeaves"/>) have higher limits, as they are seen in finer detail.
    /// </summary>
    const int LargeForSurface = 500;
    const int LargeForOthers = 1024;
    const int LargeForLeaves = 1536;

    /// <summary>OpenGL name of any texture on the graphics card; for null, that of a white texture.</summary>
    public static uint Of(Texture? texture)
    {
        switch (texture)
        {
            case RenderTexture target:
                return target.GlTexture;
            case CubeTexture cube:
                return cube.GlTexture;
            case null:
                return Of(white ??= ImageTexture.OfColour(Color.White));
            case ImageTexture image:
                if (image.DrawingCopy is not TextureBuffer buffer || buffer.life != Gpu.Life)
                    image.DrawingCopy = buffer = new TextureBuffer(image);
                if (buffer.version != image.Version)
                    buffer.Send(image);
                else if (buffer.bias != FullPicture.TextureBias)
                    buffer.Sharpen(image);
                return buffer.name;
            default:
                throw new NotSupportedException(texture.GetType().Name);
        }
    }

    /// <summary>
    /// Sends textures that haven't been drawn yet to the graphics card, so that their decoded images can be freed. With a
    /// software renderer such an image takes up to three times as much memory as its texture.
    /// </summary>
    public static void SendWaiting()
    {
        if (!Gpu.IsReady)
            return;
        IEnumerable<Material?> worn =
        [
            .. MeshRenderer.All.SelectMany(static renderer => renderer.Materials),
            .. Scatter.All.SelectMany(static scatter => scatter.Materials),
        ];
        foreach (Material? material in worn.Distinct())
            // Textures of plants are left out: the flat meshes that show them are trimmed to the texture's outline when they
            // are first seen, which needs the pixels.
            if (
                material?.GetTexture("_MainTex") is ImageTexture { IsUnpacked: true }
                && SurfaceLook.Of(material) is { When: not SurfaceLook.Pass.CutOut } look
            )
                _ = Of(look.Picture);
    }

    TextureBuffer(ImageTexture image)
    {
        name = Gpu.Gl.GenTexture();
        Send(image);
    }

    ~TextureBuffer() => Gpu.Free(Gpu.Kind.Texture, name, life);

    /// <summary>
    /// Sets how sharply the texture is sampled: frames may be drawn smaller than the window, but their textures must be as
    /// sharp as at full size.
    /// </summary>
    void Sharpen(ImageTexture image)
    {
        bias = FullPicture.TextureBias;
        Gpu.Bind(0, name);
        // Leaves lie at all angles, for which the driver mostly chooses too small a mipmap. A lower bias makes it choose a
        // larger one.
        Gpu.Gl.TexParameter(
            TextureTarget.Texture2D,
            TextureParameterName.TextureLodBias,
            bias - (image.CutOut ? 0.7f : 0)
        );
    }

    void Send(ImageTexture image)
    {
        Gpu.Bind(0, name);
        Gpu.Filter(TextureTarget.Texture2D, image.Smooth, image.Repeat, image.Mipmaps);
        Sharpen(image);
        (int width, int height) = (image.Width, image.Height);
        fixed (byte* pixels = image.Contents)
        {
            byte* p = pixels;
            int large =
                image.CutOut ? LargeForLeaves
                : image.IsWorn ? LargeForSurface
                : LargeForOthers;
            bool isLarge = Math.Min(width, height) >= large;
            // For a software renderer, textures are enlarged to powers of two. Those with holes, such as leaves, are not,
            // because their edges would fray.
            if (Gpu.IsSoftware && image.Mipmaps && !image.CutOut)
                p = Mipmaps.Even(p, ref width, ref height);
            if (Gpu.IsSoftware && image.Mipmaps && isLarge)
                p = Mipmaps.Halve(p, ref width, ref height);
            Gpu.Gl.TexImage2D(
                TextureTarget.Texture2D,
                0,
                InternalFormat.Rgba8,
                (uint)width,
                (uint)height,
                0,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                p
            );
            if (image.Mipmaps)
                Mipmaps.Send(TextureTarget.Texture2D, p, width, height, cutOut: image.CutOut);
        }
        version = image.Version;
        image.Sent();
    }
}
