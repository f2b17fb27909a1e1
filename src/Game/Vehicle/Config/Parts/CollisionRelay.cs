namespace Vostrane.Game;

/// <summary>
/// Passes hits on a loose part on to the part itself, which takes the damage. While a part is loose, a copy of it with a
/// physics body of its own hangs in its place; this component is on the copy.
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
