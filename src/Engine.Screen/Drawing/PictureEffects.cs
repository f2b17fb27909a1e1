using System.Numerics;

namespace Vostrane.Engine;

/// <summary>What is done to a picture's colours: those of its corners are tinted, and the others multiplied and moved.</summary>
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
