namespace Vostrane.Engine;

/// <summary>How the values of two touching materials become one. Of two rules the later one in this list holds.</summary>
public enum Combine
{
    Average,
    Minimum,
    Multiply,
    Maximum,
}
