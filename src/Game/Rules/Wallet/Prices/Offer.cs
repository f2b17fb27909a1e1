namespace Vostrane.Game;

/// <summary>A price. The price in gold is derived from the points, and the price in rare parts from the gold.</summary>
abstract record Offer(int Points)
{
    /// <summary>
    /// Whether this is the price of something small. Its price in gold is then exact; those of other things are rounded to
    /// multiples of five.
    /// </summary>
    private protected virtual bool IsSmall => false;

    /// <summary>Whether the goods are sold for points. Some are sold for gold or rare parts only.</summary>
    public virtual bool IsForPoints => true;

    public int Gold => MoneyManager.ConvertPtsToGoldForBuy(Points, IsSmall);
    public int RareParts => MoneyManager.ConvertGoldToRpForBuy(Gold);

    /// <summary>The price that the player pays now.</summary>
    public virtual int PriceIn(Currency currency) =>
        currency switch
        {
            Currency.Points => Points,
            Currency.Gold => Gold,
            _ => RareParts,
        };
}
