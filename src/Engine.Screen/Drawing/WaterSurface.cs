using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>A flat water surface around its object's place, turned with it, or a part of a river. The deeper the ground below, the darker.</summary>
public sealed class WaterSurface : Component
{
    /// <summary>Metres along the edges of the squares that a surface is drawn as, and the most of them in a row.</summary>
    const float SquareSize = 32;
    const int MostSquares = 80;

    static readonly List<WaterSurface> all = [];

    /// <summary>Metres along x and z.</summary>
    public Vector2 Size { get; set; } = new(20, 20);

    public Color Shallow { get; set; } = new(0.42f, 0.45f, 0.34f);
    public Color Deep { get; set; } = new(0.13f, 0.2f, 0.19f);

    /// <summary>Metres at which the ground below is hardly seen.</summary>
    public float Clarity { get; set; } = 1.8f;

    /// <summary>Height of the small waves, 0 to 1.</summary>
    public float Waves { get; set; } = 0.35f;

    /// <summary>How many fallen leaves it carries, 0 to 1.</summary>
    public float Leaves { get; set; }

    /// <summary>So many points of a river fit in one surface; `MOST_ROWS` of the shader.</summary>
    public const int MostRows = 24;

    /// <summary>Of a river: x and z of both banks for each row, then height, x and z of the flow, and metres from the source.</summary>
    Vector4[] banks = [],
        flow = [];

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);

    /// <summary>Lies between some of a river's points. Neighbours share their last and first row, so that no seam shows.</summary>
    public void Follow(LevelRiver river, int first, int end)
    {
        (banks, flow) = (new Vector4[end - first], new Vector4[end - first]);
        (Vector3 low, Vector3 high) = (new(float.MaxValue), new(float.MinValue));
        float along = 0;
        for (int i = 0; i < end; i++)
        {
            (Vector3 at, float width) = (river.Points[i].Position, river.Points[i].Width);
            if (i > 0)
                along += Vector3.Distance(at, river.Points[i - 1].Position);
            if (i < first)
                continue;
            Vector3 speed = river.FlowAt(i);
            Vector3 right = Vector3.Normalize(new Vector3(speed.Z, 0, -speed.X)) * (width / 2);
            banks[i - first] = new Vector4(
                at.X - right.X,
                at.Z - right.Z,
                at.X + right.X,
                at.Z + right.Z
            );
            flow[i - first] = new Vector4(at.Y, speed.X, speed.Z, along);
            low = Vector3.Min(low, at - new Vector3(width / 2));
            high = Vector3.Max(high, at + new Vector3(width / 2));
        }
        Object.Position = (low + high) / 2;
        Size = new Vector2(high.X - low.X, high.Z - low.Z);
    }

    internal static void DrawAll(View view)
    {
        if (all.Count == 0)
            return;
        DrawAll(view, "", static water => water.banks.Length == 0);
        DrawAll(view, "RIVER", static water => water.banks.Length > 0);
    }

    static void DrawAll(View view, string kind, Predicate<WaterSurface> fits)
    {
        if (!all.Exists(fits))
            return;
        ShaderProgram program = ShaderProgram.Get("water", "water", kind, Renderer.Switches(false));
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
                !fits(water)
                || (view.LayerMask >> water.Object.Layer & 1) == 0
                || !view.Sees(water.Position, reach)
            )
                continue;
            if (water.banks.Length > 0)
            {
                program.Set("uBanks", water.banks);
                program.Set("uFlow", water.flow);
            }
            else
            {
                program.Set("uPlace", water.Object.ToWorld);
                program.Set("uSize", water.Size);
            }
            program.Set("uShallow", Light(water.Shallow, water.Clarity));
            program.Set("uDeep", Light(water.Deep, water.Waves));
            program.Set("uLeaves", water.Leaves);
            Gpu.Gl.BindVertexArray(Gpu.NoVertices);
            // Fog differs across a lake, and is reckoned at the corners of squares; a river has 4 in each row.
            int steps = Math.Clamp((int)(water.Size.Length() / SquareSize), 2, MostSquares);
            bool river = water.banks.Length > 0;
            if (!river)
                program.Set("uSteps", (float)steps);
            int squares = river ? (water.banks.Length - 1) * 4 : steps * steps;
            Gpu.Gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)squares * 6);
            Renderer.Count(squares * 2);
        }
        Gpu.Gl.DepthMask(true);
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Blend(false);
    }

    static Vector4 Light(Color c, float more) => new(c.R * c.R, c.G * c.G, c.B * c.B, more);
}
