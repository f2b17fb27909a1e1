namespace Vostrane.Backend;

/// <summary>Adds vehicles to the weekly show, after the player has paid for the entry.</summary>
public interface IShowEntries
{
    /// <summary>
    /// Stores a player's vehicle as an entry of the show that nobody sees yet, under the given id. Throws if the show accepts
    /// no entries at the moment.
    /// </summary>
    Task Prepare(string player, string id, ItemDraft draft);

    /// <summary>
    /// Makes a prepared entry visible to all players. Removes the player's earlier entries, except for those that have won a
    /// show.
    /// </summary>
    Task Show(string player, string id);
}
