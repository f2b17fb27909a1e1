namespace Vostrane.Engine;

/// <summary>How a sound fades between its nearest and farthest distance.</summary>
public enum RollOff
{
    /// <summary>Halves with each doubling of the distance, as outdoors.</summary>
    Logarithmic,

    /// <summary>Evenly down to nothing at the farthest distance.</summary>
    Linear,
}
