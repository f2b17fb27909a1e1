using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>
/// A leaderboard. It is saved every few seconds, not after each change. Values that are lost if the server crashes are added
/// again when the player logs in, because his account contains them too.
/// </summary>
sealed class BoardGrain(
    [PersistentState("board", GrainStore.Name)] IPersistentState<BoardGrain.Data> state,
    ServiceRules rules,
    TimeProvider clock
) : Grain, IBoardGrain
{
    public sealed class Entry
    {
        public string Account { get; set; } = "";
        public string? Name { get; set; }
        public int Value { get; set; }
        public int Day { get; set; }
    }

    public sealed class Data
    {
        /// <summary>All entries of the leaderboard, highest value first.</summary>
        public List<Entry> Entries { get; set; } = [];
    }

    /// <summary>Greatest number of entries on a leaderboard.</summary>
    const int Longest = 5000;

    static readonly TimeSpan writePause = TimeSpan.FromSeconds(5);

    bool isChanged;

    public override Task OnActivateAsync(CancellationToken cancellationToken)
    {
        this.RegisterGrainTimer(Write, new GrainTimerCreationOptions(writePause, writePause));
        return Task.CompletedTask;
    }

    public override Task OnDeactivateAsync(
        DeactivationReason reason,
        CancellationToken cancellationToken
    ) => Write();

    async Task Write()
    {
        if (!isChanged)
            return;
        isChanged = false;
        await state.WriteStateAsync();
    }

    public Task Put(string account, string? name, int value, int day)
    {
        List<Entry> entries = state.State.Entries;
        int before = entries.FindIndex(entry => entry.Account == account);
        // Whether the player already had this value. If so, he keeps his place among players with equal values; otherwise he
        // is placed behind them.
        bool isSame = before >= 0 && entries[before].Value == value;
        if (before >= 0)
            entries.RemoveAt(before);
        int place = isSame ? before : entries.FindIndex(entry => entry.Value < value);
        entries.Insert(
            place < 0 ? entries.Count : place,
            new()
            {
                Account = account,
                Name = name,
                Value = value,
                Day = day,
            }
        );
        if (entries.Count > Longest)
            entries.RemoveAt(Longest);
        isChanged = true;
        return Task.CompletedTask;
    }

    public Task Remove(string account)
    {
        isChanged |= state.State.Entries.RemoveAll(entry => entry.Account == account) > 0;
        return Task.CompletedTask;
    }

    /// <summary>
    /// The entries that the leaderboard shows now, with their places: on a daily board only today's, otherwise all.
    /// </summary>
    IEnumerable<(string Account, BoardPlace Place)> Places()
    {
        bool isDaily = rules.RuleOf(this.GetPrimaryKeyString()).IsDaily;
        int today = DateOnly.FromDateTime(clock.GetUtcNow().UtcDateTime).DayNumber;
        return state
            .State.Entries.Where(entry => !isDaily || entry.Day == today)
            .Select(
                static (entry, place) =>
                    (entry.Account, new BoardPlace(entry.Name, place, entry.Value))
            );
    }

    public Task<BoardPlace[]> Top(int start, int most) =>
        Task.FromResult<BoardPlace[]>([
            .. Places().Skip(start).Take(Math.Min(most, 100)).Select(static entry => entry.Place),
        ]);

    public Task<BoardPlace?> PlaceOf(string account)
    {
        foreach (var (owner, place) in Places())
            if (owner == account)
                return Task.FromResult<BoardPlace?>(place);
        return Task.FromResult<BoardPlace?>(null);
    }
}
