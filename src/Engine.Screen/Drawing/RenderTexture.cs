using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>A texture that cameras, decals and the interface draw into. Its first row is the top one, as in all images.</summary>
public sealed unsafe class RenderTexture : Texture, IDisposable
{
    int life;
    DrawnTexture? picture;
    uint frame;

    /// <summary>Whether the texture repeats beyond its edges.</summary>
    public bool Repeat { get; init; }

    /// <summary>Whether the texture has mipmaps. After drawing into it, <see cref="Drawn"/> must be called to update them.</summary>
    public bool Mipmaps { get; init; }

    public RenderTexture(int width, int height) => (Width, Height) = (width, height);

    /// <summary>Whether the texture has memory on the graphics card. It loses that memory when the window is created anew.</summary>
    public bool IsCreated => picture is not null && life == Gpu.Life;

    internal uint Frame
    {
        get
        {
            Make();
            return frame;
        }
    }

    internal uint GlTexture
    {
        get
        {
            Make();
            return picture!.Read;
        }
    }

    /// <summary>
    /// OpenGL name for reading the texture back and for making its mipmaps. If the texture is read under this name, the
    /// driver first finishes all earlier drawing into it. Under the name that shaders use it may not.
    /// </summary>
    internal uint Complete
    {
        get
        {
            Make();
            return picture!.Drawn;
        }
    }

    void Make()
    {
        if (IsCreated)
            return;
        life = Gpu.Life;
        picture = new DrawnTexture(Width, Height, repeat: Repeat, mipmaps: Mipmaps);
        frame = Gpu.Gl.GenFramebuffer();
        Gpu.Aim(frame);
        Gpu.Gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.ColorAttachment0,
            TextureTarget.Texture2D,
            picture.Drawn,
            0
        );
        Gpu.Gl.ClearColor(0, 0, 0, 0);
        Gpu.Gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    ~RenderTexture() => Dispose();

    public void Clear(Color colour)
    {
        Gpu.ResetState();
        Gpu.Aim(Frame);
        Gpu.Gl.ClearColor(colour.R, colour.G, colour.B, colour.A);
        Gpu.Gl.Clear(ClearBufferMask.ColorBufferBit);
        Gpu.Aim(0);
        Drawn();
    }

    /// <summary>Updates the mipmaps after something was drawn into the texture.</summary>
    internal void Drawn()
    {
        if (!Mipmaps)
            return;
        Gpu.Bind(0, Complete);
        Gpu.Gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    /// <summary>Reads the pixels back from the graphics card, which is slow.</summary>
    public ImageTexture Read()
    {
        Gpu.Aim(Frame);
        ImageTexture made = new(Width, Height, Renderer.ReadPixels(Width, Height, false));
        Gpu.Aim(0);
        return made;
    }

    public void Dispose()
    {
        Gpu.Free(Gpu.Kind.FrameBuffer, frame, life);
        picture?.Dispose();
        (picture, frame) = (null, 0);
    }
}
