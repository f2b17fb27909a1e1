namespace Vostrane.Engine;

/// <summary>Called in each step while two colliders go on touching.</summary>
public interface IContactStay
{
    void OnContactStay(Contact contact);
}
