using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Draws a test image to find out what a driver is good at. Its name doesn't tell: the same software renderer has several
/// names, and some sound like a graphics card.
/// </summary>
static unsafe class DriverTrial
{
    /// <summary>Width and height in pixels of the test image, and of the texture that each of its pixels reads 16 times.</summary>
    const int Side = 512;

    /// <summary>
    /// If the test image takes more processor time than this, in milliseconds on all processors together, the driver is a
    /// software renderer. A graphics card's driver needs less than 5, a software renderer over 60. Unlike
    /// elapsed time, this depends neither on the number of processors nor on other programs.
    /// </summary>
    const double MostWork = 20;

    /// <summary>How often each measurement draws the test image, so that a fast processor can't pass for a graphics card.</summary>
    const int Covers = 3;

    /// <summary>
    /// How often the driver is measured before it counts as slow. The game is starting on other threads meanwhile,
    /// which can make a fast driver seem slow.
    /// </summary>
    const int Tries = 3;

    /// <summary>
    /// Returns whether the processor does the drawing, and whether anisotropic filtering (sharp textures on surfaces seen at
    /// a flat angle) is fast enough.
    /// </summary>
    public static (bool IsSoftware, bool HasAnisotropy) Run()
    {
        ShaderProgram program = ShaderProgram.Get("cover", "trial");
        if (!program.Use())
            return (true, false);
        program.Set("uStep", new Vector4(1.5f / Side, 6f / Side, 0.13f, 0.17f));
        uint target = MakeTexture(null, false);
        uint frame = Gpu.Gl.GenFramebuffer();
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
        Gpu.Gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.ColorAttachment0,
            TextureTarget.Texture2D,
            target,
            0
        );
        byte[] grain = new byte[Side * Side * 4];
        new Random(1).NextBytes(grain);
        uint texture;
        fixed (byte* pixels = grain)
            texture = MakeTexture(pixels, true);
        Gpu.Gl.TexParameter(
            TextureTarget.Texture2D,
            TextureParameterName.TextureMinFilter,
            (int)GLEnum.LinearMipmapLinear
        );
        bool isSoftware = !IsQuick();
        bool hasAnisotropy = false;
        if (!isSoftware && Gpu.Gl.IsExtensionPresent("GL_EXT_texture_filter_anisotropic"))
        {
            Gpu.Gl.TexParameter(
                TextureTarget.Texture2D,
                TextureParameterName.TextureMaxAnisotropy,
                Gpu.Anisotropy
            );
            hasAnisotropy = IsQuick();
        }
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Gpu.Gl.DeleteFramebuffer(frame);
        Gpu.Gl.DeleteTexture(target);
        Gpu.Gl.DeleteTexture(texture);
        return (isSoftware, hasAnisotropy);
    }

    static uint MakeTexture(void* pixels, bool mipmaps) =>
        Gpu.MakeTexture(
            Side,
            Side,
            InternalFormat.Rgba8,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            pixels,
            repeat: true,
            mipmaps: mipmaps
        );

    static bool IsQuick()
    {
        // The first draw isn't measured, because drivers finish compiling a shader only then.
        Draw(1, 1);
        for (int i = 0; i < Tries; i++)
        {
            TimeSpan before = Environment.CpuUsage.TotalTime;
            Draw(Side, Covers);
            if ((Environment.CpuUsage.TotalTime - before).TotalMilliseconds < MostWork)
                return true;
        }
        return false;
    }

    static void Draw(int side, int times)
    {
        Gpu.Gl.Viewport(0, 0, (uint)side, (uint)side);
        for (int i = 0; i < times; i++)
            Gpu.Cover();
        Gpu.Gl.Finish();
    }
}
