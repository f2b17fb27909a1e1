namespace Vostrane.Engine;

/// <summary>How wide a piece is, where its contents don't say it.</summary>
public enum Room
{
    Tiny,
    Small,
    Medium,
    Large,
    Huge,
}
