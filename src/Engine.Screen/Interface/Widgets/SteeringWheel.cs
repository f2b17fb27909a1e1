/*
 * Turns a finger's movement around the centre of the area into an angle, which Axis gives as a
 * fraction of full lock. BeginPress stores the finger's direction in grip, and Drag adds the
 * change since then to angle. While the wheel isn't held, OnFrame moves angle back to 0.
 */
using System.Numerics;
using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A steering wheel on the screen, to turn with a finger. When released, it returns to the middle.</summary>
public sealed class SteeringWheel : Selectable
{
    public SteeringWheel() => Reach = false;

    /// <summary>Degrees from the middle to full lock.</summary>
    const float Lock = 130;
    /// <summary>
    /// Degrees per second: from full lock, the way back takes 130 / 420, about 0.31 seconds.
    /// </summary>
    const float ReturnSpeed = 420;

    float angle;
    float grip;

    /// <summary>Position of the wheel, from -1 (full left) to 1 (full right).</summary>
    public float Axis => angle / Lock;

    internal override bool KeepsDrags => true;

    /// <summary>
    /// Degrees clockwise from straight up, from -180 to 180; y is negated because it grows
    /// downwards.
    /// </summary>
    float AngleAt(Vector2 at)
    {
        Vector2 way = at - Area.Rect.Centre;
        return MathF.Atan2(way.X, -way.Y) * Angles.ToDegrees;
    }

    internal override void BeginPress(Vector2 at)
    {
        base.BeginPress(at);
        grip = AngleAt(at);
    }

    internal override void Drag(Vector2 at)
    {
        float to = AngleAt(at);
        // The step is wrapped to the shorter way round: from 170 to -170, -340 becomes 20 instead
        // of nearly a full turn back.
        float by = to - grip;
        by -= 360 * MathF.Round(by / 360);
        grip = to;
        angle = Math.Clamp(angle + by, -Lock, Lock);
    }

    protected internal override void OnFrame()
    {
        if (!IsHeld)
            angle = Maths.MoveTowards(angle, 0, ReturnSpeed * Clock.RealDelta);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        angle = 0;
    }

    internal override Vector2 Measure(float width) => new(330);

    internal override void Paint(Painter painter)
    {
        (float hover, float press, _) = Feel();
        Rect r = Area.Rect;
        float radius = MathF.Min(r.Width, r.Height) / 2;
        Vector2 c = r.Centre;
        // The canvas is rotated directly below, so the angle is mixed in separately here.
        if (painter.Sums)
            painter.Mix(BitConverter.SingleToInt32Bits(angle));
        painter.Canvas.Save();
        painter.Canvas.RotateDegrees(angle, c.X, c.Y);
        painter.Ring(c, radius * 0.88f, new SKColor(12, 14, 17, 190), radius * 0.2f);
        painter.Ring(
            c,
            radius * 0.88f,
            new SKColor(255, 255, 255, (byte)(40 + 40 * MathF.Max(hover, press))),
            radius * 0.15f
        );
        SKColor spoke = new(22, 26, 30, 220);
        painter.Stroke(
            c - new Vector2(radius * 0.8f, 0),
            c + new Vector2(radius * 0.8f, 0),
            spoke,
            radius * 0.14f
        );
        painter.Stroke(c, c + new Vector2(0, radius * 0.8f), spoke, radius * 0.14f);
        painter.Circle(c, radius * 0.26f, spoke);
        // Centred on -90 degrees, the top, this mark shows how far the wheel is turned.
        painter.Arc(c, radius * 0.88f, -98, 16, Look.Accent, radius * 0.15f, false);
        painter.Canvas.Restore();
    }
}
