namespace Vostrane.Backend;

/// <summary>Vehicles entered in the weekly show. The accounts use this after taking the payment for a place.</summary>
public interface IShowEntries
{
    /// <summary>Stores a vehicle as a hidden entry. Throws if the show accepts no entries at the moment.</summary>
    Task Prepare(string player, string id, ItemDraft draft);

    /// <summary>Makes a prepared entry visible to everybody. The player's earlier entries are removed, except for winners.</summary>
    Task Show(string player, string id);
}
