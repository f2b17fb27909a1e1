using Vostrane.Engine;
using Vostrane.Game;
using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Makers;

/// <summary>
/// Writes what everything on a vehicle costs, from this list and the parts' own prices, into content/Vehicles/VehiclePrices.json.
/// A mission pays 1500 to 4000 points, a newcomer's first drive 20,000.
/// </summary>
static class PriceList
{
    static readonly Dictionary<Models, int> vehicles = new()
    {
        [Models.Inca] = 8000,
        [Models.Taz] = 12000,
        [Models.Warrior] = 14500,
        [Models.Hopper] = 16000,
        [Models.Cricket] = 17000,
        [Models.Deputy] = 18000,
        [Models.Scout] = 21000,
        [Models.Edge] = 19500,
        [Models.TwoFiddy] = 24000,
        [Models.Steed] = 26000,
        [Models.Shiga] = 28000,
        [Models.Laborer] = 29000,
        [Models.Sentinel] = 31000,
        [Models.Fullsize5] = 32000,
        [Models.Journeyman] = 33000,
        [Models.Mule] = 34000,
        [Models.Yoter] = 36000,
        [Models.G8k] = 39000,
        [Models.BeachRoach] = 42000,
        [Models.Foreman] = 44000,
        [Models.Nomad] = 48000,
        [Models.Roamer] = 58000,
        [Models.Venturer] = 62000,
        [Models.Hauler] = 75000,
        [Models.Mammoth] = 84000,
        [Models.Guardian] = 98000,
        [Models.Dominion] = 125000,
        [Models.MammothEv] = 135000,
        [Models.Derp] = 187500,
        [Models.LilTimmy] = 243750,
        [Models.Rocky] = 281250,
    };

    /// <summary>Where the next tier of upgrades begins.</summary>
    static readonly int[] tiers = [20000, 33000, 60000, 100000, int.MaxValue];

    /// <summary>
    /// Prices of the steps to engine levels 1 to 7, and to those of suspension, wheels and winch up to 10, on the cheapest
    /// vehicles. All are multiples of what one gold is worth, so that nobody pays more with one than with the other.
    /// </summary>
    static readonly int[] engine = [0, 2250, 4500, 7500, 9000, 12000, 15000, 37500];
    static readonly int[] others = [0, 750, 1500, 2250, 3000, 3750, 4500, 5250, 6750, 8250, 9750];
    static readonly float[] tierFactors = [1, 1.35f, 1.8f, 2.4f, 3.2f];

    public static int Run()
    {
        ModelTemplates.Install();
        VehicleInfoList catalogue = new();
        for (int model = 0; model < DefaultAttachmentData.names.Length; model++)
            catalogue.allStats.Add(
                new(VehicleDataContainer.For(model).vehicleStats)
                {
                    vehiclePointPrice = vehicles[(Models)model],
                    engineUpgradePrices = new int[8],
                    suspensionUpgradePrices = new int[6],
                    AwdUpgradePrices = new int[11],
                }
            );
        (catalogue.Tier1Ids, catalogue.Tier1UpgradePrices, catalogue.Tier1AltUpgradePrices) = Tier(
            0
        );
        (catalogue.Tier2Ids, catalogue.Tier2UpgradePrices, catalogue.Tier2AltUpgradePrices) = Tier(
            1
        );
        (catalogue.Tier3Ids, catalogue.Tier3UpgradePrices, catalogue.Tier3AltUpgradePrices) = Tier(
            2
        );
        (catalogue.Tier4Ids, catalogue.Tier4UpgradePrices, catalogue.Tier4AltUpgradePrices) = Tier(
            3
        );
        (catalogue.Tier5Ids, catalogue.Tier5UpgradePrices, catalogue.Tier5AltUpgradePrices) = Tier(
            4
        );
        catalogue.SetPrices();
        PriceTable table = new(catalogue);
        for (int model = 0; model < catalogue.allStats.Count; model++)
        {
            int variants = Math.Max(1, DefaultAttachmentData.amountOfVariants[model]);
            int price = vehicles[(Models)model];
            table.Prices[model].variantPrices =
            [
                0,
                // All bodies drive alike, so none is dearer.
                .. Enumerable.Repeat(price, variants - 1),
            ];
            for (int variant = 0; variant < variants; variant++)
                table.AddVehiclesAttachmentsFromCont(model, variant);
        }
        table.SerializeToJson();
        return 0;
    }

    static (List<int> Ids, int[] Engine, int[] Others) Tier(int tier) =>
        (
            [
                .. vehicles
                    .Where(v => Array.FindIndex(tiers, end => v.Value < end) == tier)
                    .Select(static v => (int)v.Key),
            ],
            [.. engine.Select(p => InWholeGold(p * tierFactors[tier]))],
            [.. others.Select(p => InWholeGold(p * tierFactors[tier]))]
        );

    /// <summary>Rounds a price in points to a multiple of what one gold is worth.</summary>
    internal static int InWholeGold(float price) => 750 * (int)MathF.Round(price / 750);
}
