namespace Vostrane.Game;

/// <summary>What the next level of an upgrade costs a vehicle. The best levels aren't sold for points.</summary>
sealed record UpgradeOffer(int Level, int Highest, int Points, bool IsRare)
{
    // The upgrades' ids.
    public const int Engine = 0;
    public const int Suspension = 1;
    public const int Wheels = 2;
    public const int Winch = 3;

    public bool IsHighest => Level == Highest;
    public int Gold => MoneyManager.ConvertPtsToGoldForBuy(Points, false);
    public int RareParts => MoneyManager.ConvertGoldToRpForBuy(Gold);

    public static UpgradeOffer For(VehiclePreset build, int upgrade)
    {
        int highest = VehiclePriceSerializer.Instance.HighestLevel(build.modelId, upgrade);
        int level = Math.Min(build.UpgradeLevel(upgrade), highest);
        bool isFree = level == highest || Banner.Instance.freeUpgradeMode;
        return new(
            level,
            highest,
            isFree ? 0 : Banner.SalePrice(PriceOf(build, upgrade, level + 1)),
            level < highest && IsSoldRarely(build.modelId, upgrade, level)
        );
    }

    /// <summary>Points for all levels that are left.</summary>
    public static int PriceOfAll(VehiclePreset build, int upgrade)
    {
        UpgradeOffer now = For(build, upgrade);
        return Enumerable
            .Range(now.Level + 1, now.Highest - now.Level)
            .Sum(level => PriceOf(build, upgrade, level));
    }

    /// <summary>What the player pays now: newcomers get their first level for nothing.</summary>
    public int PriceIn(Currency currency) =>
        currency switch
        {
            Currency.Points => Session.Current.ftueActive || Banner.Instance.freeUpgradeMode
                ? 0
                : Points,
            Currency.Gold => Gold,
            _ => RareParts,
        };

    static int PriceOf(VehiclePreset build, int upgrade, int level) =>
        VehiclePriceSerializer.Instance.GetUpgradePrice(build.modelId, upgrade, level);

    static bool IsSoldRarely(int model, int upgrade, int level) =>
        upgrade switch
        {
            Engine => level >= 3,
            Suspension => level >= 4,
            Wheels => level >= (model == 19 ? 4 : 6),
            _ => false,
        };
}
