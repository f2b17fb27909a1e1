namespace Vostrane.Engine;

/// <summary>Standard sizes for objects whose contents don't determine their width or height.</summary>
public enum Room
{
    Tiny,
    Small,
    Medium,
    Large,
    Huge,
}
