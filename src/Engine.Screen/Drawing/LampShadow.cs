using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// A shadow map for the beams of the nearest headlamps, drawn from a point between them. Only used with graphics cards.
/// </summary>
sealed unsafe class LampShadow
{
    const int Side = 1024;

    /// <summary>
    /// Width of the view from the lamps that the shadow map covers: the tangent of half its angle. Near and Far are the
    /// distances in metres between which objects cast shadows. If any of the three changes, it must be changed in the shader
    /// file frame.glsl too.
    /// </summary>
    const float Slope = 1.1f;
    const float Near = 0.8f;
    const float Far = 90;

    readonly int life = Gpu.Life;
    readonly DrawnTexture map = new(Side, Side, SizedInternalFormat.DepthComponent24);
    readonly uint frame;
    readonly View view = new();
    bool isEmpty;

    public LampShadow()
    {
        Gpu.Bind(0, map.Read);
        Gpu.Gl.TexParameter(
            TextureTarget.Texture2D,
            TextureParameterName.TextureCompareMode,
            (int)GLEnum.CompareRefToTexture
        );
        frame = Gpu.Gl.GenFramebuffer();
        Gpu.Aim(frame);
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

    ~LampShadow() => Gpu.Free(Gpu.Kind.FrameBuffer, frame, life);

    public bool Fits => life == Gpu.Life;

    public uint Picture => map.Read;

    /// <summary>Draws all objects in the lamp's light into the shadow map, or nothing if the lamp casts no shadows.</summary>
    public void Draw(Vector3 lamp, Vector3 aim, bool shines, SunShadow.CasterDrawing drawCasters)
    {
        if (!shines && isEmpty)
            return;
        isEmpty = !shines;
        Gpu.Aim(frame);
        Gpu.Face(Side, Side);
        Gpu.Gl.Enable(EnableCap.DepthTest);
        Gpu.Gl.DepthMask(true);
        Gpu.Blend(false);
        Gpu.Gl.Clear(ClearBufferMask.DepthBufferBit);
        if (!shines)
            return;
        Vector3 right = Vector3.Normalize(new Vector3(aim.Z, 0, -aim.X));
        Vector3 up = Vector3.Cross(aim, right);
        view.Look(
            View.Turn(lamp, right, up, aim) * Gpu.Perspective(Slope, 1, Near, Far),
            lamp,
            aim
        );
        view.Size = new Vector2(Side);
        Gpu.Gl.Enable(EnableCap.PolygonOffsetFill);
        Gpu.Gl.PolygonOffset(2, 4);
        drawCasters(view, 1, Casters.All, null);
        Gpu.Gl.Disable(EnableCap.PolygonOffsetFill);
    }
}
