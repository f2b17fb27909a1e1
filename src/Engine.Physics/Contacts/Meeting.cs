namespace Vostrane.Engine;

/// <summary>The moments in which colliders meet; a component is told of those whose interface it has.</summary>
[Flags]
enum Meeting
{
    None = 0,
    ContactBegin = 1,
    ContactStay = 2,
    ContactEnd = 4,
    TriggerEnter = 8,
    TriggerStay = 16,
    TriggerExit = 32,
    Contacts = ContactBegin | ContactStay | ContactEnd,
}
