namespace Vostrane.Game;

/// <summary>How a moving part moves.</summary>
public enum AuxControlType
{
    Position,
    Rotation,
}
