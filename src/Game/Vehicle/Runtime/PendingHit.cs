namespace Vostrane.Game;

/// <summary>A hit that waits to be worked off as a dent.</summary>
public partial struct PendingHit
{
    /// <summary>Hit point in the vehicle's space.</summary>
    public Vector3 localPoint;

    // Velocities in the world, already multiplied by the factors of the materials and the mode.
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
