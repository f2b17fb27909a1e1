namespace Vostrane.Engine;

/// <summary>
/// For components that are notified when a collider enters their trigger, or when their own collider enters another trigger.
/// </summary>
public interface ITriggerEnter
{
    void OnTriggerEnter(Collider other);
}
