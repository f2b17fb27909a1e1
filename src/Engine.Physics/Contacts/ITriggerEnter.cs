namespace Vostrane.Engine;

/// <summary>Called when a collider enters the component's trigger, or its own collider enters another trigger.</summary>
public interface ITriggerEnter
{
    void OnTriggerEnter(Collider other);
}
