namespace Vostrane.Engine;

/// <summary>A shape in the simulation that belongs to a collider.</summary>
interface IOwned
{
    Collider Owner { get; }
}
