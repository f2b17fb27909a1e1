using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// The sun's shadow maps: up to three, each covering a wider area, in the layers of one texture. Of the nearest one there is
/// also a copy without moving objects. When these move, their old shadows are replaced from the copy, so that the rest
/// needn't be drawn again.
/// </summary>
sealed unsafe class SunShadow
{
    /// <summary>
    /// Depth range of a shadow map in metres along the light. It is moved only when the camera nears one of its ends.
    /// </summary>
    const float Depth = 900;

    readonly int life = Gpu.Life;
    readonly uint[] frames = new uint[3];
    readonly int size;
    readonly View view = new();
    readonly View nearest = new();
    readonly Vector4[] cascades = new Vector4[4];
    readonly float[] reach = new float[3];
    readonly int[] drawnAt = [-100, -100, -100];
    Matrix4x4 toSun;
    Vector3 direction;
    float start;
    int pictures;

    readonly DrawnTexture picture;

    /// <summary>Copy of the nearest shadow map without moving objects.</summary>
    readonly DrawnTexture kept;
    readonly uint keptFrame;

    /// <summary>Bounds of the moving objects drawn last.</summary>
    readonly List<Bounds> moving = [];

    public uint Picture => picture.Read;

    public bool Fits(int wanted) => size == wanted && life == Gpu.Life;

