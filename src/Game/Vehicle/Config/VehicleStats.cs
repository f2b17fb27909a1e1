namespace Vostrane.Game;

/// <summary>Catalogue data of a vehicle model: its prices, and stat values from 0 to 1.</summary>
[Serializable]
public class VehicleStats
{
    public string? name;
    public int vehicleID;
    public int vehiclePointPrice;

    /// <summary>The vehicle's price in gold, for vehicles that are sold for gold instead of points.</summary>
    public int vehicleGemPrice;
    public float power;
    public float handling;
    public float offroad;
    public float health;

    // Prices of the engine levels; the index is the level.
    public int[] engineUpgradePrices = [0, 1000, 3000, 5000, 10000, 15000];
    public int[] suspensionUpgradePrices = [0, 1000, 2000, 3000, 4000, 5000];
    public int[] AwdUpgradePrices = [0, 1000, 2000, 3000, 4000, 5000];

    public VehicleStats() { }

    /// <summary>Copies the data; the price lists are shared.</summary>
    public VehicleStats(VehicleStats source)
        : this(
            source.name,
            source.vehicleID,
            source.vehiclePointPrice,
            source.vehicleGemPrice,
            source.power,
            source.handling,
            source.offroad,
            source.health,
            source.engineUpgradePrices,
            source.suspensionUpgradePrices,
            source.AwdUpgradePrices
        ) { }

    public VehicleStats(
        string? name,
        int vehicleID,
        int vehiclePointPrice,
        int vehicleGemPrice,
        float power,
        float handling,
        float offroad,
        float health,
        int[] engineUpgradePrices,
        int[] suspensionUpgradePrices,
        int[] awdUpgradePrices
    )
    {
        this.name = name;
        this.vehicleID = vehicleID;
        this.vehiclePointPrice = vehiclePointPrice;
        this.vehicleGemPrice = vehicleGemPrice;
        this.power = power;
        this.handling = handling;
        this.offroad = offroad;
        this.health = health;
        this.engineUpgradePrices = engineUpgradePrices;
        this.suspensionUpgradePrices = suspensionUpgradePrices;
        AwdUpgradePrices = awdUpgradePrices;
    }
}
