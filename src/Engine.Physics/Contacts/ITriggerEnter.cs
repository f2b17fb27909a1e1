namespace Vostrane.Engine;

/// <summary>Told when something enters its trigger, or when it enters one.</summary>
public interface ITriggerEnter
{
    void OnTriggerEnter(Collider other);
}
