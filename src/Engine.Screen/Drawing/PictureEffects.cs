using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Colour grading of the picture: vignette, contrast and the like.</summary>
readonly record struct PictureEffects(
    float Glow,
    float Vignette,
    float Contrast,
    float Colourful,
    Vector3 Corners,
    float Brightness,
    float RadialBlur,
    float GlowsFrom
);
