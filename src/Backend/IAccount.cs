using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>
/// A player's account as the game uses it, whether stored in the game or on a server. Refused requests throw a <see
/// cref="BackendException"/>.
/// </summary>
public interface IAccount
{
    /// <summary>
    /// Returns the prices, dates and limits that the service sends to every game, by name. Without arguments it returns all
    /// of them, otherwise only those with the given names.
    /// </summary>
    Task<IReadOnlyDictionary<string, string>> TitleData(params string[] keys);

    Task<IReadOnlyList<CatalogItem>> Catalog(string name);

    /// <summary>The player's balances and all his items.</summary>
    Task<Inventory> Inventory();

    /// <summary>
    /// Buys an item at its catalogue price, which the caller must state. Returns true once the order is paid; refused
    /// purchases throw. An order number that is already paid isn't charged again, but with an empty one each call is a new
    /// purchase. A box is opened at once.
    /// </summary>
    Task<bool> BuyOnce(string order, string catalog, string id, string currency, int price);

    /// <summary>
    /// Enters a vehicle in the weekly show and pays for its place; either both happen or neither. The order number prevents
    /// paying twice. False if there isn't enough gold.
    /// </summary>
    /// <param name="price">The price in gold that the player was told.</param>
    Task<bool> EnterShow(string order, int price, ItemDraft vehicle);

    Task<bool> HasPaid(string order);

    /// <summary>Uses up an item a number of times, and removes it after the last use. Returns how many uses are left.</summary>
    Task<int> Consume(string instance, int count);

    /// <summary>Runs a function of the service by its name, with named arguments. Null for functions without a result.</summary>
    Task<JsonObject?> Run(string function, JsonObject? values = null);

    /// <summary>
    /// Reports new values of the player's statistics, which are combined with the old ones by the service's rules. Returns
    /// how many were accepted.
    /// </summary>
    Task<int> UpdateStatistics(IReadOnlyDictionary<string, int> values);

    /// <summary>
    /// The value of one of the player's statistics. Null if he has none of this name, or if it is reset each day and hasn't
    /// changed today.
    /// </summary>
    Task<int?> Statistic(string name);

    /// <summary>Part of the leaderboard for a statistic; the highest value comes first.</summary>
    Task<IReadOnlyList<LeaderboardEntry>> Leaderboard(string name, int start, int most);

    /// <summary>The player's own position on a leaderboard, or null if he isn't on it.</summary>
    Task<LeaderboardEntry?> OwnPlace(string name);

    /// <summary>
    /// Sets the player's name. The service adds six digits, which tell players with the same name apart, and returns the
    /// whole name.
    /// </summary>
    Task<string> SetDisplayName(string name);

    /// <summary>The player's files: each name with the address from which its contents can be loaded.</summary>
    Task<IReadOnlyDictionary<string, string>> Files();

    Task<byte[]> Download(string address);

    /// <summary>Starts an upload. Returns the address to which each file must be sent.</summary>
    Task<IReadOnlyList<string>> BeginUpload(IReadOnlyList<string> names);

    /// <summary>Sends a file's contents; returns their length.</summary>
    Task<int> Send(string address, byte[] bytes);

    /// <summary>
    /// Finishes the upload: the sent files replace the old ones, once all of them have arrived. Returns their number.
    /// </summary>
    Task<int> FinishUpload(IReadOnlyList<string> names);

    Task<bool> AbortUpload(string name);

    /// <summary>
    /// Resets the account to that of a new player, except for its name, its computers and its bans. Returns true when done.
    /// </summary>
    Task<bool> StartAnew();

    /// <summary>Small named values that the game has stored in the account.</summary>
    Task<IReadOnlyDictionary<string, JsonNode?>> Objects();

    /// <summary>
    /// Stores the given values under their names, and keeps all others. Returns a version number, which rises by one with
    /// each such call.
    /// </summary>
    Task<int> SetObjects(IReadOnlyDictionary<string, JsonNode> values);
}
