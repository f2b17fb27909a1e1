namespace Vostrane.Engine;

/// <summary>Told when a collider of its object or body begins to touch another.</summary>
public interface IContactBegin
{
    void OnContactBegin(Contact contact);
}
