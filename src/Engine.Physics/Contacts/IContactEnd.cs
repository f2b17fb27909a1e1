namespace Vostrane.Engine;

/// <summary>Called when two colliders no longer touch; there are no contact points then.</summary>
public interface IContactEnd
{
    void OnContactEnd(Contact contact);
}
