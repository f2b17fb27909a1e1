using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

public static unsafe partial class Renderer
{
    static readonly SceneTarget?[] glows = new SceneTarget?[3];
    static SceneTarget? blurred;
    static readonly FullPicture full = new();

    /// <summary>Brings a scene's picture to the window or a texture; the player's view with the effects on the whole picture.</summary>
    static void Finish(
        SceneTarget scene,
        uint frame,
        bool fromTop,
        int x,
        int y,
        int width,
        int height
    )
    {
        Gpu.Gl.Disable(EnableCap.DepthTest);
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Blend(false);
        if (!view.IsMain)
        {
            ShaderProgram post = ShaderProgram.Get("cover", "post");
            if (!post.Use())
                return;
            Gpu.Aim(frame);
            Gpu.Gl.Viewport(x, y, (uint)width, (uint)height);
            Gpu.Bind(ShaderProgram.Unit("uPicture"), scene.Picture);
            post.Set("uTurned", fromTop ? -1f : 1f);
            Gpu.Cover();
            Count(1);
            return;
        }
        bool glow = PostEffects.Bloom && PostEffects.BloomIntensity > 0;
        if (glow)
        {
            MakeGlow(scene);
            Mark("glow");
        }
        SceneTarget seen = PostEffects.DepthOfField ? LookThroughLens(scene) : scene;
        int effects = (glow ? 1 : 0) + (PostEffects.RadialBlur > 0 ? 2 : 0);
        // The program that blurs does for a sharp picture too, until there is time to make that one's own.
        if (
            ShaderProgram.Find("sample", "sample", finishes[effects]) is null
            && ShaderProgram.Find("sample", "sample", finishes[effects | 2]) is not null
            && !MayMake()
        )
            effects |= 2;
        ShaderProgram sample = ShaderProgram.Get("sample", "sample", finishes[effects]);
        if (!sample.Use())
            return;
        if (glow)
            Gpu.Bind(ShaderProgram.Unit("uGlow"), glows[0]!.Picture);
        // In the dark eyes see less colour.
        float dusk = 0.2f * MathF.Min(values.Bounce.W, 1);
        sample.Set(
            "uEffects",
            new Vector4(
                PostEffects.BloomIntensity * 1.6f,
                PostEffects.Vignette,
                1.06f + PostEffects.Contrast,
                0.94f - dusk + PostEffects.Saturation
            )
        );
        Color corner = PostEffects.VignetteColour;
        sample.Set("uTint", new Vector4(corner.R, corner.G, corner.B, PostEffects.Brightness));
        sample.Set(
            "uTexel",
            new Vector4(1f / scene.Width, 1f / scene.Height, 0, PostEffects.RadialBlur)
        );
        full.Add(sample, seen, scene.Depth, view, width, height, x, y);
    }

    static readonly string[] finishes = ["", "GLOW", "RADIAL", "GLOW RADIAL"];

    /// <summary>Blurs as a camera with a picture 24 mm high does.</summary>
    static SceneTarget LookThroughLens(SceneTarget scene)
    {
        ShaderProgram lens = ShaderProgram.Get("cover", "lens");
        if (!lens.Use())
            return scene;
        if (blurred is not { } old || !old.Fits(scene.Width, scene.Height))
            blurred = new SceneTarget(scene.Width, scene.Height, false);
        Gpu.Bind(ShaderProgram.Unit("uDepth"), scene.Depth);
        float focal = PostEffects.FocalLength / 1000;
        lens.Set("uRange", new Vector2(view.Near, view.Far));
        lens.Set(
            "uLens",
            new Vector2(
                PostEffects.AutoFocus ? 0 : MathF.Max(PostEffects.FocusDistance, focal * 2),
                focal * focal / MathF.Max(PostEffects.Aperture, 0.5f) / 0.024f
            )
        );
        lens.Set("uTexel", new Vector4(1f / scene.Width, 1f / scene.Height, 0, 0));
        Pass(scene, blurred);
        return blurred;
    }

    /// <summary>Bright things in a quarter of the size, blurred both ways in an eighth.</summary>
    static void MakeGlow(SceneTarget scene)
    {
        for (int i = 0; i < 3; i++)
        {
            int part = i == 2 ? 4 : 8;
            int width = Math.Max(scene.Width / part, 1);
            int height = Math.Max(scene.Height / part, 1);
            if (glows[i] is not { } old || !old.Fits(width, height))
                glows[i] = new SceneTarget(width, height, false);
        }
        ShaderProgram bright = ShaderProgram.Get("cover", "bright");
        if (!bright.Use())
            return;
        bright.Set("uTexel", new Vector4(1f / scene.Width, 1f / scene.Height, 0, 0));
        bright.Set("uThreshold", Math.Clamp(PostEffects.BloomThreshold, 0, 0.99f));
        Pass(scene, glows[2]!);
        ShaderProgram blur = ShaderProgram.Get("cover", "blur");
        if (!blur.Use())
            return;
        blur.Set("uTexel", new Vector4(1.1f / glows[0]!.Width, 0, 0, 0));
        Pass(glows[2]!, glows[1]!);
        blur.Set("uTexel", new Vector4(0, 1.1f / glows[0]!.Height, 0, 0));
        Pass(glows[1]!, glows[0]!);
    }

    static void Pass(SceneTarget from, SceneTarget to)
    {
        to.Use();
        Gpu.Bind(ShaderProgram.Unit("uPicture"), from.Picture);
        Gpu.Cover();
        Count(1);
    }
}
