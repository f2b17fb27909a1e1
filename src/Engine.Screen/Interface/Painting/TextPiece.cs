using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// A part of a laid-out text with the same style: letters or an icon, positioned relative to the text's upper left corner.
/// </summary>
readonly record struct TextPiece(
    Line Line,
    Sprite? Sprite,
    float X,
    float Baseline,
    float Size,
    float LineWidth,
    SKColor? Colour,
    bool Struck
);
