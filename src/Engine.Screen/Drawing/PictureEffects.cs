using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Settings for the effects on the finished frame: bloom, vignette, contrast and the like.</summary>
readonly record struct PictureEffects(
    float Glow,
    float Vignette,
    float Contrast,
    float Colourful,
    Vector3 Corners,
    float Brightness,
    float RadialBlur,
    float FilmCurve,
    float GlowsFrom
);
