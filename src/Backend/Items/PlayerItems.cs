using System.Text.RegularExpressions;

namespace Vostrane.Backend;

/// <summary>Access to the shared items for one player: it checks what that player may do.</summary>
sealed partial class PlayerItems(ItemShelf shelf, string player, string household) : IPlayerItems
{
    /// <summary>The kind of items that are levels.</summary>
    internal const string Level = "CustomMap";

    /// <summary>
    /// The most items that one search returns. Also the most items of one kind that a player may share, unless the service
    /// sets another limit for levels.
    /// </summary>
    internal const int MostAtOnce = 50;

    const int LongestTitle = 100;
    const int LongestText = 4000;
    const int LargestFile = 16 << 20;
    const int MostFiles = 4;

    /// <summary>The most files that an item keeps from all its versions together; the oldest are deleted.</summary>
    const int MostFilesKept = 12;
    const int MostFavourites = 1000;

    /// <summary>Size limits for a search: characters of its text and of its order, and the number of its properties.</summary>
    const int LongestSearch = 200;
    const int MostSearched = 10;

    /// <summary>Allowed names of an item's files. They are used as file names on the disk, so other characters are refused.</summary>
    [GeneratedRegex(@"^[A-Za-z0-9_]{1,60}(\.[A-Za-z0-9]{1,10})?\z")]
    private static partial Regex SafeName();

    public Task<PlayerItem> Store(ItemDraft draft)
    {
        CheckKind(draft.Kind);
        return Store(draft, Guid.NewGuid().ToString());
    }

    /// <summary>
    /// Refuses to store or publish a vehicle of the weekly show directly: only the player's account may do that, because a
    /// place must be paid for. An entry can't be changed either, or it could move to another week's show.
    /// </summary>
    static void CheckKind(string kind)
    {
        if (kind == VehicleShow.Kind)
            throw new BackendException("A place in the show has to be paid for");
    }

    /// <summary>Stores an item that the player shares, or a new version of it.</summary>
    /// <param name="newId">The id to use if the item is new.</param>
    internal async Task<PlayerItem> Store(ItemDraft draft, string newId)
    {
        Check(draft);
        ItemData? data = draft.Id == "" ? null : Own(draft.Id);
        if (data == null && Owned(draft.Kind).Count() >= shelf.MostOf(draft.Kind))
            throw new BackendException($"Nobody can share more of {draft.Kind}");
        if (data != null && data.Item.Kind != draft.Kind)
            throw new BackendException("An item stays of its kind");
        data ??= new() { Item = new(newId, draft.Kind, player) { Created = shelf.Now } };
        PlayerItem before = data.Item;
        string[] files = [.. draft.Files.Keys.Union(before.Files)];
        foreach (string old in files.Skip(MostFilesKept))
            await shelf.Files.Delete(ItemShelf.PathOf(before.Id, old));
        data.Renew(
            before with
            {
                Title = draft.Title,
                Description = draft.Description,
                Tags =
                [
                    .. draft.Tags.Where(IsFree),
                    .. before.Tags.Where(static tag => !IsFree(tag)),
                ],
                Properties = draft.Properties,
                Files = [.. files.Take(MostFilesKept)],
                Version = before.Version + 1,
                IsPublished = before.IsPublished || draft.IsPublished,
                Changed = shelf.Now,
            }
        );
        await shelf.Put(data, draft.Files);
        return data.Shown;

        static bool IsFree(string tag) => tag != VehicleShow.Winner;
    }

    static void Check(ItemDraft draft)
    {
        if (draft.Kind is not (Level or VehicleShow.Kind))
            throw new BackendException($"There is no kind \"{draft.Kind}\"");
        if (draft.Title.Length > LongestTitle || draft.Description.Length > LongestText)
            throw new BackendException("The text is too long");
        if (
            draft.Tags.Count > 10
            || draft.Properties.Count > 20
            || draft.Tags.Concat(draft.Properties.Keys).Any(static word => word.Length > 60)
            || draft.Properties.Values.Any(static value => value.Length > 200)
        )
            throw new BackendException("There are too many tags or properties");
        if (draft.Files.Count > MostFiles)
            throw new BackendException($"An item has at most {MostFiles} files");
        foreach (var (name, bytes) in draft.Files)
            if (!SafeName().IsMatch(name))
                throw new BackendException($"No file can be called \"{name}\"");
            else if (bytes.Length > LargestFile)
                throw new BackendException($"{name} is too large");
    }

    IEnumerable<ItemData> Owned(string kind) =>
        shelf.All.Where(data => data.Item.Creator == player && data.Item.Kind == kind);

    ItemData Own(string id) =>
        shelf.Find(id) is { } data && data.Item.Creator == player
            ? data
            : throw new BackendException($"The player has no item {id}");

