namespace Vostrane.Game;

/// <summary>
/// Conditions for a kind of ground: between two heights (shares of the land's range) and two steepnesses (degrees). Two
/// bounds that are both 0 let everything through.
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
