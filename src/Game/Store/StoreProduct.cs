namespace Vostrane.Game;

/// <summary>A product that the store sells for real money.</summary>
public sealed record StoreProduct(string Id, decimal Price, string Currency)
{
    /// <summary>The price with its currency, as shown to players.</summary>
    public string PriceText =>
        FormattableString.Invariant($"{(Currency == "USD" ? "$" : Currency + " ")}{Price:0.00}");
}
