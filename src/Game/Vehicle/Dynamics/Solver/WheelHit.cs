namespace Vostrane.Game;

/// <summary>Ground contact of a wheel.</summary>
public struct WheelHit
{
    public Collider? collider;
    public Vector3 normal;

    /// <summary>The contact point, sunk into the ground by roughness and deflation.</summary>
    public Vector3 point;

    /// <summary>Result of the cast itself, without corrections.</summary>
    public Hit raycastHit;
}
