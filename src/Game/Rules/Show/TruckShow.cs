using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// The weekly truck show. Players enter a vehicle, look at those of others and give them stars; the service names the winners,
/// whom everybody can buy as a copy.
/// </summary>
public static class TruckShow
{
    /// <summary>Number of vehicles shown at a time.</summary>
    public const int Stands = 6;

    const string Kind = "VehiclePreset";
    const string BuildFile = "compressedPreset";
    const string Running = "CurrentParticipant";
    const string Winner = "Winner";
    const string Number = "CarShowIteration";

    /// <summary>Hour (UTC) from which the vote's leaders are shown first.</summary>
    const int EveningHour = 19;

    /// <summary>The show's phases, numbered as the service counts them.</summary>
    public enum Phase
    {
        Entering = 0,
        Voting = 1,
        Over = 2,
    }

    static BackendLogin Login => BackendLogin.Instance;

    public static Phase Now => (Phase)Login.TitleData.Show.carShowState;

    public static bool IsEvening => ShowSchedule.ShowTime.Hour >= EveningHour;

    internal static bool HasWon(PlayerItem item) => item.Tags.Contains(Winner);

    /// <summary>Whether an item is an entry in the truck show with the number <c>show</c>.</summary>
    internal static bool IsIn(PlayerItem item, int show) =>
        item.Kind == Kind && item.Properties.GetValueOrDefault(Number) == $"{show}";

    /// <summary>Today's price in gold for entering a vehicle in the show.</summary>
    public static int EntryPrice =>
        Login.TitleData.Show.carShowFreeMode ? 0 : Login.TitleData.Show.carShowEntryPriceGold;

    public static bool IsHallOfFame(CarShowMode mode) =>
        mode is CarShowMode.HallOfFameLatest or CarShowMode.HallOfFameTop;

    /// <summary>The time at which the next phase begins; null if the service doesn't say.</summary>
    public static DateTime? NextPhase
    {
        get
        {
            List<int> days = Now switch
            {
                Phase.Entering => Login.TitleData.Show.CarShowPhase1Day,
                Phase.Voting => Login.TitleData.Show.CarShowPhase2Day,
                _ => Login.TitleData.Show.CarShowPhase0Day,
            };
            return days.Exists(static day => day is >= 0 and <= 6)
                ? ShowSchedule.GetNextWeekday(days)
                : null;
        }
    }

    /// <summary>Which list of entries is displayed first when the player opens this week's vehicle show.</summary>
    public static CarShowMode FirstMode() =>
        Now != Phase.Voting ? CarShowMode.CurrentLatest
        : IsEvening ? CarShowMode.CurrentTop
        : Chance.Game.Value > 0.5f ? CarShowMode.CurrentNeedingVotes
        : CarShowMode.CurrentRandom;

    static ItemSearch SearchFor(CarShowMode mode)
    {
        ItemSearch search = new(Kind)
        {
            Order = mode switch
            {
                CarShowMode.HallOfFameLatest => ItemSearch.NewestFirst,
                CarShowMode.HallOfFameTop => ItemSearch.BestFirst,
                CarShowMode.CurrentRandom => RandomOrder(),
                CarShowMode.CurrentNeedingVotes => "rating/totalCount asc",
                CarShowMode.CurrentLatest => "lastModifiedDate desc",
                _ => Login.TitleData.Show.TruckShowTopSorting is { Length: > 0 } order
                    ? order
                    : ItemSearch.BestFirst,
            },
        };
        return IsHallOfFame(mode) ? search with { Tag = Winner } : OfThisWeek(search);
    }

    static ItemSearch OfThisWeek(ItemSearch search) =>
        search with
        {
            Tag = Running,
            Properties = new Dictionary<string, string>
            {
                [Number] = $"{Login.TitleData.Show.carShowIteration}",
            },
        };

    /// <summary>
    /// Picks an order that looks random: sorted by title, maker or description, which have nothing to do with a vehicle's
    /// quality.
    /// </summary>
    static string RandomOrder()
    {
        string field =
            Chance.Game.Value > 0.5f ? "description/NEUTRAL"
            : Chance.Game.Value > 0.5f ? "DisplayProperties/Author"
            : "title/NEUTRAL";
        return field + (Chance.Game.Value > 0.5f ? " asc" : " desc");
    }

