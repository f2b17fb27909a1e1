using System.Globalization;

namespace Vostrane.Backend;

/// <summary>The weekly show of players' vehicles. It checks who may enter and rate vehicles, and marks the winners.</summary>
sealed class VehicleShow(ItemShelf shelf, ServiceRules rules) : IShowEntries
{
    public const string Kind = "VehiclePreset";

    /// <summary>The tag of items that have won a show. Only the service sets it.</summary>
    public const string Winner = "Winner";

    /// <summary>Name of the item property that holds the number of the weekly show for which a vehicle was entered.</summary>
    const string Number = "CarShowIteration";

    const int Winners = 3;

    // States of the weekly show: players enter vehicles (0), then vote (1), then the show is over (2).
    const int Entering = 0;
    const int Voting = 1;
    const int Over = 2;

    int Told(string key) => Whole(rules.TitleDataOn(shelf.Now).GetValueOrDefault(key));

    static int Whole(string? text) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : 0;

    static bool HasWon(ItemData data) => data.Item.Tags.Contains(Winner);

    /// <summary>Whether a player may rate an entry now. A winner can only be rated by players who have bought a copy.</summary>
    public bool TakesStars(ItemData data, string player) =>
        HasWon(data) ? data.Keepers.Contains(player) : Told("carShowState") == Voting;

    public async Task Prepare(string player, string id, ItemDraft draft)
    {
        if (draft.Kind != Kind || Told("carShowState") != Entering)
            throw new BackendException("The show takes no entries");
        int entries = shelf.All.Count(data =>
            data.Item is { Kind: Kind, IsPublished: true }
            && data.Item.Creator != player
            && Whole(data.Item.Properties.GetValueOrDefault(Number)) == Told(Number)
        );
        if (entries >= Told("CarShowMaxParticipants"))
            throw new BackendException("The show is full");
        await new PlayerItems(shelf, player, "").Store(
            draft with
            {
                Id = shelf.Find(id) == null ? "" : id,
                IsPublished = false,
                Properties = new Dictionary<string, string> { [Number] = $"{Told(Number)}" },
            },
            id
        );
    }

    public async Task Show(string player, string id)
    {
        if (shelf.Find(id) is not { } entry || entry.Item.Creator != player)
            return;
        entry.Publish(shelf.Now);
        shelf.Changed(entry);
        foreach (
            ItemData old in shelf
                .All.Where(data =>
                    data.Item.Kind == Kind
                    && data.Item.Creator == player
                    && data != entry
                    && !HasWon(data)
                )
                .ToArray()
        )
            await shelf.Remove(old);
    }

    /// <summary>Marks the winners of finished shows, and removes all other entries of earlier weeks.</summary>
    public async Task Settle()
    {
        int current = Told(Number);
        bool isOver = Told("carShowState") == Over;
        IGrouping<int, ItemData>[] shows =
        [
            .. shelf
                .All.Where(static data => data.Item.Kind == Kind && data.Item.IsPublished)
                .GroupBy(static data => Whole(data.Item.Properties.GetValueOrDefault(Number))),
        ];
        foreach (IGrouping<int, ItemData> show in shows)
        {
            if (show.Key > current || show.Key == current && !isOver)
                continue;
            if (!show.Any(HasWon))
                Crown(show);
            if (show.Key < current)
                foreach (ItemData loser in show.Where(static data => !HasWon(data)))
                    await shelf.Remove(loser);
        }
    }

    void Crown(IEnumerable<ItemData> show)
    {
        IEnumerable<PlayerItem> best = ItemOrder.Sort(
            show.Select(static data => data.Shown),
            ItemSearch.BestFirst
        );
        foreach (PlayerItem item in best.Take(Winners))
        {
            ItemData winner = shelf.Find(item.Id)!;
            winner.Mark(Winner);
            shelf.Changed(winner);
        }
    }
}