    /// <summary>Finds an item that the player may see: a published one, or his own. Others are refused.</summary>
    ItemData Visible(string id) =>
        shelf.Find(id) is { } data && IsVisible(data)
            ? data
            : throw new BackendException($"Unable to find {id}");

    bool IsVisible(ItemData data) => data.Item.IsPublished || data.Item.Creator == player;

    public Task<PlayerItem> Publish(string id)
    {
        ItemData data = Own(id);
        CheckKind(data.Item.Kind);
        data.Publish(shelf.Now);
        shelf.Changed(data);
        return Task.FromResult(data.Shown);
    }

    public async Task<bool> Delete(string id)
    {
        if (shelf.Find(id) is not { } data)
            return false;
        await shelf.Remove(Own(data.Item.Id));
        return true;
    }

    public Task<IReadOnlyList<PlayerItem>> Mine(string kind) =>
        List(Owned(kind).OrderBy(static data => data.Item.Created).Take(MostAtOnce));

    static Task<IReadOnlyList<PlayerItem>> List(IEnumerable<ItemData> found) =>
        Task.FromResult<IReadOnlyList<PlayerItem>>([.. found.Select(static data => data.Shown)]);

    public async Task<IReadOnlyList<PlayerItem>> Find(ItemSearch search) =>
        [
            .. ItemOrder
                .Sort(await All(search), search.Order)
                .Skip(search.Start)
                .Take(Math.Min(search.Count, MostAtOnce)),
        ];

    public async Task<int> Count(ItemSearch search) => (await All(search)).Count();

    async Task<IEnumerable<PlayerItem>> All(ItemSearch search)
    {
        if (
            search.Text.Length + search.Order.Length > LongestSearch
            || search.Properties.Count > MostSearched
        )
            throw new BackendException("The search is too long");
        if (search.Kind == VehicleShow.Kind)
            await shelf.Show.Settle();
        return shelf
            .All.Where(data => data.Item.IsPublished && Fits(data.Item, search))
            .Select(static data => data.Shown);
    }

    static bool Fits(PlayerItem item, ItemSearch search)
    {
        return item.Kind == search.Kind
            && (search.Tag == "" || item.Tags.Contains(search.Tag))
            && (search.Creator == "" || item.Creator == search.Creator)
            && item.Changed >= search.ChangedSince
            && search.Properties.All(wanted =>
                item.Properties.GetValueOrDefault(wanted.Key) == wanted.Value
            )
            && search.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries).All(IsNamed);

        bool IsNamed(string word) =>
            item.Title.Contains(word, StringComparison.OrdinalIgnoreCase)
            || item.Description.Contains(word, StringComparison.OrdinalIgnoreCase)
            || item.Properties.GetValueOrDefault("AuthorName", "")
                .Contains(word, StringComparison.OrdinalIgnoreCase);
    }

    public Task<IReadOnlyList<PlayerItem>> Get(IReadOnlyList<string> ids) =>
        List(
            ids.Distinct()
                .Take(MostFavourites)
                .Select(shelf.Find)
                .OfType<ItemData>()
                .Where(IsVisible)
        );

    public async Task<byte[]> Download(string id, string file) =>
        Visible(id).Item.Files.Contains(file)
        && await shelf.Files.Read(ItemShelf.PathOf(id, file)) is { } bytes
            ? bytes
            : throw new BackendException($"{id} has no file {file}");

    public Task<PlayerItem> Rate(string id, int stars)
    {
        ItemData data = Visible(id);
        if (data.Item.Creator == player || stars is < 1 or > 5)
            throw new BackendException($"The player cannot submit a review of {stars} stars");
        if (data.Item.Kind == VehicleShow.Kind && !shelf.Show.TakesStars(data, player))
            throw new BackendException("The player cannot submit a review outside the vote");
        data.Rate(player, stars, household);
        shelf.Changed(data);
        return Task.FromResult(data.Shown);
    }

    public Task<int> Report(string id, string reason)
    {
        ItemData data = Visible(id);
        data.Reports[player] = reason.Length > 500 ? reason[..500] : reason;
        shelf.Changed(data);
        return Task.FromResult(data.Reports.Count);
    }

    public Task<IReadOnlyList<string>> Kept() =>
        Task.FromResult<IReadOnlyList<string>>([.. KeptItems().Select(data => data.Item.Id)]);

    IEnumerable<ItemData> KeptItems() => shelf.All.Where(data => data.Keepers.Contains(player));

    public Task<bool> Keep(string id, bool keep)
    {
        ItemData data = Visible(id);
        if (keep && KeptItems().Count() >= MostFavourites)
            throw new BackendException("The player has too many favourites");
        if (keep ? data.Keepers.Add(player) : data.Keepers.Remove(player))
            shelf.Changed(data);
        return Task.FromResult(keep);
    }
}
