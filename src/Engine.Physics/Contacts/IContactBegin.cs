namespace Vostrane.Engine;

/// <summary>For components that are notified when a collider of their object or body begins to touch another.</summary>
public interface IContactBegin
{
    void OnContactBegin(Contact contact);
}
