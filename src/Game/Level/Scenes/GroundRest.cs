namespace Vostrane.Game;

/// <summary>
/// Rests an object on four points of the ground, such as the wheels of a parked vehicle, so that it leans with the slope.
/// </summary>
public sealed class GroundRest : Component
{
    /// <summary>Distances in metres between the four points on the ground: from left to right, and from front to back.</summary>
    [LevelValue]
    Vector2 size = Vector2.One;

    /// <summary>
    /// Fixed pitch and roll in degrees (positive lifts the front and the left side). The slope of the ground only counts if
    /// both are 0.
    /// </summary>
    [LevelValue]
    Vector2 lean = Vector2.Zero;

    /// <summary>Depth in metres to which the wheels have sunk into the ground.</summary>
    [LevelValue]
    float depth = 0;

    /// <summary>
    /// Greatest height in metres above the ground at which the object still counts as standing on it, and is tilted to match
    /// the slope. If it is higher, it is assumed to stand on another object.
    /// </summary>
    const float Near = 0.1f;

    public void Settle(LevelFile level)
    {
        if (lean != Vector2.Zero)
        {
            Object.EulerAngles = new Vector3(-lean.X, Object.EulerAngles.Y, -lean.Y);
            return;
        }
        Vector3 place = Position;
        if (MathF.Abs(place.Y - level.HeightAt(place.X, place.Z)) > Near)
            return;
        Vector3 across = Object.Right * (size.X / 2);
        Vector3 along = Object.Forward * (size.Y / 2);
        float At(Vector3 off) => level.HeightAt(place.X + off.X, place.Z + off.Z);
        float frontLeft = At(along - across);
        float frontRight = At(along + across);
        float rearLeft = At(-along - across);
        float rearRight = At(across - along);
        float rise = (frontLeft + frontRight - rearLeft - rearRight) / 2;
        float side = (frontRight + rearRight - frontLeft - rearLeft) / 2;
        Object.Position = place with
        {
            Y = (frontLeft + frontRight + rearLeft + rearRight) / 4 - depth,
        };
        Object.EulerAngles = new Vector3(
            -MathF.Atan2(rise, size.Y) * Angles.ToDegrees,
            Object.EulerAngles.Y,
            MathF.Atan2(side, size.X) * Angles.ToDegrees
        );
    }
}
