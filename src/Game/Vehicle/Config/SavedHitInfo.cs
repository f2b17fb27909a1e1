namespace Vostrane.Game;

/// <summary>A hit that left a dent, stored in the vehicle's own space to be played back when it is spawned.</summary>
[Serializable]
public partial struct SavedHitInfo
{
    public SerializableVector3 localPoint;
    public float impulseMagnitude;
    public float timeStamp;

    /// <summary>Damage factor of the derby in which it happened.</summary>
    public float derbyMult;
    public bool isAttachment;
    public int attachmentCat;
    public int attachmentId;

    /// <summary>Cosine between the hit's normal and its impulse.</summary>
    public float cos;
    public bool bumperHit;

    // Both point against the movement.
    public SerializableVector3 relVelocity;
    public SerializableVector3 colRelVelocity;

    internal readonly bool IsFinite =>
        float.IsFinite(impulseMagnitude + timeStamp + derbyMult + cos)
        && localPoint.IsFinite
        && relVelocity.IsFinite
        && colRelVelocity.IsFinite;
}
