using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

public static unsafe partial class Renderer
{
    /// <summary>Brings a scene's picture to the window or a texture, with the effects on the whole picture.</summary>
    static void Finish(SceneTarget scene, RenderTexture? into, int x, int y, int width, int height)
    {
        Gpu.Gl.Disable(EnableCap.DepthTest);
        Gpu.Gl.Disable(EnableCap.CullFace);
        Gpu.Blend(false);
        bool main = view.Camera == Camera.Main;
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, into?.Frame ?? 0);
        Gpu.Gl.Viewport(x, y, (uint)width, (uint)height);
        bool scaled = scene.Width != width;
        ShaderProgram post = ShaderProgram.Get("cover", "post", scaled ? "SHARPEN" : "");
        post.Use();
        Gpu.Bind(ShaderProgram.Unit("uPicture"), scene.Picture);
        Gpu.Bind(
            ShaderProgram.Unit("uGlow"),
            TextureBuffer.Of(black ??= ImageTexture.OfColour(Color.Black))
        );
        post.Set(
            "uEffects",
            new Vector4(
                0,
                main ? PostEffects.Vignette : 0,
                main ? 1 + PostEffects.Contrast : 1,
                main ? 1 + PostEffects.Saturation : 1
            )
        );
        Color corner = PostEffects.VignetteColour;
        post.Set(
            "uTint",
            new Vector4(corner.R, corner.G, corner.B, main ? PostEffects.Brightness : 0)
        );
        post.Set("uTexel", new Vector4(1f / scene.Width, 1f / scene.Height, 0.5f, 0));
        Gpu.Cover();
        Count(1);
    }

    static ImageTexture? black;
}
