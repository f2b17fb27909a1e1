using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Ambient occlusion on graphics cards: darkens gaps, folds and the places where things touch the ground, by the depths of the
/// picture. Sky, water and what is transparent come later and stay as they are.
/// </summary>
sealed class AmbientOcclusion
{
    /// <summary>Share of its light that a point loses which sees nothing of the sky.</summary>
    const float Strength = 0.85f;

    /// <summary>Share of that which is left where haze lies before everything.</summary>
    const float InHaze = 0.35f;

    SceneTarget? shades;

    /// <summary>Darkens a scene. "turn" differs from frame to frame, so that several together show no pattern.</summary>
    public void Draw(SceneTarget scene, View view, float turn)
    {
        ShaderProgram occlusion = ShaderProgram.Get("cover", "occlusion");
        ShaderProgram occluded = ShaderProgram.Get("cover", "occluded");
        if (view.Slope == 0 || !occlusion.Use() || !occluded.Use())
            return;
        int width = Math.Max(scene.Width / 2, 1);
        int height = Math.Max(scene.Height / 2, 1);
        if (shades?.Fits(width, height) != true)
            shades = new SceneTarget(width, height, false);
        Gpu.Gl.Disable(EnableCap.DepthTest);
        Gpu.Gl.Disable(EnableCap.CullFace);
        occlusion.Use();
        Gpu.Bind(ShaderProgram.Unit("uDepth"), scene.Depth);
        occlusion.Set(
            "uLens",
            new Vector4(view.Slope, view.Slope * view.Aspect, view.Near, view.Far)
        );
        occlusion.Set("uTexel", new Vector4(1f / scene.Width, 1f / scene.Height, turn, 0));
        shades.Use();
        Gpu.Cover();
        occluded.Use();
        Gpu.Bind(ShaderProgram.Unit("uPicture"), shades.Picture);
        occluded.Set("uShade", new Vector2(Strength, InHaze));
        scene.Use(false);
        Gpu.Multiply();
        Gpu.Cover();
        Gpu.Blend(false);
        Renderer.Count(2);
        Gpu.Gl.Enable(EnableCap.DepthTest);
        Gpu.Gl.Enable(EnableCap.CullFace);
    }
}
