using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A place and the three directions of what stands there: quicker than a rotation where many boxes are turned.</summary>
readonly struct Axes(Quaternion rotation, Vector3 origin)
{
    readonly Vector3 x = Vector3.Transform(Vector3.UnitX, rotation);
    public readonly Vector3 Y = Vector3.Transform(Vector3.UnitY, rotation);
    readonly Vector3 z = Vector3.Transform(Vector3.UnitZ, rotation);

    public Vector3 ToWorld(Vector3 p) => origin + x * p.X + Y * p.Y + z * p.Z;

    /// <summary>Half the size of the box along the world's axes around a turned one.</summary>
    public Vector3 ReachOf(Vector3 half) =>
        Vector3.Abs(x) * half.X + Vector3.Abs(Y) * half.Y + Vector3.Abs(z) * half.Z;

    public Bounds BoxOf(Part part)
    {
        Vector3 middle = ToWorld(part.Middle);
        Vector3 reach = ReachOf(part.Reach);
        return new Bounds(middle - reach, middle + reach);
    }
}
