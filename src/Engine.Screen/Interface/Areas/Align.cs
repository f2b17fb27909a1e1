namespace Vostrane.Engine;

/// <summary>Alignment of objects in the space that they have.</summary>
public enum Align
{
    Start,
    Centre,
    End,
    Stretch,
}
