namespace Vostrane.Game;

/// <summary>A price. The worth in points decides the price in gold, and that the price in rare parts.</summary>
abstract record Offer(int Points)
{
    /// <summary>Small things cost gold to the piece, all others in steps of five.</summary>
    private protected virtual bool IsSmall => false;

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
