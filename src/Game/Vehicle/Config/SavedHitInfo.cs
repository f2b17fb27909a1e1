namespace Vostrane.Game;

/// <summary>A hit that left a dent, stored in the vehicle's own space to be played back when it is spawned.</summary>
[Serializable]
public partial struct SavedHitInfo
{
    public SerializableVector3 localPoint;
    public float impulseMagnitude;
    public float timeStamp;

    /// <summary>Damage factor of the derby in which the hit happened.</summary>
    public float derbyMult;
    public bool isAttachment;
    public int attachmentCat;
    public int attachmentId;

    /// <summary>Cosine of the angle between the hit's normal and its impulse.</summary>
    public float cos;
    public bool bumperHit;

    // Velocities of the hit, both stored with reversed direction.
    public SerializableVector3 relVelocity;
    public SerializableVector3 colRelVelocity;

    public SavedHitInfo(in PendingHit hit, GameObject vehicle)
    {
        localPoint = hit.localPoint;
        impulseMagnitude = hit.impulseMagnitude;
        timeStamp = (float)Clock.Time;
        derbyMult = hit.derbyMult;
        isAttachment = hit.isAttachment;
        (attachmentCat, attachmentId) = hit.attachmentId;
        cos = hit.cos;
        bumperHit = hit.bumperHit;
        relVelocity = -vehicle.InverseTransformDirection(hit.relVelocity);
        colRelVelocity = -vehicle.InverseTransformDirection(hit.colRelVelocity);
    }

    /// <summary>Converts the stored hit to one that can be applied to a vehicle. Its velocities stay reversed.</summary>
    public readonly PendingHit ToPendingHit(GameObject vehicle) =>
        new()
        {
            localPoint = localPoint,
            impulseMagnitude = impulseMagnitude,
            relVelocity = vehicle.TransformDirection(relVelocity),
            colRelVelocity = vehicle.TransformDirection(colRelVelocity),
            bumperHit = bumperHit,
            isAttachment = isAttachment,
            attachmentId = (attachmentCat, attachmentId),
            derbyMult = derbyMult,
            cos = cos,
            sign = 1,
        };

    internal readonly bool IsFinite =>
        float.IsFinite(impulseMagnitude + timeStamp + derbyMult + cos)
        && localPoint.IsFinite
        && relVelocity.IsFinite
        && colRelVelocity.IsFinite;
}
