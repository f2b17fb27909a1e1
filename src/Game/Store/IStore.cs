using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// A store outside the game that sells for real money. On desktop computers there is none, and the game then never mentions
/// one. All answers arrive later, on the main thread.
/// </summary>
public interface IStore
{
    /// <summary>Asks for the products, and from then on delivers what was bought, also by earlier runs of the game.</summary>
    /// <param name="offered">The items of the account's catalogue that have a price in real money.</param>
    void Open(IStoreListener listener, IReadOnlyList<CatalogItem> offered);

    /// <summary>Starts the purchase of a product.</summary>
    void Buy(string productId);

    /// <summary>Tells the store that the goods are handed over. Until then it delivers the purchase again at each start.</summary>
    void Complete(StoreTransaction transaction);
}
