using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

public static unsafe partial class Renderer
{
    static readonly SceneTarget?[] glows = new SceneTarget?[2];

    /// <summary>Brings a scene's picture to the window or a texture, with the effects on the whole picture.</summary>
    static void Finish(SceneTarget scene, RenderTexture? into, int x, int y, int width, int height)
    {
        Gpu.Gl.Disable(EnableCap.DepthTest);
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Blend(false);
        bool main = view.Camera == Camera.Main;
        bool glow = main && PostEffects.Bloom && PostEffects.BloomIntensity > 0;
        if (glow)
        {
            MakeGlow(scene);
            Mark("glow");
        }
        bool blurred = main && PostEffects.RadialBlur > 0;
        ShaderProgram post = ShaderProgram.Get(
            "cover",
            "post",
            (main ? "SMOOTH" : "") + (glow ? " GLOW" : "") + (blurred ? " RADIAL" : "")
        );
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, into?.Frame ?? 0);
        Gpu.Gl.Viewport(x, y, (uint)width, (uint)height);
        if (!post.Use())
            return;
        Gpu.Bind(ShaderProgram.Unit("uPicture"), scene.Picture);
        if (glow)
            Gpu.Bind(ShaderProgram.Unit("uGlow"), glows[0]!.Picture);
        post.Set(
            "uEffects",
            new Vector4(
                PostEffects.BloomIntensity * 1.6f,
                main ? PostEffects.Vignette : 0,
                main ? 1.06f + PostEffects.Contrast : 1,
                main ? 0.94f + PostEffects.Saturation : 1
            )
        );
        Color corner = PostEffects.VignetteColour;
        post.Set(
            "uTint",
            new Vector4(corner.R, corner.G, corner.B, main ? PostEffects.Brightness : 0)
        );
        post.Set(
            "uTexel",
            new Vector4(1f / scene.Width, 1f / scene.Height, 0, PostEffects.RadialBlur)
        );
        Gpu.Cover();
        Count(1);
    }

    /// <summary>Bright things in a quarter of the size, blurred both ways.</summary>
    static void MakeGlow(SceneTarget scene)
    {
        int width = Math.Max(scene.Width / 4, 1);
        int height = Math.Max(scene.Height / 4, 1);
        for (int i = 0; i < 2; i++)
            if (glows[i] is not { } old || !old.Fits(width, height))
                glows[i] = new SceneTarget(width, height, false);
        ShaderProgram bright = ShaderProgram.Get("cover", "bright");
        if (!bright.Use())
            return;
        bright.Set("uTexel", new Vector4(1f / scene.Width, 1f / scene.Height, 0, 0));
        bright.Set("uThreshold", Math.Clamp(PostEffects.BloomThreshold, 0, 0.99f));
        Pass(scene, glows[0]!);
        ShaderProgram blur = ShaderProgram.Get("cover", "blur");
        if (!blur.Use())
            return;
        for (int pass = 0; pass < 2; pass++)
        {
            float wide = pass == 0 ? 1 : 2.2f;
            blur.Set("uTexel", new Vector4(wide / width, 0, 0, 0));
            Pass(glows[0]!, glows[1]!);
            blur.Set("uTexel", new Vector4(0, wide / height, 0, 0));
            Pass(glows[1]!, glows[0]!);
        }
    }

    static void Pass(SceneTarget from, SceneTarget to)
    {
        to.Use();
        Gpu.Bind(ShaderProgram.Unit("uPicture"), from.Picture);
        Gpu.Cover();
        Count(1);
    }
}
