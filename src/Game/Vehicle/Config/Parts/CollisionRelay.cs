namespace Vostrane.Game;

/// <summary>Tells a part about the blows that its loose copy takes.</summary>
public class CollisionRelay : BaseComponent, IContactBegin
{
    public Attachment? part;

    public void OnContactBegin(Contact contact)
    {
        if (part != null)
            part!.Damage(contact.Impulse.Length());
    }
}
