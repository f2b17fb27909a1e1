namespace Vostrane.Engine;

/// <summary>Standard widths for pieces whose contents don't set one.</summary>
public enum Room
{
    Tiny,
    Small,
    Medium,
    Large,
    Huge,
}
