/*
 * Draws tyre tracks, lines and trails as blended ribbons over what the scene already holds.
 * DrawRibbons sets the shader and drawing state once for all three, then passes each ribbon to
 * Draw, which sets what differs by material and kind. DrawScene calls it after the sky and before
 * the water, with the depth test already on.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

public static unsafe partial class Renderer
{
    static void DrawRibbons()
    {
        if (SkidMesh.All.Count + LineRenderer.All.Count + Trail.All.Count == 0)
            return;
        ShaderProgram program = ShaderProgram.Get(
            "mesh",
            "ribbon",
            "",
            isAllLit || lamps.Count > 0
        );
        // Returns before any drawing state is changed, so nothing needs restoring.
        if (!program.Use())
            return;
        program.Set("uPlace", Matrix4x4.Identity);
        program.Set("uPictureST", new Vector4(1, 1, 0, 0));
        Gpu.Blend(true);
        // Ribbons are still tested against depth but don't write it, so one can't hide another
        // that is drawn later.
        Gpu.Gl.DepthMask(false);
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Gl.Enable(EnableCap.PolygonOffsetFill);
        // Tyre tracks lie exactly on the ground, so their depth is moved towards the camera to keep them visible.
        Gpu.Gl.PolygonOffset(-2, -8);
        foreach (SkidMesh skid in SkidMesh.All)
            Draw(program, skid, skid.Prepare(), skid.Material, true, false);
        Gpu.Gl.Disable(EnableCap.PolygonOffsetFill);
        foreach (LineRenderer line in LineRenderer.All)
            if (line.Points.Length > 1)
                Draw(program, line, line.Prepare(view), line.Material, line.Round, line.Round);
        foreach (Trail trail in Trail.All)
            if (trail.Prepare(view) is { } ribbon)
                Draw(program, trail, ribbon, trail.Material, false, false);
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Gl.DepthMask(true);
        Gpu.Blend(false);
    }

    static void Draw(
        ShaderProgram program,
        Component from,
        Ribbon ribbon,
        Material? material,
        bool lit,
        bool round
    )
    {
        // For an object on layer 3, bit 3 of the mask decides.
        if ((view.LayerMask >> from.Object.Layer & 1) == 0)
            return;
        Color tint = material?.Colour ?? Color.White;
        program.Set("uTint", new Vector4(tint.R, tint.G, tint.B, tint.A));
        // Without a material, X follows the caller's choice: a round line gives (1, 1, 0, 0).
        program.Set(
            "uKind",
            new Vector4(
                material?.GetFloat("_Lit", lit ? 1 : 0) ?? (lit ? 1 : 0),
                round ? 1 : 0,
                from is SkidMesh ? SkidMesh.Wider : 0,
                0
            )
        );
        Gpu.Bind(
            ShaderProgram.Unit("uPicture"),
            TextureBuffer.Of(material?.GetTexture("_MainTex"))
        );
        ribbon.Draw();
    }
}
