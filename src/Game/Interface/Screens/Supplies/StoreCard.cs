using Vostrane.Backend;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Cards for goods that cost real money: picture, name, contents and price.</summary>
static class StoreCard
{
    /// <summary>
    /// Value in US dollars of one piece of gold, to compare offers. <see cref="PointsWorth"/> is the value of one point.
    /// </summary>
    const float GoldWorth = 0.01f;
    const float PointsWorth = 1 / 82_000f;

    /// <summary>
    /// Adds a card that sells an item for real money. Permanent items that the player already owns can't be bought again.
    /// </summary>
    public static void AddForSale(this GameObject parent, CatalogItem item, UIManager ui)
    {
        GameObject card = parent.AddSupplies(
            Sprite.Icon(IconOf(item)),
            NameOf(item),
            out Text line
        );
        line.Content = ValueOf(item);
        if (ContentsOf(item) is { Length: > 0 } contents)
            card.AddParagraph(contents);
        card.AddSpace();
        Button buy = card.AddButton(PriceOf(item), () => Buy(item), ButtonKind.Main);
        buy.Interactable = !IsOwned(item.Id);
        if (!buy.Interactable)
            buy.Label = T("Bought");
    }

    public static void Buy(CatalogItem item)
    {
        if (StoreService.Current is { } store)
            store.PurchaseInApp(item);
    }

    /// <summary>Describes an item in one line: its name and its price.</summary>
    public static string LineOf(CatalogItem item) => $"{NameOf(item)}  {PriceOf(item)}";

    static string PriceOf(CatalogItem item) =>
        StoreService.Current is { } store && store.GetProduct(item) is { } product
            ? product.PriceText
            : "-";

    internal static bool IsOwned(string item) =>
        item switch
        {
            "mult25" => NativeManager.playerData2.has25x,
            "mult50" => NativeManager.playerData2.has50x,
            "mult75" => NativeManager.playerData2.has75x,
            "disableads" => NativeManager.playerData.adsd == 1,
            "starter_small" => AuxCell.SmallStarterPack.Of(NativeManager.playerData3) == 1,
            "starter_large" => AuxCell.LargeStarterPack.Of(NativeManager.playerData3) == 1,
            _ => false,
        };

    static string IconOf(CatalogItem item) =>
        item.Id.StartsWith("mult") ? "trophy"
        : item.Id.StartsWith("starter") ? "garage"
        : item.Id == "disableads" ? "cross"
        : item.Items.Count > 0 ? "supplies"
        : item.Currencies.ContainsKey("GD") ? "gold"
        : "gear";

    static string NameOf(CatalogItem item)
    {
        if (item.Id.StartsWith("mult"))
            return T("StoreIncome", item.Id["mult".Length..]);
        if (item.Id == "disableads" || item.Id.StartsWith("starter"))
            return T(item.Id);
        string? season = new[] { "Holiday", "Summer", "Halloween" }.FirstOrDefault(
            item.Id.Contains
        );
        return season != null ? T($"Offer{season}")
            : item.Items.Count > 0 ? T("OfferBox")
            : MoneyIn(item);
    }

    static string MoneyIn(CatalogItem item)
    {
        int gold = item.Currencies.GetValueOrDefault("GD");
        int points = StoreService.PointsIn(item);
        return string.Join(
            "  ",
            new[]
            {
                gold > 0 ? Amounts.Amount(gold, Currency.Gold) : "",
                points > 0 ? Amounts.Amount(points, Currency.Points) : "",
            }.Where(static part => part != "")
        );
    }

    static string ContentsOf(CatalogItem item)
    {
        if (item.Id.StartsWith("mult") || item.Id.StartsWith("starter") || item.Id == "disableads")
            return T(item.Id + "Use");
        // Packs that contain only gold or only points need no description, as their name says it all.
        if (item.Items.Count == 0 && item.Currencies.Count < 2)
            return "";
        IEnumerable<string> things = item
            .Items.GroupBy(static id => id)
            .Select(static kind => $"{kind.Count()} x {T("Item" + kind.Key)}");
        return string.Join("\n", things.Prepend(MoneyIn(item)));
    }

    /// <summary>Text that says how much the contents of a pack are worth, if that is more than its price; empty otherwise.</summary>
    static string ValueOf(CatalogItem item)
    {
        // Starter packs are said to be worth 3 or 4 times their price, because they include a permanent bonus on earnings. 0
        // means that the item isn't a starter pack.
        int starter =
            item.Id == "starter_small" ? 3
            : item.Id == "starter_large" ? 4
            : 0;
        if (starter > 0 && StoreService.Current.Living()?.GetProduct(item) is { } pack)
            return T("StarterPackWorth", (pack with { Price = starter * pack.Price }).PriceText);
        int times = Maths.Round(WorthOf(item) / (item.Prices["RM"] / 100f));
        return times > 1 ? T("SpecialValue", times) : "";
    }

    /// <summary>The worth of an item's contents in real money.</summary>
    static float WorthOf(CatalogItem item) =>
        GoldWorth * item.Currencies.GetValueOrDefault("GD")
        + PointsWorth * item.Currencies.GetValueOrDefault("PT")
        + item.Items.Sum(static id =>
            PremiumConsumable.GetConsumableId(id) is >= 0 and int kind
                ? PremiumConsumable.consumableRealMoneyWorth[kind]
                : 0
        );
}
