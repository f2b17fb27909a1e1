namespace Vostrane.Backend;

/// <summary>The vehicles that players enter in the weekly show, for the accounts that pay for their places.</summary>
public interface IShowEntries
{
    /// <summary>Keeps a vehicle that nobody sees yet. Throws if the show takes none at the moment.</summary>
    Task Prepare(string player, string id, ItemDraft draft);

    /// <summary>Shows a prepared vehicle to everybody. The player's earlier entries go; winners stay.</summary>
    Task Show(string player, string id);
}
