/*
 * Carries three floats between Vector3 and its stored form. Implicit conversions in both
 * directions let callers mix the two types, while equality goes by a tolerance instead of exact
 * values.
 */
namespace Vostrane.Game;

/// <summary>A position, direction or scale as it is stored.</summary>
[Serializable]
public struct SerializableVector3(float x, float y, float z)
{
    public float x = x;
    public float y = y;
    public float z = z;

    public SerializableVector3(Vector3 vector)
        : this(vector.X, vector.Y, vector.Z) { }

    public readonly Vector3 ToVector3() => new(x, y, z);

    public static implicit operator Vector3(SerializableVector3 vector) => vector.ToVector3();

    public static implicit operator SerializableVector3(Vector3 vector) => new(vector);

    /// <summary>
    /// One test of the sum covers all three components: a NaN or an infinity carries through it,
    /// and opposite infinities add up to NaN.
    /// </summary>
    internal readonly bool IsFinite => float.IsFinite(x + y + z);

    /// <summary>
    /// The tolerance holds per component and doesn't chain: x values of 0 and 0.15 match, as do
    /// 0.15 and 0.3, but 0 and 0.3 don't. NaN matches nothing, itself included.
    /// </summary>
    public readonly bool Equals(SerializableVector3 other) =>
        MathF.Abs(x - other.x) <= 0.2f
        && MathF.Abs(y - other.y) <= 0.2f
        && MathF.Abs(z - other.z) <= 0.2f;

    public override readonly bool Equals(object? other) =>
        other is SerializableVector3 vector && Equals(vector);

    /// <summary>Always 0: similar vectors count as equal, and equal values must have the same hash.</summary>
    public override readonly int GetHashCode() => 0;

    public static bool operator ==(SerializableVector3 left, SerializableVector3 right) =>
        left.Equals(right);

    public static bool operator !=(SerializableVector3 left, SerializableVector3 right) =>
        !left.Equals(right);

    public override readonly string ToString() => $"({x:0.###}, {y:0.###}, {z:0.###})";
}
