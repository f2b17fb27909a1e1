namespace Vostrane.Game;

/// <summary>Which players may send a remote call, which runs a method of an object in other players' games.</summary>
public enum Callers
{
    /// <summary>The player who created the object, and the one whose game simulates it.</summary>
    Owner,

    /// <summary>Only the player who created it: a vehicle's looks and its driver's words are his, whoever carries it.</summary>
    Creator,
    Anyone,
}
