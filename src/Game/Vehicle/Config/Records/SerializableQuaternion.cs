namespace Vostrane.Game;

/// <summary>A rotation (quaternion) in the form in which a vehicle's saved build stores it.</summary>
[Serializable]
public struct SerializableQuaternion(float x, float y, float z, float w)
{
    public float x = x;
    public float y = y;
    public float z = z;
    public float w = w;

    public SerializableQuaternion(Quaternion rotation)
        : this(rotation.X, rotation.Y, rotation.Z, rotation.W) { }

    public readonly Quaternion ToQuaternion() => new(x, y, z, w);

    public static implicit operator Quaternion(SerializableQuaternion rotation) =>
        rotation.ToQuaternion();

    public static implicit operator SerializableQuaternion(Quaternion rotation) => new(rotation);

    public readonly bool Equals(SerializableQuaternion other) =>
        MathF.Abs(x - other.x) <= 0.05f
        && MathF.Abs(y - other.y) <= 0.05f
        && MathF.Abs(z - other.z) <= 0.05f
        && MathF.Abs(w - other.w) <= 0.05f;

    public override readonly bool Equals(object? other) =>
        other is SerializableQuaternion rotation && Equals(rotation);

    /// <summary>Always 0: similar rotations count as equal, and equal values must have the same hash.</summary>
    public override readonly int GetHashCode() => 0;

    public static bool operator ==(SerializableQuaternion left, SerializableQuaternion right) =>
        left.Equals(right);

    public static bool operator !=(SerializableQuaternion left, SerializableQuaternion right) =>
        !left.Equals(right);
}
