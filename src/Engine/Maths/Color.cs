/*
 * Computes with colours as plain values: each operation returns a new result and leaves its
 * operands alone. Channels are not limited to 0 to 1. The HSV conversions carry no opacity, so a
 * colour that passes through both comes back with A = 1.
 */
namespace Vostrane.Engine;

/// <summary>A colour with opacity, each channel usually 0 to 1, in the values that screens use (sRGB).</summary>
public record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    public readonly Color WithAlpha(float a) => this with { A = a };

    /// <summary>
    /// Scales opacity along with the other channels.
    /// </summary>
    public static Color operator *(Color c, float f) => new(c.R * f, c.G * f, c.B * f, c.A * f);

    public static Color Lerp(Color a, Color b, float t)
    {
        t = Maths.Clamp01(t);
        return new(
            a.R + (b.R - a.R) * t,
            a.G + (b.G - a.G) * t,
            a.B + (b.B - a.B) * t,
            a.A + (b.A - a.A) * t
        );
    }

    /// <summary>Reads a colour written as "#RRGGBB" or "#RRGGBBAA".</summary>
    public static Color Parse(string hex)
    {
        uint v = uint.Parse(
            hex.AsSpan().TrimStart('#'),
            System.Globalization.NumberStyles.HexNumber
        );
        // Without opacity digits, the value moves up one byte and becomes opaque: "#102030" gives
        // 0x102030FF.
        if (hex.TrimStart('#').Length <= 6)
            v = (v << 8) | 0xFF;
        return new(
            (v >> 24) / 255f,
            ((v >> 16) & 255) / 255f,
            ((v >> 8) & 255) / 255f,
            (v & 255) / 255f
        );
    }

    /// <summary>Hue, saturation and value, each 0 to 1.</summary>
    public readonly (float H, float S, float V) ToHsv()
    {
        float max = MathF.Max(R, MathF.Max(G, B));
        float span = max - MathF.Min(R, MathF.Min(G, B));
        // Counts in sixths of the colour circle from red. Hues between magenta and red come out
        // negative here and get 6 added below.
        float h =
            span == 0 ? 0
            : max == R ? (G - B) / span % 6
            : max == G ? (B - R) / span + 2
            : (R - G) / span + 4;
        return ((h < 0 ? h + 6 : h) / 6, max == 0 ? 0 : span / max, max);
    }

    public static Color FromHsv(float h, float s, float v)
    {
        float Part(float n)
        {
            // The distance around the circle decides how much is taken from v. For h = 1/3, s = v
            // = 1, the three calls give 0, 1, 0: green.
            float k = (n + h * 6) % 6;
            return v - v * s * Math.Clamp(MathF.Min(k, 4 - k), 0, 1);
        }
        return new(Part(5), Part(3), Part(1));
    }
}
