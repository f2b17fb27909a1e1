using System.Numerics;

namespace Vostrane.Engine;

/// <summary>An icon on the screen that marks a place in the level, such as a checkpoint. Trees and hills don't hide it.</summary>
public sealed class SpotSign : Widget
{
    public MapSign Sign { get; set; }

    /// <summary>
    /// 0 if the place is below the icon. If it is out of sight, the icon points there: -1 to the left, 1 to the right.
    /// </summary>
    public int Side { get; set; }

    /// <summary>Units by which the icon's arrowhead sticks out at its side.</summary>
    const float Head = 18;

    internal override Vector2 Measure(float width) => new(40);

    internal override void Paint(Painter painter)
    {
        Rect r = Area.Rect;
        float radius = MathF.Min(r.Width, r.Height) / 2;
        if (Side == 0)
            painter.Stroke(
                r.Centre + new Vector2(0, radius),
                r.Centre + new Vector2(0, 1.9f * radius),
                Look.Of(Sign.Colour),
                3
            );
        else
            foreach (float up in (ReadOnlySpan<float>)[-1, 1])
                painter.Stroke(
                    r.Centre + new Vector2(Side * (radius + Head - 2), 0),
                    r.Centre + new Vector2(Side * (radius + Head - 12), 11 * up),
                    Look.Of(Sign.Colour),
                    4
                );
        MapView.PaintSign(painter, r.Centre, Sign, radius - 2);
    }
}
