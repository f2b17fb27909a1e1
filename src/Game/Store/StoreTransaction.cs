namespace Vostrane.Game;

/// <summary>A purchase that the player has paid for.</summary>
/// <param name="Receipt">The store's proof; without one nothing is handed over.</param>
public sealed record StoreTransaction(string Id, string ProductId, string Receipt);
