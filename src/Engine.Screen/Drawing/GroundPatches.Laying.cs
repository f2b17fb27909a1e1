using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Deferred drawing of the ground, for software renderers. These calculate blocks of 4 x 4 pixels once for each triangle in
/// them, and the ground has many small triangles. Therefore only depth and slope are drawn first. Then each kind of ground is
/// coloured in one pass, every pixel once.
/// </summary>
sealed unsafe partial class GroundPatches
{
    bool isLaid;

    /// <summary>
    /// For each kind of ground, first without and then with lamp light: the rectangle of the image that contains it, in
    /// coordinates from -1 to 1.
    /// </summary>
    readonly (Vector2 Low, Vector2 High)[] laid = new (Vector2, Vector2)[switches.Length * 2];

    void NoteLaid(int kind, (Vector2 Low, Vector2 High) part) =>
        laid[kind] = (
            Vector2.Min(laid[kind].Low, part.Low),
            Vector2.Max(laid[kind].High, part.High)
        );

    /// <summary>
    /// First step of deferred ground: draws depth and slope, and marks each pixel with its kind of ground. The kinds can then
    /// be coloured one by one.
    /// </summary>
    /// <param name="reach">Shader values from <see cref="ReachOf"/>, such as the distances at which the ground's details end.</param>
    void Lay(Vector4 reach, SceneTarget target)
    {
        Gpu.Gl.Enable(EnableCap.StencilTest);
        Gpu.Gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Replace);
        for (int kind = laid.Length - 1; kind >= 0; kind--)
        {
            if (!IsSeen(kind))
                continue;
            bool steep = switches[kind % switches.Length].Contains("STEEP");
            ShaderProgram program = ShaderProgram.Get(
                "ground",
                "lay",
                steep ? "LAYING STEEP" : "LAYING"
            );
            // Leave out ground whose shaders aren't compiled yet.
            if (!ProgramOf(kind).Use() || !program.Use())
                continue;
            program.Set("uReach", reach);
            Gpu.Gl.StencilFunc(StencilFunction.Always, kind + 1, 0xFF);
            DrawPatches(kind);
        }
        // Clear each pixel's mark when it is coloured. Marks and depths are stored together, and later shaders would misread
        // depths with a mark.
        Gpu.Gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Zero);
        Gpu.Gl.Disable(EnableCap.DepthTest);
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Gl.Enable(EnableCap.ScissorTest);
        Gpu.Bind(ShaderProgram.Unit("uPicture"), target.Picture);
        Gpu.Bind(ShaderProgram.Unit("uDepth"), target.Depth);
    }

    void Paint(int kind, ShaderProgram program, View view, SceneTarget target)
    {
        view.TellWays(program);
        float deep = view.Far - view.Near;
        program.Set("uDepths", new Vector4(1 / view.Near, deep / view.Far / view.Near, 0, 0));
        Vector2 size = new(target.Width, target.Height);
        Vector2 low = (laid[kind].Low + Vector2.One) / 2 * size;
        Vector2 high = (laid[kind].High + Vector2.One) / 2 * size;
        (int x, int y) = ((int)low.X, (int)low.Y);
        Gpu.Gl.Scissor(
            x,
            y,
            (uint)Math.Max(0, (int)high.X + 1 - x),
            (uint)Math.Max(0, (int)high.Y + 1 - y)
        );
        Gpu.Gl.StencilFunc(StencilFunction.Equal, kind + 1, 0xFF);
        Gpu.Cover();
        Renderer.Count(1);
    }

    static void EndPainting()
    {
        Gpu.Gl.Disable(EnableCap.ScissorTest);
        Gpu.Gl.Disable(EnableCap.StencilTest);
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Gl.Enable(EnableCap.DepthTest);
    }
}
