namespace Vostrane.Game;

/// <summary>
/// A store for real money outside the game. A desktop has none; then nothing in the game speaks of one. All answers come
/// later and on the main thread.
/// </summary>
public interface IStore
{
    /// <summary>Asks for the products, and from then on delivers what was bought, also by earlier runs of the game.</summary>
    void Open(IStoreListener listener);

    /// <summary>Has the player pay for a product.</summary>
    void Buy(string productId);

    /// <summary>Tells the store that the goods are handed over. Until then it delivers the purchase again at each start.</summary>
    void Complete(StoreTransaction transaction);
}

/// <summary>Hears what the store answers.</summary>
public interface IStoreListener
{
    void OnInitialized(IReadOnlyList<StoreProduct> products);

    void OnInitializeFailed(string error);

    void ProcessPurchase(StoreTransaction transaction);

    void OnPurchaseFailed(string productId, string failureReason);
}

/// <summary>Something that the store sells.</summary>
public sealed record StoreProduct(string Id, decimal Price, string Currency)
{
    /// <summary>The price as players read it.</summary>
    public string PriceText =>
        FormattableString.Invariant($"{(Currency == "USD" ? "$" : Currency + " ")}{Price:0.00}");
}

/// <summary>A purchase that the player has paid for.</summary>
/// <param name="Receipt">The store's proof; without one nothing is handed over.</param>
public sealed record StoreTransaction(string Id, string ProductId, string Receipt);
