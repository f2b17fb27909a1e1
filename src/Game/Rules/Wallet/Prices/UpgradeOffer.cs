namespace Vostrane.Game;

/// <summary>The price of a vehicle's next upgrade level. The best levels aren't sold for points.</summary>
/// <param name="Level">The vehicle's present level.</param>
/// <param name="Highest">The highest level that there is.</param>
/// <param name="Points">The price in points.</param>
/// <param name="IsRare">Whether the next level is sold for gold or rare parts only.</param>
/// <param name="IsGift">Whether the player pays nothing for the next level.</param>
sealed record UpgradeOffer(int Level, int Highest, int Points, bool IsRare, bool IsGift)
    : Offer(Points)
{
    private protected override bool IsSmall => true;

    public override bool IsForPoints => !IsRare;

    // Ids of a vehicle's four upgrades: engine, suspension, wheels and winch.
    public const int Engine = 0;
    public const int Suspension = 1;
    public const int Wheels = 2;
    public const int Winch = 3;

    public bool IsHighest => Level == Highest;

    public static UpgradeOffer For(VehiclePreset build, int upgrade)
    {
        int highest = VehiclePriceSerializer.Instance.HighestLevel(build.modelId, upgrade);
        int level = Math.Min(build.UpgradeLevel(upgrade), highest);
        bool isFree = level == highest || Banner.Instance.freeUpgradeMode;
        return new(
            level,
            highest,
            isFree ? 0 : Banner.Instance.UpgradeSale.Lower(PriceOf(build, upgrade, level + 1)),
            level < highest && IsSoldRarely(build.modelId, upgrade, level),
            IsGiven(upgrade)
        );
    }

    /// <summary>Whether an upgrade is a gift now. The tutorial gives one level of the winch, and nothing else.</summary>
    public static bool IsGiven(int upgrade) =>
        Banner.Instance.freeUpgradeMode
        || upgrade == Winch && Session.Current is { ftueActive: true, ftueStage: 3 };

    /// <summary>The price of all remaining levels at once; no sale makes them cheaper.</summary>
    public static UpgradeOffer ForAll(VehiclePreset build, int upgrade)
    {
        UpgradeOffer next = For(build, upgrade);
        return next with
        {
            Points = Enumerable
                .Range(next.Level + 1, next.Highest - next.Level)
                .Sum(level => PriceOf(build, upgrade, level)),
        };
    }

    /// <summary>The first level from a vehicle's next one on that isn't sold for points; null if it has the best one.</summary>
    public static UpgradeOffer? NextForGold(VehiclePreset build, int upgrade)
    {
        UpgradeOffer next = For(build, upgrade);
        for (int level = next.Level; level < next.Highest; level++)
            if (IsSoldRarely(build.modelId, upgrade, level))
                return next with
                {
                    Level = level,
                    Points = PriceOf(build, upgrade, level + 1),
                    IsRare = true,
                };
        return null;
    }

    /// <summary>The price to be paid now; a gift costs no points.</summary>
    public override int PriceIn(Currency currency) =>
        currency == Currency.Points && IsGift ? 0 : base.PriceIn(currency);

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
