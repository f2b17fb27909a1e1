using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A key of the keyboard or a gamepad's button, drawn small beside what it does.</summary>
static class KeyCap
{
    public const float Height = 28;
    const float FontSize = 17;

    public static float Width(string key) =>
        MathF.Max(Height, Shaper.Shape(key, Fonts.SemiBold, FontSize).Width + 18);

    /// <summary>Paints a key, such as "Enter", as a small box with its name.</summary>
    /// <param name="x">The box's left edge.</param>
    /// <param name="middle">The height of the box's middle on the canvas.</param>
    /// <param name="key">The name of the key or button.</param>
    /// <param name="ink">The colour of the name and the outline.</param>
    public static void Paint(Painter painter, float x, float middle, string key, SKColor ink)
    {
        Rect cap = new(x, middle - Height / 2, Width(key), Height);
        float corner = Input.PadWasLast ? Height / 2 : 6;
        painter.Box(cap, corner, new SKColor(0, 0, 0, 70));
        painter.Edge(cap, corner, ink.WithAlpha(90), 1.5f);
        painter.Label(key, Fonts.SemiBold, FontSize, cap, Align.Centre, ink.WithAlpha(225));
    }
}
