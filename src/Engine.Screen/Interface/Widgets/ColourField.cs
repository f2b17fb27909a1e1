using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// A field with all shades of one hue, to choose one: paler to the left, darker downwards. For the arrow keys, Enter picks the
/// mark up and puts it down again; otherwise they lead past the field to the next control.
/// </summary>
public sealed class ColourField : Selectable
{
    /// <summary>How far an arrow key moves the mark of the chosen shade, as a fraction of the field's size.</summary>
    const float Step = 0.04f;

    [NotCopied]
    readonly Gradient across = new();

    [NotCopied]
    readonly Gradient down = new();

    /// <summary>Raised when the player has chosen another shade.</summary>
    public event Action? Changed;

    /// <summary>The hue of all shades in the field, from 0 to 1 around the colour circle.</summary>
    public float Hue { get; set; }

    /// <summary>Whether the arrow keys move the mark.</summary>
    bool isPickedUp;

    /// <summary>Says beside the key that puts the mark down what it does, while the arrow keys move it.</summary>
    public string Done { get; set; } = "";

    public float Saturation { get; private set; }

    public float Brightness { get; private set; }

    /// <summary>Changes the chosen shade without raising an event.</summary>
    public void SetSilently(float saturation, float brightness) =>
        (Saturation, Brightness) = (Maths.Clamp01(saturation), Maths.Clamp01(brightness));

    void Choose(float saturation, float brightness)
    {
        (float, float) before = (Saturation, Brightness);
        SetSilently(saturation, brightness);
        if (before != (Saturation, Brightness))
            Changed?.Invoke();
    }

    internal override bool KeepsDrags => true;

    internal override void BeginPress(Vector2 at)
    {
        base.BeginPress(at);
        Drag(at);
    }

    internal override void Drag(Vector2 at)
    {
        Rect r = Area.Rect;
        Choose((at.X - r.X) / r.Width, (r.Bottom - at.Y) / r.Height);
    }

    internal override void EndPress(bool inside)
    {
        Interface.Tell(this);
        IsHeld = false;
    }

    internal override void Submit() => isPickedUp = !isPickedUp;

    internal override void LoseFocus() => isPickedUp = false;

    internal override bool Steer(int x, int y)
    {
        if (isPickedUp)
            Choose(Saturation + x * Step, Brightness - y * Step);
        return isPickedUp;
    }

    internal override Vector2 Measure(float width) => new(300, 210);

    internal override void Paint(Painter painter)
    {
        (float hover, float press, float focus) = Feel();
        if (!Interactable || !painter.Usable)
            painter.Alpha *= 0.4f;
        Rect r = Area.Rect;
        Color pure = Color.FromHsv(Hue, 1, 1);
        painter.Mix(pure.GetHashCode());
        painter.Box(r, Look.SmallCorner, across.Through(r, [Color.White, pure]));
        painter.Box(r, Look.SmallCorner, down.For(r, SKColors.Transparent, SKColors.Black));
        Ring(painter, r, Look.SmallCorner, focus);
        Vector2 mark = new(r.X + r.Width * Saturation, r.Bottom - r.Height * Brightness);
        float size = 12 + 1.5f * hover + 2 * press + (isPickedUp ? 6 : 0);
        painter.Circle(mark, size, Look.Of(Color.FromHsv(Hue, Saturation, Brightness)));
        painter.Ring(mark, size, new SKColor(0, 0, 0, 120), 7);
        painter.Ring(mark, size, SKColors.White, 4);
        if (isPickedUp)
            PaintHint(painter, r);
    }

    void PaintHint(Painter painter, Rect r)
    {
        const float height = KeyCap.Height + 10;
        string key = Input.PadWasLast ? "A" : "Enter";
        float font = Look.Of(TextStyle.Caption).Size;
        float words = Shaper.Shape(Done, Fonts.Medium, font).Width;
        Rect box = new(r.X + 6, r.Y + 6, KeyCap.Width(key) + words + 26, height);
        painter.Box(box, Look.SmallCorner, Look.Charcoal.WithAlpha(200));
        KeyCap.Paint(painter, box.X + 6, box.Centre.Y, key, Look.White);
        float left = box.X + KeyCap.Width(key) + 14;
        painter.Label(
            Done,
            Fonts.Medium,
            font,
            new Rect(left, box.Y, box.Right - left, height),
            Align.Start,
            Look.White
        );
    }
}
