using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A red arc around the middle of its area that shows from which side something came; up is straight ahead.</summary>
public sealed class SideArc : Widget
{
    /// <summary>The direction in degrees; positive to the right.</summary>
    public float Turn { get; set; }

    /// <summary>The arc's length in degrees.</summary>
    const float Length = 64;
    const float Thickness = 14;

    internal override Vector2 Measure(float width) => new(340);

    internal override void Paint(Painter painter) =>
        painter.Arc(
            Area.Rect.Centre,
            (MathF.Min(Area.Rect.Width, Area.Rect.Height) - Thickness) / 2,
            Turn - 90 - Length / 2,
            Length,
            Look.Bad,
            Thickness
        );
}
