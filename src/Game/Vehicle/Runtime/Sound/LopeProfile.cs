namespace Vostrane.Game;

/// <summary>When an engine's pulses fall within a cycle (0 to 1), how sharp they are and how far each drifts.</summary>
public readonly record struct LopeProfile(
    float[] pulsePhases,
    float rhythmFactor,
    float instability
);
