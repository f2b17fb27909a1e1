namespace Vostrane.Game;

/// <summary>One of an object's own axes.</summary>
[Flags]
public enum Axis
{
    X = 1,
    Y = 2,
    Z = 4,
}
