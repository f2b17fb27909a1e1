namespace Vostrane.Game;

/// <summary>Ground contact of a wheel.</summary>
public struct WheelHit
{
    public Collider? collider;
    public Vector3 normal;

    /// <summary>
    /// The contact point that the wheel physics uses. On rough ground, or with a soft tyre, it lies lower than the real one,
    /// so that the wheel sinks in a little.
    /// </summary>
    public Vector3 point;

    /// <summary>The contact as the physics found it, without corrections.</summary>
    public Hit raycastHit;
}
