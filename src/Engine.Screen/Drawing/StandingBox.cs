using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Footprint of an object that never moves: its centre, half its width and length, and its heading in degrees.</summary>
public readonly record struct StandingBox(Vector2 Middle, Vector2 Half, float Heading)
{
    /// <summary>Horizontal distance from a point to the box in metres; 0 inside it.</summary>
    public float DistanceTo(Vector2 at)
    {
        (float sin, float cos) = MathF.SinCos(Heading * MathF.PI / 180);
        Vector2 from = at - Middle;
        Vector2 own = new(from.X * cos - from.Y * sin, from.X * sin + from.Y * cos);
        return Vector2.Max(Vector2.Abs(own) - Half, Vector2.Zero).Length();
    }
}
