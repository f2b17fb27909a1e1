namespace Vostrane.Backend;

/// <summary>An item that a player owns. Uses are null if it can't be used up.</summary>
public sealed record InventoryItem(
    string InstanceId,
    string Id,
    string Catalog,
    string Name,
    int? RemainingUses
);
