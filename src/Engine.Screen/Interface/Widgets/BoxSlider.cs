using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A knob on a field of three columns and three rows, such as a gear lever.</summary>
public sealed class BoxSlider : Selectable
{
    public BoxSlider() => Reach = false;

    const int Last = 2;

    int x = 1;
    int y = 1;

    [NotCopied]
    Vector2 shown = new(1);

    /// <summary>Raised when the player moves the knob, with its new column and row, counted from the lower left.</summary>
    public event Action<float, float>? Changed;

    /// <summary>Names of the nine positions, row by row from the top; empty for positions without a gear.</summary>
    public string[] Places { get; set; } = new string[9];

    public int X
    {
        get => x;
        set => Set(value, y);
    }

    public int Y
    {
        get => y;
        set => Set(x, value);
    }

    void Set(int toX, int toY)
    {
        (toX, toY) = (Math.Clamp(toX, 0, Last), Math.Clamp(toY, 0, Last));
        if ((toX, toY) == (x, y))
            return;
        (x, y) = (toX, toY);
        Changed?.Invoke(x, y);
    }

    /// <summary>
    /// Moves the knob to a column and row, counted from 0 at the lower left, without raising <see cref="Changed"/>.
    /// </summary>
    public void SetSilently(int toX, int toY) =>
        (x, y) = (Math.Clamp(toX, 0, Last), Math.Clamp(toY, 0, Last));

    internal override bool KeepsDrags => true;

    internal override void BeginPress(Vector2 at)
    {
        base.BeginPress(at);
        Drag(at);
    }

    internal override void Drag(Vector2 at)
    {
        Rect r = Area.Rect;
        int toX = (int)((at.X - r.X) / r.Width * 3);
        int toY = Last - (int)((at.Y - r.Y) / r.Height * 3);
        // To change columns, the lever has to pass the middle row, as in a real gear gate.
        if (toX != x && toY != 1 && y != 1)
            Set(x, 1);
        Set(toX, toY);
    }

    internal override void EndPress(bool inside) => IsHeld = false;

    internal override Vector2 Measure(float width) => new(210, 230);

    internal override void Paint(Painter painter)
    {
        (float hover, float press, _) = Feel();
        Rect r = Area.Rect;
        painter.Box(r, 26, new SKColor(14, 17, 20, 150));
        painter.Edge(r, 26, new SKColor(255, 255, 255, (byte)(46 + 40 * hover)), 2);
        Vector2 Place(float column, float row) =>
            new(
                r.X + r.Width * (0.2f + 0.3f * column),
                r.Y + r.Height * (0.2f + 0.3f * (Last - row))
            );
        SKColor gate = new(0, 0, 0, 150);
        painter.Stroke(Place(0, 1), Place(2, 1), gate, 16);
        for (int column = 0; column <= Last; column++)
        {
            bool up = !string.IsNullOrEmpty(Places[column]);
            bool down = !string.IsNullOrEmpty(Places[6 + column]);
            painter.Stroke(Place(column, up ? 2 : 1), Place(column, down ? 0 : 1), gate, 16);
            for (int row = 0; row <= Last; row++)
                if (Places[(Last - row) * 3 + column] is { Length: > 0 } name)
                    painter.Letters(
                        name,
                        Fonts.SemiBold,
                        24,
                        Place(column, row) + new Vector2(0, 8),
                        Look.Quiet
                    );
        }
        shown = Vector2.Lerp(shown, new Vector2(x, y), 1 - MathF.Exp(-Clock.RealDelta * 25));
        Vector2 knob = Place(shown.X, shown.Y);
        painter.Circle(knob + new Vector2(0, 3), 27, new SKColor(0, 0, 0, 90));
        painter.Circle(knob, 26 + 2 * press, Look.Accent);
        if (Places[(Last - y) * 3 + x] is { Length: > 0 } at)
            painter.Letters(at, Fonts.Bold, 26, knob + new Vector2(0, 9.5f), Look.Ink);
    }
}
