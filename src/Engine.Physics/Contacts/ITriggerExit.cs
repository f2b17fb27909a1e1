namespace Vostrane.Engine;

/// <summary>Told when something leaves its trigger, or when it leaves one.</summary>
public interface ITriggerExit
{
    void OnTriggerExit(Collider other);
}
