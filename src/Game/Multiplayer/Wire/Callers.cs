namespace Vostrane.Game;

/// <summary>Which players may send a remote call, which runs a method of an object in other players' games.</summary>
public enum Callers
{
    Owner,
    Anyone,
}
