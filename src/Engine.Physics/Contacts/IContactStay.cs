namespace Vostrane.Engine;

/// <summary>For components that are notified in each physics step while two colliders keep touching.</summary>
public interface IContactStay
{
    void OnContactStay(Contact contact);
}