    public SunShadow(int size)
    {
        this.size = size;
        picture = new DrawnTexture(
            size,
            size,
            SizedInternalFormat.DepthComponent16,
            TextureTarget.Texture2DArray,
            layers: 3
        );
        Gpu.Bind(0, picture.Read, TextureTarget.Texture2DArray);
        Gpu.Gl.TexParameter(
            TextureTarget.Texture2DArray,
            TextureParameterName.TextureCompareMode,
            (int)GLEnum.CompareRefToTexture
        );
        // Each layer has a framebuffer of its own: clearing a part of one large texture is far slower than clearing a whole
        // one.
        for (int i = 0; i < 3; i++)
        {
            frames[i] = Gpu.Gl.GenFramebuffer();
            Gpu.Aim(frames[i]);
            Gpu.Gl.FramebufferTextureLayer(
                FramebufferTarget.Framebuffer,
                FramebufferAttachment.DepthAttachment,
                picture.Drawn,
                0,
                i
            );
            Gpu.Gl.DrawBuffer(DrawBufferMode.None);
            Gpu.Gl.ReadBuffer(ReadBufferMode.None);
        }
        kept = new DrawnTexture(size, size, SizedInternalFormat.DepthComponent16, smooth: false);
        keptFrame = Gpu.Gl.GenFramebuffer();
        Gpu.Aim(keptFrame);
        Gpu.Gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.DepthAttachment,
            TextureTarget.Texture2D,
            kept.Drawn,
            0
        );
        Gpu.Gl.DrawBuffer(DrawBufferMode.None);
        Gpu.Gl.ReadBuffer(ReadBufferMode.None);
    }

    ~SunShadow()
    {
        foreach (uint frame in frames)
            Gpu.Free(Gpu.Kind.FrameBuffer, frame, life);
        Gpu.Free(Gpu.Kind.FrameBuffer, keptFrame, life);
    }

    /// <summary>Makes all shadow maps be redrawn at the next chance.</summary>
    public void Forget() => Array.Fill(drawnAt, -100);

    /// <summary>Draws objects that cast shadows into one of the shadow maps, and collects the bounds of moving ones.</summary>
    public delegate void CasterDrawing(View sun, int picture, Casters which, List<Bounds>? moving);

    /// <summary>
    /// Updates the shadow maps. Those that cover a wider area are drawn less often, as far shadows seem to change more
    /// slowly.
    /// </summary>
    public void Draw(View camera, Vector3 toSunNow, CasterDrawing drawCasters)
    {
        pictures++;
        Vector3 along = -toSunNow;
        Vector3 side = Vector3.Normalize(
            Vector3.Cross(MathF.Abs(along.Y) > 0.95f ? Vector3.UnitZ : Vector3.UnitY, along)
        );
        Vector3 up = Vector3.Cross(along, side);
        float eyeDepth = Vector3.Dot(camera.Eye, along);
        bool isTurned =
            Vector3.DistanceSquared(direction, along) > 1e-7f
            || eyeDepth - start is < Depth * 0.3f or > Depth * 0.7f;
        if (isTurned)
        {
            direction = along;
            start = eyeDepth - Depth / 2;
        }
        toSun = new Matrix4x4(
            side.X,
            up.X,
            along.X / Depth,
            0,
            side.Y,
            up.Y,
            along.Y / Depth,
            0,
            side.Z,
            up.Z,
            along.Z / Depth,
            0,
            0,
            0,
            -start / Depth,
            1
        );
        int count = Math.Clamp(Renderer.ShadowCascades, 1, 3);
        float distance = Renderer.ShadowDistance;
        Gpu.Face(size, size);
        Gpu.Gl.Enable(EnableCap.DepthTest);
        Gpu.Gl.DepthMask(true);
        Gpu.Gl.Enable(EnableCap.PolygonOffsetFill);
        Gpu.Gl.PolygonOffset(1.6f, 0);
        Gpu.Blend(false);
        bool hasDrawnAll = false;
        for (int i = 0; i < 3; i++)
        {
            if (i < 3 - count)
            {
                cascades[i] = new Vector4(0, 9, 9, 0);
                continue;
            }
            float radius =
                i == 2 ? distance * 0.55f
                : i == 1 ? MathF.Min(distance * 0.2f, 24)
                : MathF.Min(distance * 0.08f, 7.5f);
            // The shadow map is centred ahead of the camera, where the player looks.
            Vector3 flat = Maths.Normal(camera.Ahead with { Y = camera.Ahead.Y * 0.3f });
            Vector3 centre = camera.Eye + flat * (radius * 0.82f);
            Vector2 at = new(Vector3.Dot(centre, side), Vector3.Dot(centre, up));
            bool isNearest = i == 3 - count;
            View sun = isNearest ? nearest : view;
            bool stale =
                isTurned
                || reach[i] != radius
                || pictures - drawnAt[i] >= (i == 1 && !isNearest ? 2 : 7)
                || i == 1 && !isNearest && DrawingGroup.MovesBeyond(nearest)
                || Vector2.Distance(at, -new Vector2(cascades[i].Y, cascades[i].Z) * radius)
                    > radius * 0.12f;
            // The largest shadow map waits if the nearest was drawn in this frame: both at once would cause a stutter.
            if (hasDrawnAll && i == 2 && !isTurned && pictures - drawnAt[i] < 12)
                continue;
            if (!stale)
            {
                if (isNearest)
                    DrawMoving(i, false, drawCasters);
                continue;
            }
            // The shadow map moves by whole texels only, or shadow edges would crawl as the camera moves.
            float texel = radius * 2 / size;
            at = new Vector2(MathF.Round(at.X / texel), MathF.Round(at.Y / texel)) * texel;
            hasDrawnAll |= isNearest;
            reach[i] = radius;
            drawnAt[i] = pictures;
            cascades[i] = new Vector4(1 / radius, -at.X / radius, -at.Y / radius, 0);
            Matrix4x4 m =
                toSun
                * new Matrix4x4(
                    1 / radius,
                    0,
                    0,
                    0,
                    0,
                    1 / radius,
                    0,
                    0,
                    0,
                    0,
                    2,
                    0,
                    -at.X / radius,
                    -at.Y / radius,
                    -1,
                    1
                );
            Gpu.Aim(isNearest ? keptFrame : frames[i]);
            Gpu.Gl.Clear(ClearBufferMask.DepthBufferBit);
            sun.Look(m, camera.Eye, along);
            sun.Size = new Vector2(size);
            drawCasters(sun, i, isNearest ? Casters.Standing : Casters.All, null);
            if (isNearest)
                DrawMoving(i, true, drawCasters);
        }
        Gpu.Gl.Disable(EnableCap.PolygonOffsetFill);
    }

    /// <summary>
    /// Draws moving objects into the nearest shadow map. First it removes their old shadows, by copying the map without
    /// moving objects over them, or over everything if "anew" is set.
    /// </summary>
    void DrawMoving(int picture, bool anew, CasterDrawing drawCasters)
    {
        Gpu.Aim(frames[picture]);
        ShaderProgram program = ShaderProgram.Get("cover", "keep");
        if (program.Use())
        {
            Gpu.Bind(ShaderProgram.Unit("uPicture"), kept.Read);
            Gpu.Gl.DepthFunc(DepthFunction.Always);
            Gpu.Gl.Disable(EnableCap.CullFace);
            Gpu.Switch(EnableCap.ScissorTest, !anew);
            if (anew)
                Gpu.Cover();
            else
                foreach (Bounds box in moving)
                    PutBack(box);
            Gpu.Gl.Disable(EnableCap.ScissorTest);
            Gpu.Gl.DepthFunc(DepthFunction.Lequal);
        }
        moving.Clear();
        drawCasters(nearest, picture, Casters.Moving, moving);
    }

    /// <summary>
    /// Texels by which an object may reach beyond its bounding box, as tyres do when the ground presses them outwards.
    /// </summary>
    const int Margin = 6;

    void PutBack(in Bounds box)
    {
        (Vector2 low, Vector2 high) = nearest.PartOf(box);
        Vector2 from = (low + Vector2.One) / 2 * size - new Vector2(Margin);
        Vector2 across = (high - low) / 2 * size + new Vector2(Margin * 2);
        if (across.X <= 0 || across.Y <= 0)
            return;
        Gpu.Gl.Scissor((int)from.X, (int)from.Y, (uint)across.X + 1, (uint)across.Y + 1);
        Gpu.Cover();
    }

    /// <summary>
    /// Tells the shader that a shadow map is missing. The shader multiplies each position by X and adds Y and Z to find its
    /// place in the map; with these values, every position lies outside.
    /// </summary>
    public static Vector4 Outside => new(0, 2, 2, 0);

    public void Tell(ref FrameValues values)
    {
        values.ToShadow = toSun;
        for (int i = 0; i < 3; i++)
            values.Cascade[i] = cascades[i];
        values.Lamps.Y = 1f / size;
    }
}
