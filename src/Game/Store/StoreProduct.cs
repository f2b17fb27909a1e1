namespace Vostrane.Game;

/// <summary>Something that the store sells.</summary>
public sealed record StoreProduct(string Id, decimal Price, string Currency)
{
    /// <summary>The price as players read it.</summary>
    public string PriceText =>
        FormattableString.Invariant($"{(Currency == "USD" ? "$" : Currency + " ")}{Price:0.00}");
}
