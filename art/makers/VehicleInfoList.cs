using System.Globalization;
using System.Text;

namespace Vostrane.Makers;

/// <summary>The vehicle models with their bars and upgrade prices, from which the price table is made.</summary>
sealed class VehicleInfoList
{
    /// <summary>Figures of the vehicles, by model.</summary>
    public List<VehicleStats> allStats { get; private set; } = [];

    // Prices of engine levels by how dear a vehicle is, then those of suspension, wheels and winch.
    public int[] Tier1UpgradePrices = [];
    public int[] Tier2UpgradePrices = [];
    public int[] Tier3UpgradePrices = [];
    public int[] Tier4UpgradePrices = [];
    public int[] Tier5UpgradePrices = [];
    public int[] Tier1AltUpgradePrices = [];
    public int[] Tier2AltUpgradePrices = [];
    public int[] Tier3AltUpgradePrices = [];
    public int[] Tier4AltUpgradePrices = [];
    public int[] Tier5AltUpgradePrices = [];

    // Numbers of the models in each price tier.
    public List<int> Tier1Ids = [];
    public List<int> Tier2Ids = [];
    public List<int> Tier3Ids = [];
    public List<int> Tier4Ids = [];
    public List<int> Tier5Ids = [];

    /// <summary>Gives each model the prices of the first tier that names it.</summary>
    public void SetPrices()
    {
        (List<int> Ids, int[] Engine, int[] Others)[] tiers =
        [
            (Tier1Ids, Tier1UpgradePrices, Tier1AltUpgradePrices),
            (Tier2Ids, Tier2UpgradePrices, Tier2AltUpgradePrices),
            (Tier3Ids, Tier3UpgradePrices, Tier3AltUpgradePrices),
            (Tier4Ids, Tier4UpgradePrices, Tier4AltUpgradePrices),
            (Tier5Ids, Tier5UpgradePrices, Tier5AltUpgradePrices),
        ];
        for (int i = 0; i < allStats.Count; i++)
        {
            var (ids, engine, others) = Array.Find(tiers, tier => tier.Ids.Contains(i));
            if (ids is null)
                continue;
            Fill(allStats[i].engineUpgradePrices, engine);
            Fill(allStats[i].suspensionUpgradePrices, others);
            Fill(allStats[i].AwdUpgradePrices, others);
        }

        static void Fill(int[] prices, int[] from) =>
            from.AsSpan(0, Math.Min(prices.Length, from.Length)).CopyTo(prices);
    }
}
