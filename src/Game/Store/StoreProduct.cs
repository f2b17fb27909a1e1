namespace Vostrane.Game;

/// <summary>A product that the store sells for real money.</summary>
public sealed record StoreProduct(string Id, decimal Price, string Currency)
{
    /// <summary>The price as players read it.</summary>
    public string PriceText =>
        FormattableString.Invariant($"{(Currency == "USD" ? "$" : Currency + " ")}{Price:0.00}");
}
