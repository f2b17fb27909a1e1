using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Chooses the items for each page of the store for real money.</summary>
static class StoreShelf
{
    /// <summary>Number of cards that fit side by side on a page of the store.</summary>
    const int Places = 3;

    static readonly string[] starterPacks = ["starter_small", "starter_large"];

    static readonly string[] money =
    [
        .. new[] { "small", "medium", "large", "mega" }.Select(static size => $"new_gold_{size}"),
        .. new[] { "25k_coins", "60k_coins", "150k_coins", "350k_coins" },
    ];

    static int MissingStarterPacks => starterPacks.Count(static pack => !StoreCard.IsOwned(pack));

    public static IEnumerable<CatalogItem> StarterPacks => Find(starterPacks);

    /// <summary>Today's special offers. Each starter pack that the player can still buy takes the place of one of them.</summary>
    public static IEnumerable<CatalogItem> Offers =>
        Find(TodaysOffers.Ids(Places, MissingStarterPacks));

    /// <summary>
    /// Items on the store's page of special offers: today's offers, starter packs, and permanent upgrades. These are higher
    /// earnings and, if the game shows adverts, their removal.
    /// </summary>
    public static IEnumerable<CatalogItem> Specials =>
        Offers
            .Concat(StarterPacks)
            .Concat(Find(["mult25", "mult50", "mult75"]))
            .Concat(Find(Banner.Instance.Provider is null ? [] : ["disableads"]));

    /// <summary>The packs of gold and of points that the store sells for real money.</summary>
    public static IEnumerable<CatalogItem> Money => Find(money);

    /// <summary>Up to three packs for a player who lacks an amount: the smallest pack that covers it, and alternatives.</summary>
    public static IEnumerable<CatalogItem> For(Currency currency, int missing)
    {
        const string gold = "inappGoldOfferBundle";
        const string points = "inappOfferBundle";
        if (currency == Currency.Gold)
            return Find(
                missing <= 150 ? [gold + "Small", points + "Small", gold + "Med"]
                : missing <= Held(gold + "Small", "GD")
                    ? [gold + "Small", points + "Med", gold + "Med"]
                : missing <= Held(gold + "Med", "GD")
                    ? [gold + "Med", gold + "Large", gold + "Mega"]
                : missing <= Held(gold + "Large", "GD") ? [gold + "Large", gold + "Mega"]
                : [gold + "Mega"]
            );
        return Find(
            missing <= 2500 ? [points + "Small", gold + "Small"]
            : missing <= Held(points + "Small", "PT") ? [points + "Small", gold + "Med"]
            : missing <= Held(points + "Med", "PT") ? [points + "Med", gold + "Large"]
            : missing <= Held(points + "Large", "PT") ? [points + "Large", points + "Mega"]
            : missing <= Held(points + "Mega", "PT") ? [points + "Mega"]
            : [points + "Mega", gold + "Mega"]
        );
    }

    static int Held(string id, string currency) =>
        BackendLogin.Instance.Shop.FindSold(id)?.Currencies.GetValueOrDefault(currency) ?? 0;

    /// <summary>Finds the store's items with the given ids; returns none if the game has no store.</summary>
    static IEnumerable<CatalogItem> Find(IEnumerable<string> ids) =>
        StoreService.Current is { isStoreKitInitialized: true } store
            ? ids.Select(BackendLogin.Instance.Shop.FindSold)
                .OfType<CatalogItem>()
                .Where(item => store.GetProduct(item) != null)
            : [];
}
