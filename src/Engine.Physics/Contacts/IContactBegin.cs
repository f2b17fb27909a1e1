namespace Vostrane.Engine;

/// <summary>Called when a collider of the component's object or body begins to touch another.</summary>
public interface IContactBegin
{
    void OnContactBegin(Contact contact);
}