    /// <summary>
    /// Fetches the ids of all vehicles in a list at once. If each page were fetched separately, some vehicles would appear
    /// twice and others never, because new votes change the order.
    /// </summary>
    public static void FetchList(CarShowMode mode, Action<List<string>> answer, Action failed)
    {
        Login.Client.AskItems(Ask, answer, Failed(failed));

        async Task<List<string>> Ask(IPlayerItems items)
        {
            // Most vehicles that the server returns for one request.
            const int Most = 50;
            if (Login.Embedded is { } own)
                await ShowGuests.Come(own.Items);
            ItemSearch search = SearchFor(mode) with { Count = Most };
            List<string> ids = [];
            IReadOnlyList<PlayerItem> found;
            do
            {
                found = await items.Find(search with { Start = ids.Count });
                ids.AddRange(found.Select(static item => item.Id));
            } while (found.Count == Most);
            return [.. ids.Distinct()];
        }
    }

    /// <summary>Fetches the vehicles with these ids. What can't be read or is gone is left out.</summary>
    public static void Fetch(
        IReadOnlyList<string> ids,
        Action<List<ShowEntry>> answer,
        Action failed
    )
    {
        Login.Client.AskItems(
            Ask,
            found => answer([.. found.Select(Read).OfType<ShowEntry>()]),
            Failed(failed)
        );

        async Task<List<(PlayerItem, byte[])>> Ask(IPlayerItems items)
        {
            List<(PlayerItem, byte[])> entries = [];
            foreach (PlayerItem item in await items.Get(ids))
                if (item.Files.Contains(BuildFile))
                    entries.Add((item, await items.Download(item.Id, BuildFile)));
            return entries;
        }
    }

    /// <summary>
    /// Puts a copy of a truck show entry into the player's garage, as a gift from the account service. <c>id</c> is the id of
    /// the entry.
    /// </summary>
    internal static void TakeGift(string id) =>
        Login.Client.AskItems(
            async items =>
                await items.Get([id]) is [var item]
                    ? (item, await items.Download(id, BuildFile))
                    : throw new BackendException($"There is no entry {id}"),
            found =>
            {
                if (Read(found) is not { } entry)
                    return;
                GarageManager.Instance.AddCustomVehicleToGarageWithWait(entry.TakeCopy());
                Own(id);
            },
            BackendClient.OnErrorShared
        );

    /// <summary>Tells the service that the player owns a copy of a winner; this counts as five stars for it.</summary>
    internal static void Own(string id) =>
        Login.Client.AskItems(
            async items =>
            {
                await items.Keep(id, true);
                return await items.Rate(id, 5);
            },
            null,
            BackendClient.OnErrorShared
        );

    static ShowEntry? Read((PlayerItem Item, byte[] Build) entry)
    {
        try
        {
            VehiclePreset build = GarageManager.Instance.DecompressPreset(entry.Build);
            VehicleInfo.Tame(build);
            // Removes parts that are owned but not fitted to the truck, because buyers of a copy don't get them.
            GarageManager.Instance.SanitizeParts(build);
            return new(entry.Item, build);
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"The entry {entry.Item.Id} can't be read: {error.Message}");
            return null;
        }
    }

    /// <summary>Answers how many vehicles this week's show has, and whether one of them is the player's.</summary>
    public static void CountEntries(Action<int, bool> answer, Action failed)
    {
        Login.Client.AskItems(Ask, found => answer(found.Count, found.HasOwn), Failed(failed));

        static async Task<(int Count, bool HasOwn)> Ask(IPlayerItems items)
        {
            ItemSearch all = OfThisWeek(new(Kind));
            int own = await items.Count(all with { Creator = Login.hello });
            return (await items.Count(all), own > 0);
        }
    }

    /// <summary>
    /// Turns a vehicle into an item that can be entered in the truck show. <c>maker</c> is the name of the player who built
    /// it, and <c>show</c> the number of the show.
    /// </summary>
    internal static ItemDraft DraftOf(VehiclePreset build, string maker, int show) =>
        new(Kind)
        {
            Title = build.vehicleName,
            Description = maker,
            Tags = [Kind, Running],
            Properties = new Dictionary<string, string> { [Number] = $"{show}" },
            Files = new Dictionary<string, byte[]>
            {
                [BuildFile] = GarageManager.Instance.CompressPreset(build),
            },
        };

    /// <summary>Turns the player's vehicle into an item for this week's show.</summary>
    internal static ItemDraft DraftOf(VehiclePreset build) =>
        DraftOf(
            build,
            MultiplayerManager.instance.Naming.myName is { Length: > 0 } name ? name : "PlayerName",
            Login.TitleData.Show.carShowIteration
        );

    public static void Report(string id, Action told, Action failed) =>
        Login.Client.AskItems(items => items.Report(id, ""), _ => told(), Failed(failed));

    static Action<BackendError> Failed(Action failed) =>
        error =>
        {
            BackendClient.OnErrorShared(error);
            failed();
        };
}
