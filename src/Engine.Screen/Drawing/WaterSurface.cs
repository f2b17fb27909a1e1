using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>A flat water surface around its object's place, turned with it. The deeper the ground below, the darker.</summary>
public sealed class WaterSurface : Component
{
    static readonly List<WaterSurface> all = [];

    /// <summary>Metres along x and z.</summary>
    public Vector2 Size { get; set; } = new(20, 20);

    public Color Shallow { get; set; } = new(0.42f, 0.45f, 0.34f);
    public Color Deep { get; set; } = new(0.13f, 0.2f, 0.19f);

    /// <summary>Metres at which the ground below is hardly seen.</summary>
    public float Clarity { get; set; } = 1.8f;

    /// <summary>Height of the small waves, 0 to 1.</summary>
    public float Waves { get; set; } = 0.35f;

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);

    internal static void DrawAll(View view)
    {
        if (all.Count == 0)
            return;
        ShaderProgram program = ShaderProgram.Get("water", "water", "", Renderer.Switches(false));
        if (!program.Use())
            return;
        program.Set("uMirror", Surroundings.Cube is null ? 0 : 0.75f);
        if (Surroundings.Cube is { } cube)
            Gpu.Bind(
                ShaderProgram.Unit("uCube"),
                TextureBuffer.Of(cube),
                TextureTarget.TextureCubeMap
            );
        Gpu.Blend(true);
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Gl.DepthMask(false);
        foreach (WaterSurface water in all)
        {
            float reach = water.Size.Length() / 2;
            if (
                (view.LayerMask >> water.Object.Layer & 1) == 0
                || !view.Sees(water.Position, reach)
            )
                continue;
            program.Set("uPlace", water.Object.ToWorld);
            program.Set("uSize", water.Size);
            program.Set("uShallow", Light(water.Shallow, water.Clarity));
            program.Set("uDeep", Light(water.Deep, water.Waves));
            Gpu.Gl.BindVertexArray(Gpu.NoVertices);
            // 12 x 12 squares, so that fog can differ across a lake.
            Gpu.Gl.DrawArrays(PrimitiveType.Triangles, 0, 12 * 12 * 6);
            Renderer.Count(12 * 12 * 2);
        }
        Gpu.Gl.DepthMask(true);
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Blend(false);
    }

    static Vector4 Light(Color c, float more) => new(c.R * c.R, c.G * c.G, c.B * c.B, more);
}
