/*
 * Reads the shared items from the database when the grain is activated, and from then on works
 * with the copy in memory. Methods that can change items let the shelf do so first and then call
 * Store, which writes the changed ones back before the caller gets its answer. If that fails, the
 * grain is deactivated, so memory and database can't drift apart.
 */
using System.Text.Json;
using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>Keeps the shared items in memory, and saves each one in its own database row.</summary>
sealed class ShelfGrain(Database database, ServiceRules rules, IFileStore files, TimeProvider clock)
    : Grain,
        IShelfGrain
{
    /// <summary>
    /// Sets these rows apart from others in the same table, such as those of kind "machine". With
    /// another value, the items stored so far would no longer be found.
    /// </summary>
    const string Kind = "item";

    /// <summary>
    /// Set in OnActivateAsync, which Orleans runs before the first call.
    /// </summary>
    ItemShelf shelf = null!;

    public override async Task OnActivateAsync(CancellationToken cancellationToken)
    {
        List<ItemData> items = await database.Ask(
            "select value from things where kind = @kind",
            static row =>
            {
                List<ItemData> read = [];
                while (row.Read())
                    read.Add(JsonSerializer.Deserialize<ItemData>(row.GetString(0))!);
                return read;
            },
            ("kind", Kind)
        );
        shelf = new(items, rules, files, clock);
    }

    public async Task<CallAnswer> Call(
        string player,
        string household,
        string function,
        string arguments
    )
    {
        CallAnswer answer = await CallAnswer.Of(() =>
            Calls<IPlayerItems>.Carry(shelf.For(player, household), function, arguments)
        );
        // Runs even if the answer is a refusal. If saving fails, the caller gets the exception
        // instead of the answer.
        await Store();
        return answer;
    }

    /// <summary>
    /// A refusal comes back inside the answer, and ServerShow turns it into an exception again.
    /// </summary>
    public async Task<CallAnswer> Prepare(string player, string id, string draft)
    {
        CallAnswer answer = await CallAnswer.Of(async () =>
        {
            await shelf.Entries.Prepare(player, id, JsonSerializer.Deserialize<ItemDraft>(draft)!);
            return "";
        });
        await Store();
        return answer;
    }

    public async Task Show(string player, string id)
    {
        await shelf.Entries.Show(player, id);
        await Store();
    }

    async Task Store()
    {
        try
        {
            foreach (string id in shelf.TakeChanged())
                await Write(id);
        }
        catch
        {
            // Changes that couldn't be stored must not count: everything is read again for the next call.
            DeactivateOnIdle();
            throw;
        }
    }

    /// <summary>
    /// Equal reasons are listed once: an item reported twice for "spam" and once for "rude" starts
    /// with 3 and ends with "spam; rude".
    /// </summary>
    public Task<string[]> Reports() =>
        Task.FromResult<string[]>([
            .. shelf
                .All.Where(static data => data.Reports.Count > 0)
                .OrderByDescending(static data => data.Reports.Count)
                .Select(static data =>
                    $"{data.Reports.Count}  {data.Item.Kind} {data.Item.Id} \"{data.Item.Title}\" by {data.Item.Creator}: {string.Join("; ", data.Reports.Values.Distinct())}"
                ),
        ]);

    public async Task RemoveAllOf(string player)
    {
        // Copied to an array first, because the loop removes items from the shelf that is searched
        // here.
        ItemData[] own = [.. shelf.All.Where(data => data.Item.Creator == player)];
        foreach (ItemData data in own)
            await shelf.Remove(data);
        await Store();
    }

    public async Task<bool> Remove(string id)
    {
        if (shelf.Find(id) is not { } data)
            return false;
        await shelf.Remove(data);
        await Store();
        return true;
    }

    /// <summary>
    /// Looks at the shelf to choose: an id that is no longer there has been removed, so its row
    /// goes too. Otherwise the row is added, or only its value replaced if it exists.
    /// </summary>
    Task Write(string id) =>
        shelf.Find(id) is { } item
            ? database.Do(
                "insert into things values(@kind, @id, 1, @value) on conflict (kind, id) do update set value = excluded.value",
                ("kind", Kind),
                ("id", id),
                ("value", JsonSerializer.Serialize(item))
            )
            : database.Do(
                "delete from things where kind = @kind and id = @id",
                ("kind", Kind),
                ("id", id)
            );
}
