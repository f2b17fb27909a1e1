namespace Vostrane.Game;

/// <summary>Axes of an object, in its own space.</summary>
[Flags]
public enum Axis
{
    X = 1,
    Y = 2,
    Z = 4,
}
