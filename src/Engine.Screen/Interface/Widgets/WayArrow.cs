using System.Numerics;

namespace Vostrane.Engine;

/// <summary>An arrow that shows in which direction a place lies, as seen from above: up is straight ahead.</summary>
public sealed class WayArrow : Widget
{
    /// <summary>The arrow's direction in degrees; positive to the right.</summary>
    public float Turn { get; set; }

    /// <summary>Whether the arrow is red, because it points back to something that the player has missed.</summary>
    public bool Warns { get; set; }

    internal override Vector2 Measure(float width) => new(64);

    internal override void Paint(Painter painter) =>
        painter.Arrow(
            Area.Rect.Centre,
            MathF.Min(Area.Rect.Width, Area.Rect.Height) * 0.42f,
            Turn,
            Warns ? Look.Bad : Look.Accent
        );
}
