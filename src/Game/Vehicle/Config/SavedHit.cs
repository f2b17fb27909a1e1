namespace Vostrane.Game;

/// <summary>A hit of the current drive in its older form, which the damage model still takes.</summary>
[Serializable]
public struct SavedHit(
    Vector3Serializable hitLocalPosition,
    Vector3Serializable hitImpulse,
    Vector3Serializable relativeVelo,
    float cos,
    Vector3Serializable localHitNormal
)
{
    public Vector3Serializable hitLocalPosition = hitLocalPosition;
    public Vector3Serializable hitImpulse = hitImpulse;
    public Vector3Serializable relativeVelocity = relativeVelo;
    public Vector3Serializable hitNormal = localHitNormal;
    public float cos = cos;
}
