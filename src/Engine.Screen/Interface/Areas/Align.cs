namespace Vostrane.Engine;

/// <summary>Alignment of things in the space they have.</summary>
public enum Align
{
    Start,
    Centre,
    End,
    Stretch,
}
