namespace Vostrane.Game;

/// <summary>
/// Pulse pattern of an uneven idle: when pulses occur in a cycle (0 to 1), how sharp they are and how far they drift.
/// </summary>
public readonly record struct LopeProfile(
    float[] pulsePhases,
    float rhythmFactor,
    float instability
);
