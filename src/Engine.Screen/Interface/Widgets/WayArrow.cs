using System.Numerics;

namespace Vostrane.Engine;

/// <summary>An arrow towards a place, seen from above: up is straight ahead.</summary>
public sealed class WayArrow : Widget
{
    /// <summary>Degrees, to the right positive.</summary>
    public float Turn { get; set; }

    internal override Vector2 Measure(float width) => new(64);

    internal override void Paint(Painter painter) =>
        painter.Arrow(
            Area.Rect.Centre,
            MathF.Min(Area.Rect.Width, Area.Rect.Height) * 0.42f,
            Turn,
            Look.Accent
        );
}
