namespace Vostrane.Backend;

/// <summary>An item that a player owns. The number of uses is null if it can't be used up.</summary>
public sealed record InventoryItem(
    string InstanceId,
    string Id,
    string Catalog,
    string Name,
    int? RemainingUses
);
