using System.Globalization;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// Vehicles that come with the game and fill the truck show of a player without a server. Their votes differ each week.
/// </summary>
static class ShowGuests
{
    /// <summary>A vehicle in the folder content/Show.</summary>
    /// <param name="Liking">The average number of stars that it gets.</param>
    sealed record Guest(string Name, string Maker, float Liking);

    /// <summary>The account that owns the guests' vehicles. No player has it.</summary>
    const string Account = "guests";

    /// <summary>
    /// EarlierShows: number of past shows whose winners a new player finds in the hall of fame. Winners: number of winners of
    /// each show.
    /// </summary>
    const int EarlierShows = 2;
    const int Winners = 3;

    /// <summary>
    /// Enters the guests' vehicles that are missing in this week's show and the earlier ones, and adds their votes once
    /// voting has begun.
    /// </summary>
    public static async Task Come(ItemShelf shelf)
    {
        int now = BackendLogin.Instance.TitleData.Show.carShowIteration;
        if (now == 0)
            return;
        Guest[] all = ReadAll();
        for (int show = now - EarlierShows; show <= now; show++)
        {
            if (!shelf.All.Any(data => TruckShow.IsIn(data.Item, show) && IsKnown(data.Item)))
                for (int i = 0; i < (show == now ? all.Length : Winners); i++)
                    await Enter(shelf, all[(show * Winners + i) % all.Length], show, now);
            if (show == now && TruckShow.Now == TruckShow.Phase.Entering)
                continue;
            foreach (ItemData data in shelf.All)
                if (
                    data is { Item.Creator: Account, Stars.Count: 0 }
                    && TruckShow.IsIn(data.Item, show)
                )
                {
                    float liking = Array.Find(all, g => g.Name == data.Item.Title)?.Liking ?? 3;
                    Vote(data, liking, HashOf(data.Item.Id));
                    shelf.Changed(data);
                }
        }

        static bool IsKnown(PlayerItem item) => item.Creator == Account || TruckShow.HasWon(item);
    }

    static Guest[] ReadAll()
    {
        string file = Path.Combine(Resources.Folder, "Show", "makers.txt");
        return
        [
            .. SectionText
                .Read(file)
                .Section("makers")
                .Entries()
                .Select(static line =>
                {
                    int end = line.Value.LastIndexOf(' ');
                    return new Guest(
                        line.Key,
                        line.Value[..end],
                        float.Parse(line.Value[end..], CultureInfo.InvariantCulture)
                    );
                }),
        ];
    }

    static async Task Enter(ItemShelf shelf, Guest guest, int show, int now)
    {
        if (
            Resources.Load<TextAsset>($"Show/{guest.Name}") is not { } asset
            || GarageManager.Instance.DeserializeJsonPreset(asset) is not { } build
        )
            return;
        ItemDraft draft = TruckShow.DraftOf(build, guest.Maker, show);
        DateTime day = ShowSchedule.ShowTime.Date.AddDays(7 * (show - now));
        PlayerItem item = new($"guest-{show}-{guest.Name.Replace(' ', '-')}", draft.Kind, Account)
        {
            Title = draft.Title,
            Description = draft.Description,
            Tags = draft.Tags,
            Properties = draft.Properties,
            Version = 1,
            IsPublished = true,
            Created = day,
            Changed = day,
            Files = [.. draft.Files.Keys],
        };
        await shelf.Put(new() { Item = item }, draft.Files);
    }

    /// <summary>Computes a hash of a string that is the same in every run.</summary>
    static int HashOf(string text) => text.Aggregate(17, static (sum, letter) => sum * 31 + letter);

    /// <summary>
    /// Adds a random number of votes to a vehicle in the show. Their stars are spread around <c>liking</c>, and the seed
    /// makes them different each week.
    /// </summary>
    static void Vote(ItemData entry, float liking, int seed)
    {
        Chance chance = new(seed);
        float mood = liking + chance.Range(-0.5f, 0.5f);
        for (int voter = chance.Range(14, 48); voter > 0; voter--)
            entry.Rate(
                $"guest {voter}",
                Math.Clamp(Maths.Round(mood + chance.Range(-1.5f, 1.5f)), 1, 5)
            );
    }
}
