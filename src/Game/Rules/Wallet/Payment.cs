namespace Vostrane.Game;

/// <summary>
/// How a player pays a price in points: with points, with gold, or with all his points and gold for the rest.
/// </summary>
readonly record struct Payment(int Points, int Gold)
{
    /// <summary>Number of missing points that one gold replaces.</summary>
    const int PointsPerGold = 750;

    static int Has(Currency currency) => MoneyManager.Instance.Living()?.Balance(currency) ?? 0;

    /// <summary>Returns how the player pays a price. Gold replaces only the points that he lacks.</summary>
    /// <param name="points">The price in points.</param>
    /// <param name="goldAlone">The price in gold without any points, which may be a little lower; 0 if there is none.</param>
    public static Payment For(int points, int goldAlone = 0)
    {
        int has = Math.Max(0, Has(Currency.Points));
        if (has >= points)
            return new(points, 0);
        int rest = GoldFor(points - has);
        return goldAlone > 0 && goldAlone <= rest ? new(0, goldAlone) : new(has, rest);
    }

    /// <summary>The gold that replaces some missing points.</summary>
    public static int GoldFor(int points) => (points + PointsPerGold - 1) / PointsPerGold;

    public bool IsPossible => Has(Currency.Points) >= Points && Has(Currency.Gold) >= Gold;

    /// <summary>Writes the amounts with their currencies' icons, joined by a plus sign.</summary>
    public string Tell() =>
        string.Join(
            " + ",
            new[] { (Points, CurrencySprites.points), (Gold, CurrencySprites.gold) }
                .Where(static part => part.Item1 > 0)
                .Select(static part => $"{Labels.Grouped(part.Item1)}\u00a0{part.Item2}")
        );

    /// <summary>The player's points, and what his gold is worth in points.</summary>
    public static int Worth =>
        (int)
            Math.Min(int.MaxValue, Has(Currency.Points) + (long)PointsPerGold * Has(Currency.Gold));

    /// <summary>The points that a player still lacks for a price if all his gold is counted, too.</summary>
    public static int Missing(int points) => (int)Math.Max(0, points - (long)Worth);
}
