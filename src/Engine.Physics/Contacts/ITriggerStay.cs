namespace Vostrane.Engine;

/// <summary>
/// For components that are notified in each physics step while a collider is in their trigger, or their own collider is in
/// another trigger.
/// </summary>
public interface ITriggerStay
{
    void OnTriggerStay(Collider other);
}
