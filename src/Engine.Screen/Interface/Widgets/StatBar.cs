using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A bar that rates a property, 0 to 1: the original value, and what upgrades have added.</summary>
public sealed class StatBar : Widget
{
    const float NamePart = 0.42f;

    [NotCopied]
    Vector2 shown;

    public string Label { get; set; } = "";

    public float Stock { get; set; }

    /// <summary>The present value, including upgrades.</summary>
    public float Value { get; set; }

    /// <summary>
    /// The value of <see cref="Stock"/> before a change that is tried out; null if there is none. What is gained is green, what
    /// is lost red.
    /// </summary>
    public float? Before { get; set; }

    internal override Vector2 Measure(float width) => new(360, 34);

    internal override void Paint(Painter painter)
    {
        Rect r = Area.Rect;
        float step = Interface.IsStill ? 1 : 1 - MathF.Exp(-Clock.RealDelta * 9);
        shown = Vector2.Lerp(shown, new Vector2(Stock, MathF.Max(Stock, Value)), step);
        Rect name = r with { Width = r.Width * NamePart - 16 };
        painter.Label(Label, Fonts.Regular, 21, name, Align.Start, Look.Quiet);
        Rect track = new(r.X + r.Width * NamePart, r.Centre.Y - 5, r.Width * (1 - NamePart), 10);
        painter.Box(track, 5, new SKColor(255, 255, 255, 26));
        Part(shown.Y, Look.Accent);
        float before = Before ?? shown.X;
        Part(MathF.Max(before, shown.X), before < shown.X ? Look.Good : Look.Bad);
        Part(MathF.Min(before, shown.X), Look.White);

        void Part(float part, SKColor colour)
        {
            if (part > 0.02f)
                painter.Box(track with { Width = track.Width * Maths.Clamp01(part) }, 5, colour);
        }
    }
}
