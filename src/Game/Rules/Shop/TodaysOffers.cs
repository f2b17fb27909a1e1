namespace Vostrane.Game;

/// <summary>Special offers in the store today: they change daily, and holidays have some of their own.</summary>
public static class TodaysOffers
{
    static readonly string[] sizes = ["Large", "Med", "Mega", "Small"];

    static readonly string[] offerIds =
    [
        .. sizes.Select(static size => $"inappGoldOfferBundle{size}"),
        .. sizes.Select(static size => $"inappOfferBundle{size}"),
        .. Enumerable
            .Range(1, 11)
            .Select(static n => $"inappSpecialOfferSmall{n}{(n == 7 ? " (1)" : "")}"),
    ];

    /// <summary>
    /// Returns the day's three special offers, as indices in the list of all special offers. <c>day</c> is the day of the
    /// month.
    /// </summary>
    static (int First, int Second, int Third) PackOf(int day) =>
        day switch
        {
            1 or 13 or 21 or 25 => (0, 7, 5),
            2 or 18 => (1, 3, 4),
            5 or 9 or 17 or 29 => (0, 3, 5),
            _ when day % 4 == 3 => (2, 3, 7),
            _ when day % 4 == 0 => (3, 7, 6),
            _ => (1, 7, 4),
        };

    static string? Holiday(Season season) =>
        season.isJulyHoliday ? "Summer"
        : season.isWinterHoliday ? "Holiday"
        : season.isHalloweenHoliday ? "Halloween"
        : null;

    /// <summary>The ids of today's special offers in the store.</summary>
    /// <param name="places">
    /// Number of places for offers on the page. It only matters during holidays; on other days there are at most three
    /// offers.
    /// </param>
    /// <param name="starterPacks">Number of starter packs that the player can still buy; each takes the place of one offer.</param>
    public static IEnumerable<string> Ids(int places, int starterPacks)
    {
        Season season = BackendLogin.Instance.Season;
        var (first, second, third) = PackOf(season.ServerTime.Day);
        if (Holiday(season) is not { } holiday)
            return new[] { first, second, third }
                .Take(3 - starterPacks)
                .Select(static offer => offerIds[offer]);
        int room = places - starterPacks;
        return new[] { first, third }
            .Take(room)
            .Select(offer => $"inapp{holiday}OfferBundle{sizes[offer % 4]}")
            .Concat(room > 2 ? [offerIds[second]] : []);
    }
}
