namespace Vostrane.Backend;

/// <summary>Something that a player has; null uses mean that it isn't used up.</summary>
public sealed record InventoryItem(
    string InstanceId,
    string Id,
    string Catalog,
    string Name,
    int? RemainingUses
);
