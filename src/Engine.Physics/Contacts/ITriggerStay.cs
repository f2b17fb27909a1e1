namespace Vostrane.Engine;

/// <summary>Told in each step while something stays in its trigger, or it in one.</summary>
public interface ITriggerStay
{
    void OnTriggerStay(Collider other);
}
