namespace Vostrane.Engine;

/// <summary>Told when two colliders no longer touch; there are no points then.</summary>
public interface IContactEnd
{
    void OnContactEnd(Contact contact);
}
