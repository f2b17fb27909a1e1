namespace Vostrane.Backend;

/// <summary>
/// Access to the levels, vehicles and other items that players share, with the rights of one player. Refused requests throw a
/// <see cref="BackendException"/>.
/// </summary>
public interface IPlayerItems
{
    /// <summary>
    /// Stores a new item or, if the draft has an id, a new version of the player's own item. Its data and files change
    /// together or not at all.
    /// </summary>
    Task<PlayerItem> Store(ItemDraft draft);

    /// <summary>Publishes one of the player's drafts for all players.</summary>
    Task<PlayerItem> Publish(string id);

    /// <summary>Removes one of the player's items with its files. False if there was none.</summary>
    Task<bool> Delete(string id);

    /// <summary>The player's own items of a kind, drafts included, the oldest first.</summary>
    Task<IReadOnlyList<PlayerItem>> Mine(string kind);

    /// <summary>Published items that fit a search.</summary>
    Task<IReadOnlyList<PlayerItem>> Find(ItemSearch search);

    /// <summary>The number of published items that match a search, on all pages of results together.</summary>
    Task<int> Count(ItemSearch search);

    /// <summary>The items with these ids, in the same order; deleted ones are left out.</summary>
    Task<IReadOnlyList<PlayerItem>> Get(IReadOnlyList<string> ids);

    Task<byte[]> Download(string id, string file);

    /// <summary>
    /// Rates an item with one to five stars; a later rating replaces the earlier one. Players can't rate their own
    /// items.
    /// </summary>
    Task<PlayerItem> Rate(string id, int stars);

    /// <summary>Reports an offensive item to the server's administrator. Returns how many players have reported it.</summary>
    Task<int> Report(string id, string reason);

    /// <summary>Ids of the player's favourite items, and of the winning show vehicles that he has bought a copy of.</summary>
    Task<IReadOnlyList<string>> Kept();

    /// <summary>Adds an item to the player's favourites, or removes it. Returns whether it is one now.</summary>
    Task<bool> Keep(string id, bool keep);
}
