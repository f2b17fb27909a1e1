using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>A cube map of the surroundings of one place, for reflections. Set it as "_Cube" on materials.</summary>
public sealed unsafe class CubeTexture : Texture
{
    static readonly (Vector3 Up, Vector3 Ahead)[] sides =
    [
        (Vector3.UnitY, Vector3.UnitX),
        (Vector3.UnitY, -Vector3.UnitX),
        (-Vector3.UnitZ, Vector3.UnitY),
        (Vector3.UnitZ, -Vector3.UnitY),
        (Vector3.UnitY, Vector3.UnitZ),
        (Vector3.UnitY, -Vector3.UnitZ),
    ];

    readonly uint[] frames = new uint[6];
    int life;
    DrawnTexture? picture;

    /// <summary>
    /// Width and height of each side in pixels. Deliberately not a power of two, like most windows: otherwise a software
    /// renderer would compile all of the ground's shaders once more for these images.
    /// </summary>
    const int Side = 120;

    public CubeTexture(int size = Side) => Width = Height = size;

    internal uint GlTexture
    {
        get
        {
            if (picture is null || life != Gpu.Life)
                Make();
            return picture!.Read;
        }
    }

    ~CubeTexture()
    {
        foreach (uint frame in frames)
            Gpu.Free(Gpu.Kind.FrameBuffer, frame, life);
    }

    void Make()
    {
        life = Gpu.Life;
        picture = new DrawnTexture(
            Width,
            Width,
            target: TextureTarget.TextureCubeMap,
            mipmaps: true
        );
        for (int i = 0; i < 6; i++)
        {
            frames[i] = Gpu.Gl.GenFramebuffer();
            Gpu.Aim(frames[i]);
            Gpu.Gl.FramebufferTexture2D(
                FramebufferTarget.Framebuffer,
                FramebufferAttachment.ColorAttachment0,
                TextureTarget.TextureCubeMapPositiveX + i,
                picture.Drawn,
                0
            );
        }
    }

    /// <summary>Draws the surroundings of a point into the six sides of the cube map, without vehicles and effects.</summary>
    public void Capture(Vector3 place, uint layerMask = uint.MaxValue)
    {
        if (!Gpu.IsReady)
            return;
        for (int side = 0; side < 6; side++)
            Capture(side, place, layerMask);
        Gpu.Aim(0);
    }

    /// <summary>
    /// Draws one of the six sides. After the last one the smaller mipmap levels are made, which rough surfaces use.
    /// </summary>
    internal void Capture(int side, Vector3 place, uint layerMask)
    {
        if (picture is null || life != Gpu.Life)
            Make();
        Renderer.BeginPart();
        (Vector3 up, Vector3 ahead) = sides[side];
        Renderer.DrawSide(place, up, ahead, layerMask, frames[side], Width);
        if (side != 5)
            return;
        Gpu.Bind(0, picture!.Drawn, TextureTarget.TextureCubeMap);
        Gpu.Gl.GenerateMipmap(TextureTarget.TextureCubeMap);
    }
}
