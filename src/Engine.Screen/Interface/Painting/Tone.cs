namespace Vostrane.Engine;

/// <summary>The meaning of a colour; the look decides which colour it is.</summary>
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
