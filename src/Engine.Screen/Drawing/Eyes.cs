using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Imitates how eyes adapt to the shade of a wood or gorge within a second or two: by day the exposure rises there.
/// </summary>
sealed class Eyes
{
    /// <summary>Factor by which the image gets brighter where no sunlight reaches the ground.</summary>
    const float InShade = 2.3f;

    /// <summary>
    /// The same factor in photos, and where sunlit land lies beyond the shade: brighter, it would be white.
    /// </summary>
    const float InShadeBeforeSun = 1.45f;

    /// <summary>Time in seconds in which eyes adapt to most of a change.</summary>
    const float Slowness = 0.9f;

    /// <summary>
    /// If the camera has moved farther than this in a frame, in metres, it has jumped. Eyes are then fully adapted at once.
    /// </summary>
    const float Cut = 15;

    Vector3? before;

    /// <summary>
    /// The factor by which the image is brightened, like wider pupils let in more light: 1 in full sun, more in the shade.
    /// </summary>
    public float Width { get; private set; } = 1;

    public void Look(View view, TerrainRenderer? ground)
    {
        if (ground is null || !Renderer.EyesAdapt || Sky.Stars > 0)
        {
            (Width, before) = (1, null);
            return;
        }
        Vector2 ahead = Vector2.Normalize(new Vector2(view.Ahead.X, view.Ahead.Z + 1e-4f));
        Vector2 right = new(ahead.Y, -ahead.X);
        Vector2 eye = new(view.Eye.X, view.Eye.Z);
        float sun = 0;
        foreach (float far in (ReadOnlySpan<float>)[6, 14, 26])
            for (int side = -1; side <= 1; side++)
                sun += ground.SunAround(eye + far * (ahead + right * (side * 0.5f))) / 9;
        // How sunny the ground ahead is, from 0 to 1. Small values are reduced further below, so that a few sunny spots
        // hardly change the exposure.
        float share = Maths.Clamp01(sun * 1.4f);
        // Bright fog dazzles even in the shade, so the exposure rises less.
        float haze = Sky.FogDensity * 300;
        float beyond = 0;
        foreach (float far in (ReadOnlySpan<float>)[50, 80, 120])
            for (int side = -1; side <= 1; side++)
                beyond += ground.SunAround(eye + far * (ahead + right * (side * 0.4f))) / 9;
        float inShade = Renderer.KeepsPlantsWhole
            ? InShadeBeforeSun
            : float.Lerp(InShade, InShadeBeforeSun, Maths.Clamp01(beyond * 1.6f));
        float most = 1 + (inShade - 1) / (1 + haze * haze);
        float wanted = float.Lerp(most, 1, share * (0.4f + 0.6f * share));
        bool isCut = before is not { } last || Vector3.Distance(last, view.Eye) > Cut;
        Width = isCut ? wanted : float.Lerp(wanted, Width, MathF.Exp(-Clock.RealDelta / Slowness));
        before = view.Eye;
    }
}
