namespace Vostrane.Engine;

/// <summary>The kinds of collision events. A component is notified of those whose interface it implements.</summary>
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
