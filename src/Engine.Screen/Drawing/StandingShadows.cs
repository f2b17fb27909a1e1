using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Draws the shadows of everything that never moves into the ground's light texture, area by area: first a shadow map seen
/// from the sun, then one look-up in it for each texel of the ground.
/// </summary>
sealed unsafe class StandingShadows
{
    /// <summary>Texels along each edge of the shadow map.</summary>
    const int MapSide = 1024;

    /// <summary>The depth of the shadow map in metres along the light.</summary>
    const float Depth = 1200;

    /// <summary>
    /// Safety margin in metres for the lowest and highest ground of an area, as heights are only checked at some points.
    /// </summary>
    const float Leeway = 3;

    readonly View sun = new();
    DrawnTexture? map;
    uint mapFrame;
    uint lightFrame;
    int life;

    void Make()
    {
        life = Gpu.Life;
        map = new DrawnTexture(MapSide, MapSide, SizedInternalFormat.DepthComponent16);
        Gpu.Bind(0, map.Read);
        Gpu.Gl.TexParameter(
            TextureTarget.Texture2D,
            TextureParameterName.TextureCompareMode,
            (int)GLEnum.CompareRefToTexture
        );
        mapFrame = Gpu.Gl.GenFramebuffer();
        lightFrame = Gpu.Gl.GenFramebuffer();
        Gpu.Aim(mapFrame);
        Gpu.Gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.DepthAttachment,
            TextureTarget.Texture2D,
            map.Drawn,
            0
        );
        Gpu.Gl.DrawBuffer(DrawBufferMode.None);
        Gpu.Gl.ReadBuffer(ReadBufferMode.None);
    }

    /// <summary>
    /// Draws shadows into an area of the ground's light texture (its green channel). Returns false if the sun is down.
    /// </summary>
    public bool Draw(
        DrawnTexture light,
        TerrainRenderer.Area area,
        TerrainRenderer ground,
        Vector3 toSun,
        SunShadow.CasterDrawing drawCasters
    )
    {
        if (toSun.Y <= 0.02f)
            return false;
        if (life != Gpu.Life)
            Make();
        Matrix4x4 toMap = Look(area, light.Width, ground, toSun);
        Gpu.Aim(mapFrame);
        Gpu.Face(MapSide, MapSide);
        Gpu.Gl.Enable(EnableCap.DepthTest);
        Gpu.Gl.DepthMask(true);
        Gpu.Blend(false);
        Gpu.Gl.Clear(ClearBufferMask.DepthBufferBit);
        drawCasters(sun, Scatter.Baked, Casters.Fixed, null);

        Gpu.Aim(lightFrame);
        Gpu.Gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.ColorAttachment0,
            TextureTarget.Texture2D,
            light.Drawn,
            0
        );
        Gpu.Gl.Viewport(0, 0, (uint)light.Width, (uint)light.Height);
        Gpu.Gl.Enable(EnableCap.ScissorTest);
        Gpu.Gl.Scissor(area.X, area.Z, (uint)area.Width, (uint)area.Length);
        Gpu.Gl.Disable(EnableCap.DepthTest);
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Gl.Enable(EnableCap.Blend);
        Gpu.Gl.BlendFunc(BlendingFactor.DstColor, BlendingFactor.Zero);
        ShaderProgram program = ShaderProgram.Get("cover", "bake");
        if (program.Use())
        {
            Gpu.Bind(ShaderProgram.Unit("uMap"), map!.Read);
            ground.BindHeights();
            program.Set("uToMap", toMap);
            program.Set("uTexel", new Vector4(ground.Size / light.Width, 1f / MapSide, 0, 0));
            Gpu.Cover();
        }
        Gpu.Blend(false);
        Gpu.Gl.Disable(EnableCap.ScissorTest);
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Gl.Enable(EnableCap.DepthTest);
        return true;
    }

    /// <summary>Reads back a square of the light texture into which shadows were last drawn.</summary>
    public void Read(int x, int z, int side, byte[] into)
    {
        Gpu.Aim(lightFrame);
        Gpu.Gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        Gpu.Gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
        fixed (byte* p = into)
            Gpu.Gl.ReadPixels(
                x,
                z,
                (uint)side,
                (uint)side,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                p
            );
    }

    /// <summary>
    /// Sets the sun's view to an area of the ground and everything between it and the sun. Returns the matrix that maps into
    /// the shadow map.
    /// </summary>
    Matrix4x4 Look(TerrainRenderer.Area area, int side, TerrainRenderer ground, Vector3 toSun)
    {
        Vector3 along = -toSun;
        Vector3 right = Vector3.Normalize(
            Vector3.Cross(MathF.Abs(along.Y) > 0.95f ? Vector3.UnitZ : Vector3.UnitY, along)
        );
        Vector3 up = Vector3.Cross(along, right);
        float texel = ground.Size / side;
        const int steps = 24;
        Vector3 low = new(float.MaxValue);
        Vector3 high = new(float.MinValue);
        for (int z = 0; z <= steps; z++)
        for (int x = 0; x <= steps; x++)
        {
            Vector3 p = new(
                (area.X + area.Width * x / (float)steps) * texel,
                0,
                (area.Z + area.Length * z / (float)steps) * texel
            );
            p.Y = ground.HeightAt(p.X, p.Z);
            Vector3 seen = new(Vector3.Dot(p, right), Vector3.Dot(p, up), Vector3.Dot(p, along));
            (low, high) = (Vector3.Min(low, seen), Vector3.Max(high, seen));
        }
        (low, high) = (low - new Vector3(Leeway), high + new Vector3(Leeway));
        Vector3 scale = new(2 / (high.X - low.X), 2 / (high.Y - low.Y), 2 / Depth);
        Vector3 middle = new((low.X + high.X) / 2, (low.Y + high.Y) / 2, high.Z - Depth / 2);
        Matrix4x4 toMap = new(
            right.X * scale.X,
            up.X * scale.Y,
            along.X * scale.Z,
            0,
            right.Y * scale.X,
            up.Y * scale.Y,
            along.Y * scale.Z,
            0,
            right.Z * scale.X,
            up.Z * scale.Y,
            along.Z * scale.Z,
            0,
            -middle.X * scale.X,
            -middle.Y * scale.Y,
            -middle.Z * scale.Z,
            1
        );
        sun.Look(toMap, default, along);
        sun.Size = new Vector2(MapSide);
        return toMap;
    }
}
