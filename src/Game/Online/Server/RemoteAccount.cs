/*
 * Turns each account operation into one POST to the server, whose path ends in the C# method's
 * name and whose body is a JSON array of the arguments in the order given here. The ticket, the
 * choice of machine and the repeated tries belong to the ServerLine, so its LogIn has to come
 * first. A refusal by the server reaches the caller as a BackendException.
 */
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Account that is stored on a server. Each method is a call to that server.</summary>
public sealed class RemoteAccount(ServerLine line) : IAccount
{
    /// <summary>
    /// The compiler fills in the calling method's name, so Inventory posts to account/Inventory.
    /// Renaming a method here changes the path that is called.
    /// </summary>
    Task<T> Call<T>(object?[] arguments, [CallerMemberName] string name = "") =>
        line.Call<T>("account", name, arguments, false);

    /// <summary>
    /// Allows 180 seconds instead of the 15 that Call has.
    /// </summary>
    Task<T> Transfer<T>(object?[] arguments, [CallerMemberName] string name = "") =>
        line.Call<T>("account", name, arguments, true);

    /// <summary>
    /// The brackets keep the keys together as one argument: for "a" and "b" the body is
    /// [["a","b"]], not ["a","b"].
    /// </summary>
    public Task<IReadOnlyDictionary<string, string>> TitleData(params string[] keys) =>
        Call<IReadOnlyDictionary<string, string>>([keys]);

    public Task<IReadOnlyList<CatalogItem>> Catalog(string name) =>
        Call<IReadOnlyList<CatalogItem>>([name]);

    public Task<Inventory> Inventory() => Call<Inventory>([]);

    public Task<bool> BuyOnce(
        string order,
        string catalog,
        string id,
        string currency,
        int price
    ) => Call<bool>([order, catalog, id, currency, price]);

    public Task<bool> EnterShow(string order, int price, ItemDraft vehicle) =>
        Transfer<bool>([order, price, vehicle]);

    public Task<bool> HasPaid(string order) => Call<bool>([order]);

    /// <summary>
    /// ServerLine finds this name in its counted list and doesn't repeat the call after a lost
    /// answer, so a failure leaves open whether the items were used up.
    /// </summary>
    public Task<int> Consume(string instance, int count) => Call<int>([instance, count]);

    public Task<JsonObject?> Run(string function, JsonObject? values = null) =>
        Call<JsonObject?>([function, values]);

    public Task<int> UpdateStatistics(IReadOnlyDictionary<string, int> values) =>
        Call<int>([values]);

    public Task<int?> Statistic(string name) => Call<int?>([name]);

    public Task<IReadOnlyList<LeaderboardEntry>> Leaderboard(string name, int start, int most) =>
        Call<IReadOnlyList<LeaderboardEntry>>([name, start, most]);

    public Task<LeaderboardEntry?> OwnPlace(string name) => Call<LeaderboardEntry?>([name]);

    public Task<string> SetDisplayName(string name) => Call<string>([name]);

    public Task<IReadOnlyDictionary<string, string>> Files() =>
        Call<IReadOnlyDictionary<string, string>>([]);

    public Task<byte[]> Download(string address) => Transfer<byte[]>([address]);

    public Task<IReadOnlyList<string>> BeginUpload(IReadOnlyList<string> names) =>
        Call<IReadOnlyList<string>>([names]);

    /// <summary>
    /// ServerLine.Transferred advances during this call if the serialized body is longer than 32
    /// KiB.
    /// </summary>
    public Task<int> Send(string address, byte[] bytes) => Transfer<int>([address, bytes]);

    public Task<int> FinishUpload(IReadOnlyList<string> names) => Call<int>([names]);

    public Task<bool> AbortUpload(string name) => Call<bool>([name]);

    public Task<bool> StartAnew() => Call<bool>([]);

    public Task<IReadOnlyDictionary<string, JsonNode?>> Objects() =>
        Call<IReadOnlyDictionary<string, JsonNode?>>([]);

    public Task<int> SetObjects(IReadOnlyDictionary<string, JsonNode> values) =>
        Call<int>([values]);
}
