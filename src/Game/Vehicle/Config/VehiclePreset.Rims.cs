/*
 * Keeps the owned rim variants in four dictionaries from rim id to variants, one for each axle
 * with single or twin wheels; RimsOf picks the one that both public methods use.
 */
namespace Vostrane.Game;

public partial class VehiclePreset
{
    /// <summary>
    /// Returns the field itself, so that the ??= in AddRimOwnership stores a new dictionary in the
    /// build.
    /// </summary>
    ref Dictionary<int, List<int>> RimsOf(bool front, bool dually)
    {
        if (front)
            return ref dually ? ref ownedDuallyRimsVar : ref ownedRimsVar;
        return ref dually ? ref ownedDuallyRearRimsVar : ref ownedRearRimsVar;
    }

    /// <summary>Adds a rim variant to those that the player owns.</summary>
    public void AddRimOwnership(bool front, int rimId, int variant, bool dually)
    {
        var rims = RimsOf(front, dually) ??= [];
        if (!rims.TryGetValue(rimId, out List<int>? variants) || variants == null)
        {
            rims[rimId] = [variant];
            Log.Detail($"Added Rim ID {rimId} with Variant {variant} to the dictionary.");
        }
        else if (variants.Contains(variant))
            Log.Detail($"Variant {variant} for Rim ID {rimId} is already owned.");
        else
        {
            // While front and rear share the list that FitStockWheels made, this adds the variant
            // to both axles.
            variants.Add(variant);
            Log.Detail($"Added Variant {variant} to Rim ID {rimId}.");
        }
    }

    public bool OwnsRimVariant(bool front, int rimId, int variant, bool dually)
    {
        if (RimsOf(front, dually) is not { } rims)
            return false;
        if (rims.TryGetValue(rimId, out List<int>? variants))
            return variants?.Contains(variant) ?? false;
        Log.Detail($"Rim ID {rimId} not found in the dictionary.");
        return false;
    }
}
