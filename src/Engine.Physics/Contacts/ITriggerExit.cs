namespace Vostrane.Engine;

/// <summary>Called when a collider leaves the component's trigger, or its own collider leaves another trigger.</summary>
public interface ITriggerExit
{
    void OnTriggerExit(Collider other);
}
