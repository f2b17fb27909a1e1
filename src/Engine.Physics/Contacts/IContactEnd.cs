namespace Vostrane.Engine;

/// <summary>For components that are notified when two colliders no longer touch. There are no contact points then.</summary>
public interface IContactEnd
{
    void OnContactEnd(Contact contact);
}
