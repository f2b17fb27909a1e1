namespace Vostrane.Engine;

/// <summary>Where things sit in the room they have.</summary>
public enum Align
{
    Start,
    Centre,
    End,
    Stretch,
}
