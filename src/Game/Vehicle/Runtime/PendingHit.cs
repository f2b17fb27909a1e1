namespace Vostrane.Game;

/// <summary>An impact that waits to be turned into a dent.</summary>
public partial struct PendingHit
{
    /// <summary>Hit point in the vehicle's space.</summary>
    public Vector3 localPoint;

    // World velocities of the impact, already multiplied by the damage factors of material and game mode.
    public Vector3 relVelocity;
    public Vector3 colRelVelocity;
    public float impulseMagnitude;

    /// <summary>Cosine between the contact's normal and the relative velocity.</summary>
    public float cos;
    public float derbyMult;
    public float sign;
    public bool isAttachment;
    public bool bumperHit;

    /// <summary>Category and id of the part that was hit; -1 for none.</summary>
    public (int Category, int Id) attachmentId;
}
