using System.Numerics;

namespace Vostrane.Engine;

/// <summary>The line at a menu's foot that says which key does what, or which button while a gamepad is used.</summary>
public sealed class KeyHints : Widget
{
    const float Between = 30;
    const float Beside = 10;

    readonly List<(string Key, string Pad, string What)> hints = [];

    /// <summary>
    /// Adds a hint: a key, the gamepad's button for the same action, and what they do. If the key or button is empty, the
    /// hint is hidden while that device is used.
    /// </summary>
    public KeyHints Add(string key, string pad, string what)
    {
        hints.Add((key, pad, what));
        Area.Invalidate();
        return this;
    }

    static float WidthOf(string key, string what) =>
        key == ""
            ? 0
            : KeyCap.Width(key)
                + Beside
                + Shaper.Shape(what, Fonts.Medium, Look.Of(TextStyle.Caption).Size).Width
                + Between;

    float Width(bool pad)
    {
        float sum = -Between;
        foreach ((string key, string button, string what) in hints)
            sum += WidthOf(pad ? button : key, what);
        return MathF.Max(0, sum);
    }

    internal override Vector2 Measure(float width) =>
        new(MathF.Max(Width(false), Width(true)), KeyCap.Height);

    internal override void Paint(Painter painter)
    {
        bool pad = Input.PadWasLast;
        Rect r = Area.Rect;
        float width = Width(pad);
        float x = r.Right - width;
        // A dark box keeps the hints readable over any scene.
        painter.Box(
            new Rect(x - 10, r.Y - 5, width + 20, r.Height + 10),
            Look.SmallCorner + 2,
            Look.Charcoal.WithAlpha(120)
        );
        foreach ((string key, string button, string what) in hints)
        {
            string cap = pad ? button : key;
            if (cap == "")
                continue;
            KeyCap.Paint(painter, x, r.Centre.Y, cap, Look.White);
            float text = x + KeyCap.Width(cap) + Beside;
            painter.Label(
                what,
                Fonts.Medium,
                Look.Of(TextStyle.Caption).Size,
                new Rect(text, r.Y, r.Right - text, r.Height),
                Align.Start,
                Look.Mix(Look.Quiet, Look.White, 0.5f)
            );
            x += WidthOf(cap, what);
        }
    }
}
