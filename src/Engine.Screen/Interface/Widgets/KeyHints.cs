using System.Numerics;

namespace Vostrane.Engine;

/// <summary>The line at a menu's foot that says which key does what, or what does it on the gamepad or mouse in use.</summary>
public sealed class KeyHints : Widget
{
    const float Between = 30;
    const float Beside = 10;

    readonly List<(string Key, string Pad, string Mouse, string What, Func<bool>? When)> hints = [];

    /// <summary>
    /// Adds a hint: a key, the gamepad's button for the same action, and what they do. If the key or button is empty, the
    /// hint is hidden while that device is used.
    /// </summary>
    /// <param name="mouse">What the player does with the mouse instead; null if he needs the key.</param>
    /// <param name="when">Whether the key works at present; null if it always does.</param>
    public KeyHints Add(
        string key,
        string pad,
        string what,
        string? mouse = null,
        Func<bool>? when = null
    )
    {
        hints.Add((key, pad, mouse ?? key, what, when));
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

    enum Device
    {
        Keys,
        Pad,
        Mouse,
    }

    static Device InUse =>
        Input.PadWasLast ? Device.Pad
        : Input.KeysWereLast ? Device.Keys
        : Device.Mouse;

    static string CapOf(
        (string Key, string Pad, string Mouse, string, Func<bool>?) hint,
        Device device
    ) =>
        device switch
        {
            Device.Pad => hint.Pad,
            Device.Mouse => hint.Mouse,
            _ => hint.Key,
        };

    float Width(Device device, bool now)
    {
        float sum = -Between;
        foreach (var hint in hints)
            if (!now || hint.When is null || hint.When())
                sum += WidthOf(CapOf(hint, device), hint.What);
        return MathF.Max(0, sum);
    }

    /// <summary>The size with all hints, so that those which come and go need no new layout.</summary>
    internal override Vector2 Measure(float width) =>
        new(Enum.GetValues<Device>().Max(device => Width(device, false)), KeyCap.Height);

    internal override void Paint(Painter painter)
    {
        Device device = InUse;
        Rect r = Area.Rect;
        float width = Width(device, true);
        if (width == 0)
            return;
        float x = r.Right - width;
        // A dark box keeps the hints readable over any scene.
        painter.Box(
            new Rect(x - 10, r.Y - 5, width + 20, r.Height + 10),
            Look.SmallCorner + 2,
            Look.Charcoal.WithAlpha(120)
        );
        foreach (var hint in hints)
        {
            (string cap, string what) = (CapOf(hint, device), hint.What);
            if (cap == "" || hint.When is { } when && !when())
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
