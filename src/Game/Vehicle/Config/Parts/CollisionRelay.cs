namespace Vostrane.Game;

/// <summary>
/// Reports hits to a part that has come loose. A copy of the part with a physics body of its own hangs in its place, and this
/// component is on the copy.
/// </summary>
public class CollisionRelay : BaseComponent, IContactBegin
{
    public Attachment? part;

    public void OnContactBegin(Contact contact)
    {
        if (part != null)
            part!.Damage(contact.Impulse.Length());
    }
}
