using System.Numerics;

namespace Vostrane.Engine;

/// <summary>An icon on the screen that marks a place in the level, such as a checkpoint. Trees and hills don't hide it.</summary>
public sealed class SpotSign : Widget
{
    public MapSign Sign { get; set; }

    internal override Vector2 Measure(float width) => new(40);

    internal override void Paint(Painter painter)
    {
        Rect r = Area.Rect;
        float radius = MathF.Min(r.Width, r.Height) / 2;
        painter.Stroke(
            r.Centre + new Vector2(0, radius),
            r.Centre + new Vector2(0, 1.9f * radius),
            Look.Of(Sign.Colour),
            3
        );
        MapView.PaintSign(painter, r.Centre, Sign, radius - 2);
    }
}
