using System.Numerics;

namespace Vostrane.Engine;

/// <summary>The needle of a gauge. It is drawn pointing up; to show a value, turn the object that it belongs to.</summary>
public sealed class Needle : Widget
{
    public Tone Tone { get; set; } = Tone.Accent;

    /// <summary>Where the needle begins and ends, as fractions of the gauge's radius.</summary>
    public Vector2 Reach { get; set; } = new(0.52f, 0.9f);

    internal override void Paint(Painter painter)
    {
        Rect r = Area.Rect;
        float radius = MathF.Min(r.Width, r.Height) / 2;
        painter.Stroke(
            r.Centre - new Vector2(0, radius * Reach.X),
            r.Centre - new Vector2(0, radius * Reach.Y),
            Look.Of(Tone),
            MathF.Max(3, radius * 0.035f)
        );
    }
}
