namespace Vostrane.Game;

/// <summary>Finds the ground under a wheel.</summary>
public abstract class GroundDetectionBase : Component
{
    /// <summary>Sweeps down from the origin; the contact is written only if there is one.</summary>
    public abstract bool WheelCast(
        Vector3 origin,
        Vector3 direction,
        float distance,
        float radius,
        float width,
        ref WheelHit result,
        uint layerMask,
        Vector3 wheelPos
    );
}
