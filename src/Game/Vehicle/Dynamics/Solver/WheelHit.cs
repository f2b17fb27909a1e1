namespace Vostrane.Game;

/// <summary>Ground contact of a wheel.</summary>
public struct WheelHit
{
    public Collider? collider;
    public Vector3 normal;

    /// <summary>The contact point, lowered into the ground to imitate rough ground and a soft tyre.</summary>
    public Vector3 point;

    /// <summary>The contact as the physics found it, without corrections.</summary>
    public Hit raycastHit;
}
