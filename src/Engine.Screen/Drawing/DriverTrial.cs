using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// A test picture that tells what a driver is good at. Its name doesn't: the same software renderer goes by several, and some
/// sound like a graphics card's.
/// </summary>
static unsafe class DriverTrial
{
    /// <summary>Pixels along each edge of the picture, and of the texture that each of its pixels reads 16 times.</summary>
    const int Side = 512;

    /// <summary>
    /// Milliseconds that the processors may work on the picture, all together, if a graphics card draws it: a card's driver
    /// takes below 5, a software renderer over 60. Other than the time that passes, this depends neither on the number of
    /// processors nor on what else they do.
    /// </summary>
    const double MostWork = 30;

    /// <summary>The game is starting on other threads meanwhile: a quick picture may need another try to show it.</summary>
    const int Tries = 3;

    /// <summary>Whether the processor draws, and whether textures can stay sharp on surfaces seen at a flat angle at little cost.</summary>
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
        // Drivers finish a shader at its first draw.
        Draw(1);
        for (int i = 0; i < Tries; i++)
        {
            TimeSpan before = Environment.CpuUsage.TotalTime;
            Draw(Side);
            if ((Environment.CpuUsage.TotalTime - before).TotalMilliseconds < MostWork)
                return true;
        }
        return false;
    }

    static void Draw(int side)
    {
        Gpu.Gl.Viewport(0, 0, (uint)side, (uint)side);
        Gpu.Cover();
        Gpu.Gl.Finish();
    }
}
