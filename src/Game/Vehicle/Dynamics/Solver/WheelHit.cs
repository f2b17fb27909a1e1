namespace Vostrane.Game;

/// <summary>Where a wheel touches the ground.</summary>
public struct WheelHit
{
    public Collider? collider;
    public Vector3 normal;

    /// <summary>The contact point, sunk into the ground by roughness and deflation.</summary>
    public Vector3 point;

    /// <summary>Metres that the contact point sinks further on rough ground.</summary>
    public float randomToAdd;

    /// <summary>What the cast itself met.</summary>
    public Hit raycastHit;
}
