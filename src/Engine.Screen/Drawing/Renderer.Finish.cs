using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

public static unsafe partial class Renderer
{
    /// <summary>
    /// Render targets for bloom, by index: 0 and 1 hold the finished glow, in turn from frame to frame; 3 holds the bright
    /// parts of the scene, 2 the same parts blurred in one direction, and 4 blurred in both.
    /// </summary>
    static readonly SceneTarget?[] glowPictures = new SceneTarget?[5];
    static readonly SceneTarget?[] blurred = new SceneTarget?[2];
    static readonly SceneTarget?[] panned = new SceneTarget?[2];

    /// <summary>The player's view, or a still image while a frame of that is drawn.</summary>
    static FullPicture full = new();

    /// <summary>
    /// Copies a finished scene to the window or a texture. The player's view also gets the effects on the whole frame.
    /// </summary>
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
        bool glows = PostEffects.Bloom && PostEffects.BloomIntensity > 0;
        float threshold = Math.Clamp(PostEffects.BloomThreshold, 0, 0.99f);
        SceneTarget? glow = null;
        if (glows && !WindowPicture.CanGather)
        {
            glow = MakeGlow(scene, threshold);
            Mark("glow");
        }
        // Colours are less saturated in the dark, as they are for the eye.
        float dusk = 0.2f * MathF.Min(values.Bounce.W, 1);
        Color corner = PostEffects.VignetteColour;
        full.Add(
            scene,
            LookThroughLens(scene, Expose(scene)),
            glow,
            new PictureEffects(
                glows ? PostEffects.BloomIntensity * 1.6f : 0,
                PostEffects.Vignette,
                1.06f + PostEffects.Contrast,
                0.94f - dusk + PostEffects.Saturation,
                new Vector3(corner.R, corner.G, corner.B),
                PostEffects.Brightness,
                PostEffects.RadialBlur,
                // The film curve is applied on graphics cards only: the code that draws by processor has none.
                Gpu.IsSoftware
                    ? 0
                    : 0.42f - 0.34f * MathF.Min(values.Bounce.W, 1),
                threshold
            ),
            view,
            width,
            height,
            x,
            y
        );
    }

    /// <summary>Motion blur: blurs what moves past the camera while the shutter is open.</summary>
    static SceneTarget Expose(SceneTarget scene)
    {
        if (PostEffects.Exposure is not { } exposure || view.Slope == 0)
            return scene;
        ShaderProgram pan = ShaderProgram.Get("cover", "pan");
        if (!pan.Use())
            return scene;
        ref SceneTarget? seen = ref panned[full.Parity];
        if (seen?.Fits(scene.Width, scene.Height) != true)
            seen = new SceneTarget(scene.Width, scene.Height, false);
        Gpu.Bind(ShaderProgram.Unit("uDepth"), scene.Depth);
        exposure.Tell(pan, view, ToHeights(0.05f), full.Shift.X + 0.5f);
        Pass(scene, seen);
        return seen;
    }

    /// <summary>
    /// Returns a matrix for comparing world positions with the texture of the ground's heights. X and Z of the result are the
    /// place in the texture, and Y is the height in the texture's own scale.
    /// </summary>
    /// <param name="higher">
    /// Metres by which the ground counts as higher than it is: at least 5 cm, because imprecise depths would often put its
    /// own pixels above it.
    /// </param>
    internal static Matrix4x4 ToHeights(float higher)
    {
        if (values.Land.X == 0)
            return Matrix4x4.CreateScale(0) with { M42 = 2, M44 = 1 };
        float side = 1 / (values.Land.Z * values.Land.Y);
        float span = MathF.Max(values.Heights.Y, 0.001f);
        return Matrix4x4.CreateScale(side, 1 / span, side)
            * Matrix4x4.CreateTranslation(
                0.5f / values.Land.Y,
                -(values.Heights.X + higher) / span,
                0.5f / values.Land.Y
            );
    }

    /// <summary>Depth of field: blurs a picture of the scene as a camera with a sensor 24 mm high would.</summary>
    static SceneTarget LookThroughLens(SceneTarget scene, SceneTarget picture)
    {
        if (!PostEffects.DepthOfField)
            return picture;
        ShaderProgram lens = ShaderProgram.Get("cover", "lens");
        if (!lens.Use())
            return picture;
        ref SceneTarget? seen = ref blurred[full.Parity];
        if (seen?.Fits(scene.Width, scene.Height) != true)
            seen = new SceneTarget(scene.Width, scene.Height, false);
        Gpu.Bind(ShaderProgram.Unit("uDepth"), scene.Depth);
        float focal = PostEffects.FocalLength / 1000;
        lens.Set("uRange", new Vector2(view.Near, view.Far));
        Vector2 focus = PostEffects.AutoFocus
            ? PostEffects.InFocus ?? Vector2.Zero
            : new Vector2(MathF.Max(PostEffects.FocusDistance, focal * 2));
        lens.Set(
            "uLens",
            new Vector3(focus, focal * focal / MathF.Max(PostEffects.Aperture, 0.5f) / 0.024f)
        );
        lens.Set(
            "uTexel",
            new Vector4(1f / scene.Width, 1f / scene.Height, full.Shift.X + 0.5f, 0)
        );
        Pass(picture, seen);
        return seen;
    }

    /// <summary>
    /// Bloom: the bright parts of a scene at a quarter of its size, blurred at an eighth; null until its shaders are
    /// compiled.
    /// </summary>
    static SceneTarget? MakeGlow(SceneTarget scene, float threshold)
    {
        for (int i = 0; i < glowPictures.Length; i++)
        {
            int part = i == 3 ? 4 : 8;
            int width = Math.Max(scene.Width / part, 1);
            int height = Math.Max(scene.Height / part, 1);
            if (glowPictures[i] is not { } old || !old.Fits(width, height))
                glowPictures[i] = new SceneTarget(width, height, false);
        }
        SceneTarget glow = glowPictures[full.Parity]!;
        ShaderProgram bright = ShaderProgram.Get("cover", "bright");
        if (!bright.Use())
            return null;
        bright.Set("uTexel", new Vector4(1f / scene.Width, 1f / scene.Height, 0, 0));
        bright.Set("uThreshold", threshold);
        Pass(scene, glowPictures[3]!);
        ShaderProgram blur = ShaderProgram.Get("cover", "blur");
        if (!blur.Use())
            return null;
        blur.Set("uTexel", new Vector4(1.1f / glow.Width, 0, 0, 0));
        Pass(glowPictures[3]!, glowPictures[2]!);
        bool showsShafts = PrepareShafts(scene, out ShaderProgram shafts);
        if (!blur.Use())
            return null;
        blur.Set("uTexel", new Vector4(0, 1.1f / glow.Height, 0, 0));
        Pass(glowPictures[2]!, showsShafts ? glowPictures[4]! : glow);
        if (showsShafts && shafts.Use())
            Pass(glowPictures[4]!, glow);
        return glow;
    }

    /// <summary>
    /// Sets up the shader for shafts of light. Returns false if the camera doesn't look towards the sun or moon, or if the
    /// shader isn't compiled yet.
    /// </summary>
    static bool PrepareShafts(SceneTarget scene, out ShaderProgram shafts)
    {
        shafts = ShaderProgram.Get("cover", "shafts");
        Vector3 toSun = values.ToSun.AsVector3();
        Vector3 sun = values.Sun.AsVector3();
        float ahead = Vector3.Dot(toSun, view.Ahead);
        // The shafts fade out before the sun is so far beside the view that its place in the picture can't be calculated.
        float strength = Maths.Clamp01((ahead - 0.45f) * 4);
        if (strength == 0 || view.Slope == 0 || sun == default || !shafts.Use())
            return false;
        Vector2 place =
            new Vector2(Vector3.Dot(toSun, view.Right) / view.Aspect, Vector3.Dot(toSun, view.Up))
            / (ahead * view.Slope);
        Gpu.Bind(ShaderProgram.Unit("uDepth"), scene.Depth);
        shafts.Set("uSource", new Vector4(place / 2 + new Vector2(0.5f), view.Aspect, 0));
        Vector3 colour = sun / MathF.Max(sun.X, MathF.Max(sun.Y, sun.Z));
        float night = MathF.Min(values.Bounce.W, 1);
        shafts.Set("uShine", new Vector4(colour * ((0.42f - 0.30f * night) * strength), 0));
        return true;
    }

    static void Pass(SceneTarget from, SceneTarget to)
    {
        to.Use();
        Gpu.Bind(ShaderProgram.Unit("uPicture"), from.Picture);
        Gpu.Cover();
        Count(1);
    }
}
