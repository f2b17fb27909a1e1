using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Tone that a vehicle's body gives its sounds: two resonances and a limit for high tones.</summary>
/// <param name="Boom">Lower resonance: hertz, decibels above or below the rest, and how narrow it is.</param>
/// <param name="Ring">Upper resonance, likewise.</param>
/// <param name="Treble">Frequency in hertz above which sounds fade.</param>
public sealed record Timbre(Vector3 Boom, Vector3 Ring, float Treble)
{
    /// <summary>A resonance for deep tones, likewise; 0 decibels change nothing.</summary>
    public Vector3 Depth { get; init; } = new(100, 0, 1);
}
