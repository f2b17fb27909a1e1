using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>
/// A player's account as his game uses it, wherever it is kept. A refused request ends in a
/// <see cref="BackendException"/>.
/// </summary>
public interface IAccount
{
    /// <summary>Prices, dates and limits that the service tells every player: all of them, or the named ones.</summary>
    Task<IReadOnlyDictionary<string, string>> TitleData(params string[] keys);

    /// <summary>The items of a catalogue.</summary>
    Task<IReadOnlyList<CatalogItem>> Catalog(string name);

    /// <summary>The player's balances and all his things.</summary>
    Task<Inventory> Inventory();

    /// <summary>
    /// Buys an item at its catalogue price, which the buyer has to know; an order that was paid is not paid again. A box
    /// is opened at once. Without an order number each call buys.
    /// </summary>
    Task<bool> BuyOnce(string order, string catalog, string id, string currency, int price);

    /// <summary>
    /// Enters a vehicle in the weekly show and pays for its place, both or neither, under an order's number. False if there isn't enough
    /// gold.
    /// </summary>
    /// <param name="price">The price in gold that the player was told.</param>
    Task<bool> EnterShow(string order, int price, ItemDraft vehicle);

    /// <summary>Whether an order was paid.</summary>
    Task<bool> HasPaid(string order);

    /// <summary>Uses up some of an item; the last use takes it out of the inventory. Answers what is left.</summary>
    Task<int> Consume(string instance, int count);

    /// <summary>Runs a function of the service by its name, with named values; some have no result.</summary>
    Task<JsonObject?> Run(string function, JsonObject? values = null);

    /// <summary>Adds values to the player's statistics, as the rules say; returns how many.</summary>
    Task<int> UpdateStatistics(IReadOnlyDictionary<string, int> values);

    /// <summary>A statistic's value, or null if the player has none; daily ones are gone on the next day.</summary>
    Task<int?> Statistic(string name);

    /// <summary>The best of all players by a figure; the highest value leads.</summary>
    Task<IReadOnlyList<LeaderboardEntry>> Leaderboard(string name, int start, int most);

    /// <summary>The player's own place on a board, or null if he has none.</summary>
    Task<LeaderboardEntry?> OwnPlace(string name);

    /// <summary>Sets the player's name. The service adds six digits, which tell players with the same name apart.</summary>
    Task<string> SetDisplayName(string name);

    /// <summary>The player's files by name, each with the address that gives its contents.</summary>
    Task<IReadOnlyDictionary<string, string>> Files();

    Task<byte[]> Download(string address);

    /// <summary>Opens an upload, and answers where each file is to be sent.</summary>
    Task<IReadOnlyList<string>> BeginUpload(IReadOnlyList<string> names);

    /// <summary>Sends a file's contents; returns their length.</summary>
    Task<int> Send(string address, byte[] bytes);

    /// <summary>Replaces the old files by the sent ones, all together.</summary>
    Task<int> FinishUpload(IReadOnlyList<string> names);

    Task<bool> AbortUpload(string name);

    /// <summary>Puts the account back to what a new player has. Its name, its machines and its bans stay.</summary>
    Task<bool> StartAnew();

    /// <summary>Small named values that the game keeps here.</summary>
    Task<IReadOnlyDictionary<string, JsonNode?>> Objects();

    /// <summary>Keeps named values; answers how often that has happened.</summary>
    Task<int> SetObjects(IReadOnlyDictionary<string, JsonNode> values);
}
