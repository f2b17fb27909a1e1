using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>A render target with depth, into which a scene is drawn before it reaches the window.</summary>
sealed unsafe class SceneTarget : IDisposable
{
    readonly int life = Gpu.Life;
    readonly uint bare;

    readonly DrawnTexture picture;
    readonly DrawnTexture? depth;

    /// <summary>OpenGL name of the colour texture, for reading. The next value is that of the depth texture.</summary>
    public uint Picture => picture.Read;
    public uint Depth => depth?.Read ?? 0;

    /// <summary>OpenGL name of the colour texture, for attaching it to a framebuffer.</summary>
    public uint Drawn => picture.Drawn;

    /// <summary>
    /// Colour texture for code that reads the pixels on the processor. Such code must wait until the scene is completely
    /// drawn.
    /// </summary>
    public DrawnTexture Colours => picture;
    public DrawnTexture? Depths => depth;

    /// <summary>
    /// Whether shaders may read this target's colours and depths while more is being drawn into it. This is only possible if
    /// both textures have a second OpenGL name for reading.
    /// </summary>
    public bool CanBeReadMeanwhile =>
        picture.CanBeReadMeanwhile && depth?.CanBeReadMeanwhile == true;

    public uint Frame { get; }

    /// <summary>Counter that grows each time a scene is drawn into the target.</summary>
    public int Uses { get; private set; }

    /// <summary>Frames since a scene was last drawn into the target.</summary>
    public int Idle { get; set; }

    public int Width { get; }
    public int Height { get; }

    public bool Fits(int width, int height) =>
        Width == width && Height == height && life == Gpu.Life;

    /// <summary>
    /// Creates a target whose pixels hold four unsigned integers instead of a colour. A shader can pack several values of a
    /// pixel into them.
    /// </summary>
    public static SceneTarget OfNumbers(int width, int height) =>
        new(width, height, false, SizedInternalFormat.Rgba32ui);

    public SceneTarget(int width, int height, bool withDepth = true)
        : this(width, height, withDepth, SizedInternalFormat.Rgba8) { }

    SceneTarget(int width, int height, bool withDepth, SizedInternalFormat format)
    {
        (Width, Height) = (width, height);
        picture = new DrawnTexture(
            width,
            height,
            format,
            smooth: format == SizedInternalFormat.Rgba8
        );
        Frame = Gpu.Gl.GenFramebuffer();
        Gpu.Aim(Frame);
        Attach(FramebufferAttachment.ColorAttachment0, picture);
        if (!withDepth)
            return;
        depth = new DrawnTexture(width, height, SizedInternalFormat.Depth24Stencil8, smooth: false);
        Attach(FramebufferAttachment.DepthStencilAttachment, depth);
        bare = Gpu.Gl.GenFramebuffer();
        Gpu.Aim(bare);
        Attach(FramebufferAttachment.ColorAttachment0, picture);
    }

    static void Attach(FramebufferAttachment where, DrawnTexture texture) =>
        Gpu.Gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            where,
            TextureTarget.Texture2D,
            texture.Drawn,
            0
        );

    ~SceneTarget() => LetGoOfFrames();

    void LetGoOfFrames()
    {
        Gpu.Free(Gpu.Kind.FrameBuffer, Frame, life);
        Gpu.Free(Gpu.Kind.FrameBuffer, bare, life);
    }

    /// <summary>Frees the memory at once; no frame may be using it any more.</summary>
    public void Dispose()
    {
        GC.SuppressFinalize(this);
        LetGoOfFrames();
        picture.Dispose();
        depth?.Dispose();
    }

    /// <summary>
    /// Makes shaders write into two targets in one pass: this one gets their first output, and the other one their second.
    /// Both must have the same size.
    /// </summary>
    public void Pair(SceneTarget other)
    {
        Gpu.Aim(Frame);
        Gpu.Gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.ColorAttachment1,
            TextureTarget.Texture2D,
            other.Drawn,
            0
        );
        Gpu.Gl.DrawBuffers([GLEnum.ColorAttachment0, GLEnum.ColorAttachment1]);
    }

    /// <summary>Copies the colours into another framebuffer or the window (0).</summary>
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

    /// <summary>
    /// Directs draw calls to this target. If "withDepth" is false, its depth buffer isn't written, so shaders may read it as
    /// a texture meanwhile.
    /// </summary>
    public void Use(bool withDepth = true)
    {
        Gpu.Aim(withDepth || bare == 0 ? Frame : bare);
        Gpu.Gl.Viewport(0, 0, (uint)Width, (uint)Height);
    }

    /// <summary>
    /// Directs the draw calls of a scene to this target; for anything else there is <see cref="Use"/>. The scene's vertex
    /// shaders must use the function inFrame(), because the viewport may be larger than the image.
    /// </summary>
    public void Face(bool withDepth = true)
    {
        Uses++;
        Idle = 0;
        Gpu.Aim(withDepth || bare == 0 ? Frame : bare);
        Gpu.Face(Width, Height);
    }
}
