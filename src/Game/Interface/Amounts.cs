using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Formats amounts and rankings for the screen.</summary>
static class Amounts
{
    /// <summary>Writes an amount with its currency's icon; a line never ends between the two.</summary>
    public static string Amount(int amount, Currency currency) =>
        $"{Grouped(amount)}\u00a0{SignOf(currency)}";

    public static string SignOf(Currency currency) =>
        currency switch
        {
            Currency.Points => CurrencySprites.points,
            Currency.Gold => CurrencySprites.gold,
            _ => CurrencySprites.rareParts,
        };

    /// <summary>Returns the text for a price: the amount with its currency's icon, or "Free" if it is 0.</summary>
    public static string Price(int amount, Currency currency) =>
        amount == 0 ? T("Free") : Amount(amount, currency);

    /// <summary>
    /// Writes a price for a button that buys, with the currency's name before it for players who know more than one.
    /// </summary>
    public static string PriceFor(int amount, Currency currency)
    {
        bool isOnly = currency == Currency.Points && !AccountNews.HasExplainedGold;
        return amount == 0
            ? T("Free")
            : $"{T(isOnly ? "Buy" : $"For{currency}")}  {Amount(amount, currency)}";
    }

    /// <summary>The look of a button that buys: it stands out only if the player can pay.</summary>
    public static ButtonKind KindFor(int price, Currency currency) =>
        IsPayable(price, currency) ? ButtonKind.Main : ButtonKind.Normal;

    /// <summary>
    /// Whether the player can pay a price. Who knows gold can use it for points that he lacks, but not points for gold.
    /// </summary>
    public static bool IsPayable(int price, Currency currency) =>
        MoneyManager.Instance is { } wallet
        && (
            wallet.Balance(currency) >= price
            || currency == Currency.Points
                && AccountNews.HasExplainedGold
                && Payment.Missing(price) == 0
        );

    /// <summary>Writes an amount of points with their icon.</summary>
    internal static string Points(int amount) => Amount(amount, Currency.Points);

    /// <summary>Writes a ranking as it is spoken: 1st, 2nd, 11th.</summary>
    public static string AddOrdinal(int num)
    {
        if (num <= 0)
            return $"{num}";
        string suffix =
            num % 100 is 11 or 12 or 13 ? "th"
            : num % 10 == 3 ? "rd"
            : num % 10 == 2 ? "nd"
            : num % 10 == 1 ? "st"
            : "th";
        return num + T(suffix);
    }
}
