using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Covers a picture, such as a map, and lets the player choose a point on it by mouse or finger.</summary>
public sealed class PlaceField : Selectable
{
    /// <summary>Raised with the chosen point: fractions of the field, from its left edge and from its lower edge.</summary>
    public event Action<Vector2>? Chosen;

    internal override bool KeepsDrags => true;

    internal override void BeginPress(Vector2 at)
    {
        base.BeginPress(at);
        Drag(at);
    }

    internal override void Drag(Vector2 at)
    {
        Rect r = Area.Rect;
        Chosen?.Invoke(
            new Vector2(
                Maths.Clamp01((at.X - r.X) / r.Width),
                Maths.Clamp01((r.Bottom - at.Y) / r.Height)
            )
        );
    }

    internal override void Paint(Painter painter) { }
}
