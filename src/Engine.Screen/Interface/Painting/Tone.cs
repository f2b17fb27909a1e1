namespace Vostrane.Engine;

/// <summary>What a colour says; the look decides which one it is.</summary>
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
