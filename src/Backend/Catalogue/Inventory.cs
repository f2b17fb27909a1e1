namespace Vostrane.Backend;

/// <summary>What a player has at one moment: items and balances.</summary>
public sealed record Inventory(
    IReadOnlyList<InventoryItem> Items,
    IReadOnlyDictionary<string, int> Currencies
);
