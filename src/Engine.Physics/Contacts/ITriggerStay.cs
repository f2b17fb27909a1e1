namespace Vostrane.Engine;

/// <summary>Called in each step while a collider is in the component's trigger, or its own collider is in another trigger.</summary>
public interface ITriggerStay
{
    void OnTriggerStay(Collider other);
}
