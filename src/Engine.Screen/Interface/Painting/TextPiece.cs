using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// A piece of a laid-out text that is painted in one go: an icon, or letters of the same size and colour. X and Baseline are
/// its position, from the text's upper left corner.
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
