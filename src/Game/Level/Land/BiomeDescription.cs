namespace Vostrane.Game;

/// <summary>
/// Conditions under which a ground layer is used: a range of heights, as fractions of the level's height range, and a range
/// of slopes in degrees. A range from 0 to 0 means no restriction.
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
