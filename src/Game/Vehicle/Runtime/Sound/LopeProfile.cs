namespace Vostrane.Game;

/// <summary>Pattern of the pulses in an engine's uneven idle.</summary>
/// <param name="pulsePhases">When the pulses occur in an engine cycle, which lasts from 0 to 1.</param>
/// <param name="rhythmFactor">How short each pulse is: the higher, the shorter.</param>
/// <param name="instability">Fraction of a cycle by which the time of a pulse varies at random.</param>
public readonly record struct LopeProfile(
    float[] pulsePhases,
    float rhythmFactor,
    float instability
);
