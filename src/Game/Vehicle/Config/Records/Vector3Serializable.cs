namespace Vostrane.Game;

/// <summary>A vector in a hit of the current drive.</summary>
[Serializable]
public struct Vector3Serializable(float x, float y, float z)
{
    public float x = x;
    public float y = y;
    public float z = z;

    public readonly Vector3 ToVector3() => new(x, y, z);

    public static Vector3Serializable FromVector3(Vector3 vector) =>
        new(vector.X, vector.Y, vector.Z);
}
