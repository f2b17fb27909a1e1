/*
 * Connects the game to an IStore, which receives this listener through Open and answers it later.
 */
namespace Vostrane.Game;

/// <summary>Receives the store's answers.</summary>
public interface IStoreListener
{
    void OnInitialized(IReadOnlyList<StoreProduct> products);

    void OnInitializeFailed(string error);

    /// <summary>
    /// Can repeat at later starts until the transaction is passed to IStore.Complete.
    /// </summary>
    void ProcessPurchase(StoreTransaction transaction);

    void OnPurchaseFailed(string productId, string failureReason);
}
