namespace Vostrane.Engine;

/// <summary>The meaning of a colour in the interface; the class Look defines the colour itself.</summary>
public enum Tone
{
    Normal,
    Quiet,
    Accent,
    OnAccent,
    Good,
    Warning,
    Bad,
}
