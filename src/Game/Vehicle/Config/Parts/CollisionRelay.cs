namespace Vostrane.Game;

/// <summary>Passes the hits on a loose part's copy on to the part.</summary>
public class CollisionRelay : BaseComponent, IContactBegin
{
    public Attachment? part;

    public void OnContactBegin(Contact contact)
    {
        if (part != null)
            part!.Damage(contact.Impulse.Length());
    }
}
