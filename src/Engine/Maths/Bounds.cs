using System.Numerics;
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>A box whose sides are parallel to the axes.</summary>
public record struct Bounds(Vector3 Min, Vector3 Max)
{
    public static readonly Bounds Empty = new(
        new Vector3(float.PositiveInfinity),
        new Vector3(float.NegativeInfinity)
    );

    public readonly Vector3 Centre => (Min + Max) / 2;
    public readonly Vector3 Size => Max - Min;
    public readonly bool IsEmpty => Min.X > Max.X;

    public void Include(Vector3 p) => (Min, Max) = (Vector3.Min(Min, p), Vector3.Max(Max, p));

    public void Include(Bounds b) =>
        (Min, Max) = (Vector3.Min(Min, b.Min), Vector3.Max(Max, b.Max));

    public readonly bool Contains(Vector3 p) => Vector3.Clamp(p, Min, Max) == p;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public readonly bool Overlaps(in Bounds b) =>
        Vector3.LessThanOrEqualAll(Min, b.Max) && Vector3.LessThanOrEqualAll(b.Min, Max);

    /// <summary>A copy of the box that is larger by this length on every side.</summary>
    public readonly Bounds Grown(float by) => new(Min - new Vector3(by), Max + new Vector3(by));

    /// <summary>The box parallel to the axes that encloses this box after a transformation.</summary>
    public readonly Bounds Transformed(Matrix4x4 m)
    {
        if (IsEmpty)
            return this;
        Vector3 half = Size / 2;
        Vector3 centre = Vector3.Transform(Centre, m);
        Vector3 reach =
            Vector3.Abs(new Vector3(m.M11, m.M12, m.M13)) * half.X
            + Vector3.Abs(new Vector3(m.M21, m.M22, m.M23)) * half.Y
            + Vector3.Abs(new Vector3(m.M31, m.M32, m.M33)) * half.Z;
        return new(centre - reach, centre + reach);
    }
}
