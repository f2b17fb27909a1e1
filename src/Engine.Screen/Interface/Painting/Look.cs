/*
 * Holds the interface's fixed measures and colours, and translates the engine's tones, text styles
 * and colours into the values that Skia paints with. The overloads of Of are chosen by the type of
 * their argument; an enum value without a case of its own gets a plain default instead of an
 * error. The methods keep no state.
 */
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>The interface's style: all colours, sizes and durations. Sizes are in canvas units: pixels at 1920 x 1080.</summary>
static class Look
{
    public const float Corner = 12;
    public const float SmallCorner = 8;
    public const float Gap = 12;
    public const float Padding = 24;
    public const float ControlHeight = 56;
    public const float Motion = 0.14f;

    public static readonly SKColor White = new(246, 247, 248);
    public static readonly SKColor Quiet = new(158, 167, 177);
    public static readonly SKColor Accent = new(255, 140, 36);
    public static readonly SKColor AccentLight = new(255, 168, 74);
    public static readonly SKColor AccentDark = new(236, 108, 14);
    public static readonly SKColor Ink = new(30, 16, 4);
    public static readonly SKColor Good = new(98, 211, 146);
    public static readonly SKColor Warning = new(255, 209, 72);
    public static readonly SKColor Bad = new(255, 98, 84);
    public static readonly SKColor Charcoal = new(24, 28, 33);
    public static readonly SKColor CharcoalLight = new(42, 48, 56);
    public static readonly SKColor Button = new(57, 64, 73, 240);

    public static SKColor Of(Tone tone) =>
        tone switch
        {
            Tone.Quiet => Quiet,
            Tone.Accent => Accent,
            Tone.OnAccent => Ink,
            Tone.Good => Good,
            Tone.Warning => Warning,
            Tone.Bad => Bad,
            _ => White,
        };

    /// <summary>
    /// An unlisted style gets size 23 in the regular face, the same size as Strong, so these two
    /// differ only in weight.
    /// </summary>
    public static (float Size, SKTypeface Face) Of(TextStyle style) =>
        style switch
        {
            TextStyle.Small => (20, Fonts.Regular),
            TextStyle.Caption => (18, Fonts.Medium),
            TextStyle.Strong => (23, Fonts.SemiBold),
            TextStyle.Heading => (30, Fonts.SemiBold),
            TextStyle.Title => (46, Fonts.Bold),
            TextStyle.Display => (78, Fonts.Bold),
            TextStyle.Figure => (44, Fonts.SemiBold),
            TextStyle.BigFigure => (92, Fonts.Bold),
            _ => (23, Fonts.Regular),
        };

    public static SKColor Of(Color c) => new(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));

    /// <summary>
    /// Clamps before scaling, so that the cast can't overflow: 1.5 gives 255, and 0.5 gives 127.5,
    /// which is rounded to 128.
    /// </summary>
    static byte Byte(float part) => (byte)MathF.Round(Maths.Clamp01(part) * 255);

    /// <summary>
    /// Blends each channel, alpha included, from a at t = 0 to b at t = 1. Fractions are cut off:
    /// 36 to 14 at 0.25 is 30.5 and gives 30. As t isn't clamped, callers must keep it within 0 to
    /// 1.
    /// </summary>
    public static SKColor Mix(SKColor a, SKColor b, float t) =>
        new(
            (byte)(a.Red + (b.Red - a.Red) * t),
            (byte)(a.Green + (b.Green - a.Green) * t),
            (byte)(a.Blue + (b.Blue - a.Blue) * t),
            (byte)(a.Alpha + (b.Alpha - a.Alpha) * t)
        );
}
