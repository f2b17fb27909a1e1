using System.Numerics;

namespace Vostrane.Engine;

/// <summary>The foot of a thing that never moves: half its size to the side and ahead, and where it looks, in degrees.</summary>
public readonly record struct StandingBox(Vector2 Middle, Vector2 Half, float Heading)
{
    /// <summary>The distance on the ground to the box in metres, 0 below it.</summary>
    public float DistanceTo(Vector2 at)
    {
        (float sin, float cos) = MathF.SinCos(Heading * MathF.PI / 180);
        Vector2 from = at - Middle;
        Vector2 own = new(from.X * cos - from.Y * sin, from.X * sin + from.Y * cos);
        return Vector2.Max(Vector2.Abs(own) - Half, Vector2.Zero).Length();
    }
}
