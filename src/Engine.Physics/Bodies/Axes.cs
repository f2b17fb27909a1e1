using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// An object's position and the directions of its three axes. With these, converting many points and directions between the
/// object and the world is faster than with a quaternion.
/// </summary>
readonly struct Axes(Quaternion rotation, Vector3 origin)
{
    public readonly Vector3 X = Vector3.Transform(Vector3.UnitX, rotation);
    public readonly Vector3 Y = Vector3.Transform(Vector3.UnitY, rotation);
    public readonly Vector3 Z = Vector3.Transform(Vector3.UnitZ, rotation);

    public Vector3 ToWorld(Vector3 p) => origin + X * p.X + Y * p.Y + Z * p.Z;

    /// <summary>Converts a direction in the world to the object's own axes.</summary>
    public Vector3 Seen(Vector3 direction) =>
        new(Vector3.Dot(X, direction), Vector3.Dot(Y, direction), Vector3.Dot(Z, direction));

    public Vector3 ToLocal(Vector3 p) => Seen(p - origin);

    /// <summary>
    /// Half the size of the world-aligned bounding box around a box that is rotated like the object, given half the size of
    /// that box.
    /// </summary>
    public Vector3 ReachOf(Vector3 half) =>
        Vector3.Abs(X) * half.X + Vector3.Abs(Y) * half.Y + Vector3.Abs(Z) * half.Z;

    /// <summary>How far a box that is rotated like the object reaches up from its middle, given half the size of that box.</summary>
    public float ReachUp(Vector3 half) =>
        MathF.Abs(X.Y) * half.X + MathF.Abs(Y.Y) * half.Y + MathF.Abs(Z.Y) * half.Z;

    /// <summary>
    /// How far a box that is rotated like the object reaches from its middle along a direction, given half the size of that
    /// box.
    /// </summary>
    public float ReachAlong(Vector3 direction, Vector3 half) =>
        MathF.Abs(Vector3.Dot(X, direction)) * half.X
        + MathF.Abs(Vector3.Dot(Y, direction)) * half.Y
        + MathF.Abs(Vector3.Dot(Z, direction)) * half.Z;

    public Bounds BoxOf(Part part)
    {
        Vector3 middle = ToWorld(part.Middle);
        Vector3 reach = ReachOf(part.Reach);
        return new Bounds(middle - reach, middle + reach);
    }
}
