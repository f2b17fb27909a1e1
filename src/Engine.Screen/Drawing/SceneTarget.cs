using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>A picture with depth that a scene is drawn into before it reaches the window.</summary>
sealed unsafe class SceneTarget
{
    readonly int life = Gpu.Life;
    readonly uint frame;
    readonly uint bare;

    public uint Picture { get; }
    public uint Depth { get; }
    public int Width { get; }
    public int Height { get; }

    public bool Fits(int width, int height) =>
        Width == width && Height == height && life == Gpu.Life;

    public SceneTarget(int width, int height, bool withDepth = true)
    {
        (Width, Height) = (width, height);
        Picture = Gpu.MakeTexture(
            width,
            height,
            InternalFormat.Rgba8,
            PixelFormat.Rgba,
            PixelType.UnsignedByte
        );
        frame = Gpu.Gl.GenFramebuffer();
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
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
        Gpu.Free(Gpu.Kind.FrameBuffer, frame, life);
        Gpu.Free(Gpu.Kind.FrameBuffer, bare, life);
        Gpu.Free(Gpu.Kind.Texture, Picture, life);
        Gpu.Free(Gpu.Kind.Texture, Depth, life);
    }

    /// <summary>Draws go here from now on. Without depth, the depth picture may be read meanwhile.</summary>
    public void Use(bool withDepth = true)
    {
        Gpu.Gl.BindFramebuffer(
            FramebufferTarget.Framebuffer,
            withDepth || bare == 0 ? frame : bare
        );
        Gpu.Gl.Viewport(0, 0, (uint)Width, (uint)Height);
    }
}
