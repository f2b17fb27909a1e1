namespace Vostrane.Game;

/// <summary>An impact that waits to be turned into a dent.</summary>
public partial struct PendingHit
{
    /// <summary>Hit point in the vehicle's space.</summary>
    public Vector3 localPoint;

    // relVelocity: velocity of the impact in the world, in metres a second, reduced if soft ground was hit. colRelVelocity:
    // the same, multiplied by the damage factor.
    public Vector3 relVelocity;
    public Vector3 colRelVelocity;
    public float impulseMagnitude;

    /// <summary>
    /// Cosine of the angle between the contact's normal and the relative velocity; near 0 if the vehicle only grazes
    /// something.
    /// </summary>
    public float cos;
    public float derbyMult;
    public float sign;
    public bool isAttachment;
    public bool bumperHit;

    /// <summary>Category and id of the part that was hit; -1 for none.</summary>
    public (int Category, int Id) attachmentId;
}
