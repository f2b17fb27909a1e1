namespace Vostrane.Engine;

/// <summary>
/// For components that are notified when a collider leaves their trigger, or when their own collider leaves another trigger.
/// </summary>
public interface ITriggerExit
{
    void OnTriggerExit(Collider other);
}
