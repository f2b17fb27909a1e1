namespace Vostrane.Game;

/// <summary>How a piece of a bolt-on part moves: sliding or turning.</summary>
public enum AuxControlType
{
    Position,
    Rotation,
}
