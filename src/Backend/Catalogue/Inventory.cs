namespace Vostrane.Backend;

/// <summary>A player's items and balances at one moment.</summary>
public sealed record Inventory(
    IReadOnlyList<InventoryItem> Items,
    IReadOnlyDictionary<string, int> Currencies
);
