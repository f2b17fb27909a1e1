namespace Vostrane.Game;

/// <summary>
/// Says where a new level uses a ground layer: at which heights, from 0 for the level's lowest ground to 1 for its highest,
/// and on which slopes, in degrees. A range from 0 to 0 means no restriction.
/// </summary>
public readonly record struct BiomeDescription(
    float HeightFrom,
    float HeightTo,
    float SteepnessFrom,
    float SteepnessTo,
    int GroundTexIndex
)
{
    public bool Fits(float height, float steepness) =>
        IsWithin(height, HeightFrom, HeightTo) && IsWithin(steepness, SteepnessFrom, SteepnessTo);

    static bool IsWithin(float value, float from, float to) =>
        (from == 0 && to == 0) || (from <= value && value <= to);
}
