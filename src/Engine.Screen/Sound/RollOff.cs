namespace Vostrane.Engine;

/// <summary>How a sound gets quieter between its nearest and farthest distance.</summary>
public enum RollOff
{
    /// <summary>The volume halves with each doubling of the distance, as outdoors.</summary>
    Logarithmic,

    /// <summary>The volume falls evenly to nothing at the farthest distance.</summary>
    Linear,
}
