using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A part of a laid-out text with one look: letters or an icon, placed from the text's upper left corner.</summary>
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
