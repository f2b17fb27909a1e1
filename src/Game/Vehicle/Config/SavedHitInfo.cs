namespace Vostrane.Game;

/// <summary>A hit that left a dent, stored in the vehicle's own space to be played back when it is spawned.</summary>
[Serializable]
public partial struct SavedHitInfo
{
    public SerializableVector3 localPoint;
    public float impulseMagnitude;
    public float timeStamp;

    /// <summary>Damage factor at the time of the hit: 6 for realistic damage, 2 for normal damage, 0 if damage is off.</summary>
    public float derbyMult;
    public bool isAttachment;
    public int attachmentCat;
    public int attachmentId;

    /// <summary>
    /// Cosine of the angle between the surface's normal and the direction of the impact: 1 for a head-on hit, near 0 for a
    /// graze.
    /// </summary>
    public float cos;
    public bool bumperHit;

    // Velocity of the impact in the vehicle's space: as measured (relVelocity), and times the damage factor (colRelVelocity).
    // Both are stored with reversed direction.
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

    /// <summary>
    /// Converts the stored hit to one that can dent the vehicle again. The velocities keep the reversed direction in which
    /// they are stored.
    /// </summary>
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
