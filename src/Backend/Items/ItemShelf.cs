namespace Vostrane.Backend;

/// <summary>
/// All items that players share. The program that runs the service stores them; <see cref="TakeChanged"/> tells it which have
/// changed.
/// </summary>
public sealed class ItemShelf(
    IEnumerable<ItemData> stored,
    ServiceRules rules,
    IFileStore files,
    TimeProvider clock
)
{
    readonly Dictionary<string, ItemData> items = stored.ToDictionary(static data => data.Item.Id);
    readonly HashSet<string> changed = [];

    internal IFileStore Files => files;

    internal VehicleShow Show => field ??= new(this, rules);

    /// <summary>Adds vehicles to the weekly show. Players' accounts use it after the player has paid for a place.</summary>
    public IShowEntries Entries => Show;

    internal DateTime Now => clock.GetUtcNow().UtcDateTime;

    public IReadOnlyCollection<ItemData> All => items.Values;

    /// <summary>Access to the shared items for one player.</summary>
    /// <param name="household">Name for all players at his address, who have one vote together; empty if it is unknown.</param>
    public IPlayerItems For(string player, string household = "") =>
        new PlayerItems(this, player, household);

    public ItemData? Find(string id) => items.GetValueOrDefault(id);

    /// <summary>Adds an item, or replaces the one with the same id.</summary>
    public void Put(ItemData data)
    {
        items[data.Item.Id] = data;
        changed.Add(data.Item.Id);
    }

    /// <summary>Adds or replaces an item together with its files.</summary>
    public async Task Put(ItemData data, IReadOnlyDictionary<string, byte[]> contents)
    {
        foreach (var (name, bytes) in contents)
            await files.Write(PathOf(data.Item.Id, name), bytes);
        Put(data);
    }

    /// <summary>Notes that an item has changed, so that it is written to storage at the next saving.</summary>
    public void Changed(ItemData data) => changed.Add(data.Item.Id);

    public async Task Remove(ItemData data)
    {
        items.Remove(data.Item.Id);
        changed.Add(data.Item.Id);
        foreach (string name in data.Item.Files)
            await files.Delete(PathOf(data.Item.Id, name));
    }

    internal static string PathOf(string id, string file) => $"items/{id}/{file}";

    /// <summary>How many items of a kind one player may have on the service.</summary>
    internal int MostOf(string kind) =>
        kind == PlayerItems.Level
        && rules.TitleDataOn(Now).TryGetValue("customMapsMaxUploadedPerUser", out string? text)
        && int.TryParse(text, out int most)
            ? most
            : PlayerItems.MostAtOnce;

    /// <summary>The ids of items that were put, changed or removed since the last call.</summary>
    public IReadOnlyCollection<string> TakeChanged()
    {
        if (changed.Count == 0)
            return [];
        string[] ids = [.. changed];
        changed.Clear();
        return ids;
    }
}
