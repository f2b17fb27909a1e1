namespace Vostrane.Game;

/// <summary>Prices of a vehicle model in points, with its body variants, upgrade levels and parts.</summary>
[Serializable]
public class VehiclePrices
{
    public int vehiclePrice;

    /// <summary>Prices of the body variants; that of variant 0 is <see cref="vehiclePrice"/>.</summary>
    public int[]? variantPrices = [0];

    // Prices of the engine levels; the index is the level reached. Below them, those of the other upgrades.
    public int[]? engineUpgradePrices = [];
    public int[]? suspensionUpgradePrices = [];
    public int[]? wheelsUpgradePrices = [];
    public int[]? winchUpgradePrices = [];
    public SerializableDictionaryNestParent? attachmentPrices = new();
}
