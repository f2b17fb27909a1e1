namespace Vostrane.Game;

/// <summary>The dunes or snowdrifts of a landscape.</summary>
/// <param name="Height">Height in metres of most crests; 0 if the landscape has no dunes.</param>
/// <param name="Length">Metres from one crest to the next.</param>
/// <param name="Heading">Direction in degrees in which the wind blows.</param>
/// <param name="Cover">Fraction of the land that they cover, 0 to 1.</param>
/// <param name="Ground">Index of the ground layer that they consist of.</param>
public readonly record struct DuneShape(
    float Height,
    float Length,
    float Heading,
    float Cover,
    int Ground
);
