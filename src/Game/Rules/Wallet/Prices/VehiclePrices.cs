namespace Vostrane.Game;

/// <summary>Prices of a vehicle model in points, with its body variants, upgrade levels and parts.</summary>
[Serializable]
public class VehiclePrices
{
    public int vehiclePrice;

    /// <summary>
    /// Prices of the model's body variants, by variant number. The first entry isn't used: the price of variant 0 is <see
    /// cref="vehiclePrice"/>.
    /// </summary>
    public int[]? variantPrices = [0];

    // Prices of the upgrade levels of engine, suspension, wheels and winch. The index is the level that is reached.
    public int[]? engineUpgradePrices = [];
    public int[]? suspensionUpgradePrices = [];
    public int[]? wheelsUpgradePrices = [];
    public int[]? winchUpgradePrices = [];
    public SerializableDictionaryNestParent? attachmentPrices = new();
}
