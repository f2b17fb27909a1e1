/*
 * Forwards each operation on shared items to the path "items" plus the C# method's name, through
 * the same kind of ServerLine call as RemoteAccount. Nothing is cached here, so each call asks the
 * server anew.
 */
using System.Runtime.CompilerServices;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Levels, vehicles and other items that players share through a server.</summary>
public sealed class RemoteItems(ServerLine line) : IPlayerItems
{
    /// <summary>
    /// The method names are part of the protocol, because the caller's name is sent: Rate posts to
    /// items/Rate.
    /// </summary>
    Task<T> Call<T>(object?[] arguments, [CallerMemberName] string name = "") =>
        line.Call<T>("items", name, arguments, false);

    Task<T> Transfer<T>(object?[] arguments, [CallerMemberName] string name = "") =>
        line.Call<T>("items", name, arguments, true);

    /// <summary>
    /// Isn't repeated when the answer is lost, since a second arrival would store the draft again.
    /// </summary>
    public Task<PlayerItem> Store(ItemDraft draft) => Transfer<PlayerItem>([draft]);

    public Task<PlayerItem> Publish(string id) => Call<PlayerItem>([id]);

    public Task<bool> Delete(string id) => Call<bool>([id]);

    public Task<IReadOnlyList<PlayerItem>> Mine(string kind) =>
        Call<IReadOnlyList<PlayerItem>>([kind]);

    public Task<IReadOnlyList<PlayerItem>> Find(ItemSearch search) =>
        Call<IReadOnlyList<PlayerItem>>([search]);

    public Task<int> Count(ItemSearch search) => Call<int>([search]);

    public Task<IReadOnlyList<PlayerItem>> Get(IReadOnlyList<string> ids) =>
        Call<IReadOnlyList<PlayerItem>>([ids]);

    /// <summary>
    /// Progress is counted only if the answer states a length above 32 KiB; a shorter one is read
    /// in one go.
    /// </summary>
    public Task<byte[]> Download(string id, string file) => Transfer<byte[]>([id, file]);

    public Task<PlayerItem> Rate(string id, int stars) => Call<PlayerItem>([id, stars]);

    public Task<int> Report(string id, string reason) => Call<int>([id, reason]);

    public Task<IReadOnlyList<string>> Kept() => Call<IReadOnlyList<string>>([]);

    public Task<bool> Keep(string id, bool keep) => Call<bool>([id, keep]);
}
