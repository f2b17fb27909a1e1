using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>A picture with depth that a scene is drawn into before it reaches the window.</summary>
sealed unsafe class SceneTarget
{
    readonly int life = Gpu.Life;
    readonly uint bare;

    public uint Picture { get; }
    public uint Depth { get; }
    public uint Frame { get; }

    public int Width { get; }
    public int Height { get; }

    public bool Fits(int width, int height) =>
        Width == width && Height == height && life == Gpu.Life;

    /// <summary>One for four whole numbers in each pixel instead of a colour.</summary>
    public static SceneTarget OfNumbers(int width, int height) =>
        new(
            width,
            height,
            false,
            Gpu.MakeTexture(
                width,
                height,
                InternalFormat.Rgba32ui,
                PixelFormat.RgbaInteger,
                PixelType.UnsignedInt,
                smooth: false
            )
        );

    public SceneTarget(int width, int height, bool withDepth = true)
        : this(
            width,
            height,
            withDepth,
            Gpu.MakeTexture(
                width,
                height,
                InternalFormat.Rgba8,
                PixelFormat.Rgba,
                PixelType.UnsignedByte
            )
        ) { }

    SceneTarget(int width, int height, bool withDepth, uint picture)
    {
        (Width, Height) = (width, height);
        Picture = picture;
        Frame = Gpu.Gl.GenFramebuffer();
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, Frame);
        Attach(FramebufferAttachment.ColorAttachment0, Picture);
        if (!withDepth)
            return;
        Depth = Gpu.MakeTexture(
            width,
            height,
            InternalFormat.DepthComponent24,
            PixelFormat.DepthComponent,
            PixelType.UnsignedInt,
            smooth: false
        );
        Attach(FramebufferAttachment.DepthAttachment, Depth);
        bare = Gpu.Gl.GenFramebuffer();
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, bare);
        Attach(FramebufferAttachment.ColorAttachment0, Picture);
    }

    static void Attach(FramebufferAttachment where, uint texture) =>
        Gpu.Gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            where,
            TextureTarget.Texture2D,
            texture,
            0
        );

    ~SceneTarget()
    {
        Gpu.Free(Gpu.Kind.FrameBuffer, Frame, life);
        Gpu.Free(Gpu.Kind.FrameBuffer, bare, life);
        Gpu.Free(Gpu.Kind.Texture, Picture, life);
        Gpu.Free(Gpu.Kind.Texture, Depth, life);
    }

    /// <summary>Copies its colours into another frame or the window (0).</summary>
    public void Copy(uint to, int x, int y, int width, int height)
    {
        Gpu.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Frame);
        Gpu.Gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        Gpu.Gl.BlitFramebuffer(
            0,
            0,
            Width,
            Height,
            x,
            y,
            x + width,
            y + height,
            ClearBufferMask.ColorBufferBit,
            width == Width && height == Height
                ? BlitFramebufferFilter.Nearest
                : BlitFramebufferFilter.Linear
        );
    }

    /// <summary>Draws go here from now on. Without depth, the depth picture may be read meanwhile.</summary>
    public void Use(bool withDepth = true)
    {
        Gpu.Gl.BindFramebuffer(
            FramebufferTarget.Framebuffer,
            withDepth || bare == 0 ? Frame : bare
        );
        Gpu.Gl.Viewport(0, 0, (uint)Width, (uint)Height);
    }
}
