/*
 * Draws particle clouds and the glare of lamps as sprites for the view that was last set up. Both
 * passes fill the same sprite buffer, clearing it first, so one batch has to be drawn before the
 * next is collected. Clouds are gathered, sorted and then drawn one system at a time, as each has
 * its own blending and texture, while all flares go out in a single batch. Each pass changes
 * depth, culling and blending state only after its last early return and sets it back at the end.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

public static unsafe partial class Renderer
{
    static readonly SpriteBuffer sprites = new();
    static readonly List<(float Distance, ParticleSystem System)> clouds = [];
    static readonly CloudLight cloudLight = new();
    static ImageTexture? puff;

    static void DrawParticles()
    {
        clouds.Clear();
        // The shift binds tighter than the &, so a system on layer 3 is kept only if bit 3 of the
        // view's mask is set.
        foreach (ParticleSystem system in ParticleSystem.All)
            if (
                system.Visible
                && system.Count > 0
                && (view.LayerMask >> system.Object.Layer & 1) != 0
            )
                clouds.Add((Vector3.DistanceSquared(system.Position, view.Eye), system));
        if (clouds.Count == 0)
            return;
        // Farthest first, because ordinary blending needs what lies behind to be there already.
        // Squared distances give the same order without a square root.
        clouds.Sort(static (a, b) => b.Distance.CompareTo(a.Distance));
        ShaderProgram program = ShaderProgram.Get("sprite", "sprite", "", lamps.Count > 0);
        if (!program.Use())
            return;
        program.Set("uRight", new Vector4(view.Right, 0));
        program.Set("uUp", new Vector4(view.Up, 0));
        Gpu.Blend(true);
        // Particles are still tested against the scene's depth, but don't write their own, or soft
        // edges would cut holes into sprites drawn after them.
        Gpu.Gl.DepthMask(false);
        Gpu.Gl.Disable(EnableCap.CullFace);
        foreach ((_, ParticleSystem system) in clouds)
            Draw(program, system);
        // A lens blurs by depth. Clods and drops that didn't write theirs would be blurred like the land far behind them, which
        // turns each into a ball.
        if (!Gpu.IsSoftware && (PostEffects.DepthOfField || PostEffects.Exposure is not null))
        {
            program.Set("uSolid", 1f);
            // Colours were already blended above, so this pass writes depth only; otherwise solid
            // particles would be blended twice. Draw fills the buffer anew for each system.
            Gpu.Gl.ColorMask(false, false, false, false);
            Gpu.Gl.DepthMask(true);
            foreach ((_, ParticleSystem system) in clouds)
                if (system.Material?.GetFloat("_Solid") > 0)
                    Draw(program, system);
            Gpu.Gl.ColorMask(true, true, true, true);
            program.Set("uSolid", 0f);
        }
        Gpu.Gl.Enable(EnableCap.CullFace);
        // Clearing the depth buffer obeys this mask too, so leaving it off would spoil later
        // clears.
        Gpu.Gl.DepthMask(true);
        Gpu.Blend(false);
    }

    static void Draw(ShaderProgram program, ParticleSystem system)
    {
        Material? material = system.Material;
        // Comparing null with 0 gives false, so a system without a material is blended normally.
        bool adds = material?.GetFloat("_Additive") > 0;
        // Ordinary particles scale the target's alpha by what they let through: a source alpha of
        // 0.25 turns 0.8 into 0.6. Additive ones leave it unchanged.
        Gpu.Gl.BlendFuncSeparate(
            BlendingFactor.SrcAlpha,
            adds ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha,
            BlendingFactor.Zero,
            adds ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha
        );
        program.Set(
            "uKind",
            new Vector4(
                material?.GetFloat("_Lit", adds ? 0 : 1) ?? 1,
                adds ? 0 : 1,
                system.Flat ? 1 : 0,
                material?.GetFloat("_Shine") ?? 0
            )
        );
        program.Set("uBillows", material?.GetFloat("_Billows") ?? 0);
        program.Set("uPictures", MathF.Max(material?.GetFloat("_Pictures") ?? 1, 1));
        Gpu.Bind(
            ShaderProgram.Unit("uPicture"),
            TextureBuffer.Of(material?.GetTexture("_MainTex") ?? (puff ??= MakePuff()))
        );
        sprites.Clear();
        system.Fill(sprites);
        // Has to come between filling and drawing, as it works on the sprites in the buffer.
        if (!Gpu.IsSoftware && material?.GetFloat("_Billows") > 0)
            cloudLight.Shade(sprites.All, Sky.ToSun, view.Ahead);
        sprites.Draw();
    }

    /// <summary>Paints a soft ball of smoke, used by particle systems without a texture.</summary>
    static ImageTexture MakePuff()
    {
        const int side = 64;
        ImageTexture made = new(side, side) { Repeat = false };
        for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++)
        {
            Vector2 at = new Vector2(x + 0.5f, y + 0.5f) / side * 2 - Vector2.One;
            // Grain shifts the edge by up to 0.25 either way, so that the ball's outline is
            // uneven.
            float edge = Maths.Clamp01(
                1 - at.Length() + (Grain(x * 2, y * 2) / 255f - 0.5f) * 0.5f
            );
            int i = (y * side + x) * 4;
            made.Pixels.AsSpan(i, 3).Fill((byte)(200 + Grain(x, y) / 5));
            // The last factor fades from radius 0.75 to 1. Without it, grain could leave an alpha
            // of about 39 at radius 1, and the outline would be cut off.
            made.Pixels[i + 3] = (byte)(
                255 * edge * edge * (3 - 2 * edge) * Maths.Clamp01((1 - at.Length()) * 4)
            );
        }
        return made;
    }

    /// <summary>Draws the glare of lamps. Each is compared with the scene's depth, so that it dims softly behind objects.</summary>
    static void DrawFlares(SceneTarget target)
    {
        sprites.Clear();
        foreach (Flare flare in Flare.All)
        {
            Vector3 toEye = view.Eye - flare.Position;
            float far = toEye.Length();
            float strength = flare.Brightness;
            // Glare falls off quickly beside the lamp's axis: at 60 degrees, 0.5 to the power of
            // 2.5 leaves about 18 percent, and from behind nothing.
            if (flare.Directional)
                strength *= MathF.Pow(
                    Maths.Clamp01(Vector3.Dot(flare.Object.Forward, toEye / MathF.Max(far, 0.01f))),
                    2.5f
                );
            if (
                strength < 0.01f
                || (view.LayerMask >> flare.Object.Layer & 1) == 0
                || !view.Sees(flare.Position, 0.1f)
            )
                continue;
            sprites.Add(
                new SpriteBuffer.Sprite
                {
                    Place = flare.Position + toEye / MathF.Max(far, 0.01f) * 0.12f,
                    // Glare arises in the eye, so it shrinks more slowly with distance than the lamp.
                    Size = flare.Size * (flare.Beam ? 1 : 1 + far * 0.045f),
                    Way = flare.Beam ? flare.Object.Forward : default,
                    Colour = new Vector4(flare.Colour.R, flare.Colour.G, flare.Colour.B, strength),
                }
            );
        }
        if (sprites.Count == 0 && Flare.All.Count == 0)
            return;
        ShaderProgram program = ShaderProgram.Get("flare", "flare");
        if (sprites.Count == 0)
        {
            // MayMake comes last because a yes uses up this frame's allowance for new shaders.
            if (program.IsWarm || !NewThingsCanWait || !MayMake())
                return;
            // No glare is in sight yet. Draw an invisible one, so that the driver compiles the shader before it is needed.
            sprites.Add(new SpriteBuffer.Sprite { Place = view.Eye + view.Ahead });
        }
        if (!program.Use())
            return;
        program.Set("uRight", new Vector4(view.Right, 0));
        program.Set("uUp", new Vector4(view.Up, 0));
        // The depth texture is read by the shader, so it must not be attached to the framebuffer
        // at the same time.
        target.Face(withDepth: false);
        Gpu.Bind(ShaderProgram.Unit("uDepth"), target.Depth);
        Gpu.Gl.Disable(EnableCap.DepthTest);
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Gl.Enable(EnableCap.Blend);
        // Sums don't depend on order, so flares need no sorting.
        Gpu.Gl.BlendFunc(BlendingFactor.One, BlendingFactor.One);
        sprites.Draw();
        Gpu.Gl.Enable(EnableCap.DepthTest);
        Gpu.Gl.Enable(EnableCap.CullFace);
        Gpu.Blend(false);
    }
}
