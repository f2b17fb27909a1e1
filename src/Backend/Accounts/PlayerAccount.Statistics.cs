using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>The player's named statistics. The service's rules say how a new value is combined with the old one.</summary>
public sealed partial class PlayerAccount
{
    /// <summary>
    /// The greatest number of statistics that a player can have. <see cref="LongestFigure"/> is the greatest length of their
    /// names, in characters.
    /// </summary>
    const int MostFigures = 500;
    const int LongestFigure = 60;

    /// <summary>Name of the statistic that counts the crates opened today.</summary>
    const string CratesOpened = "CratesOpened";

    DateOnly Today => DateOnly.FromDateTime(Now);

    public async Task<int> UpdateStatistics(IReadOnlyDictionary<string, int> values)
    {
        if (
            data.Statistics.Keys.Union(values.Keys).Count() > MostFigures
            || values.Keys.Any(static name => name.Length > LongestFigure)
        )
            throw new BackendException("There are too many figures");
        string[] taken = [.. values.Keys.Where(name => IsHisToTell(name, values[name]))];
        foreach (string name in taken)
            Join(name, values[name]);
        Changed();
        await host.Boards.Put(data, taken);
        return taken.Length;
    }

    /// <summary>
    /// Whether a player's game may report this value of a statistic. It can't report what the service counts itself, nor
    /// lower the count of an offence.
    /// </summary>
    bool IsHisToTell(string name, int value) =>
        name != CratesOpened
        && !Rules.RuleOf(name).IsChecked
        && (value > 0 || !Rules.CountsOffences(name));

    /// <summary>
    /// Enters a drag run on two leaderboards, one for the fastest time and one for the highest speed. Refuses runs that no
    /// vehicle can have driven.
    /// </summary>
    async Task<JsonObject?> Enter(DragRun run)
    {
        double seconds = run.Milliseconds / 1000.0;
        if (!run.IsPossible() || host.ChecksPace && data.LastDragRun.AddSeconds(seconds) > Now)
            throw new BackendException($"Nobody drives like that: {run.Strip} in {seconds} s");
        data.LastDragRun = Now;
        string[] boards = DragStrip.Of(run.Strip).BoardsFor(run.IsSprayed);
        Join(boards[0], -run.Milliseconds);
        Join(boards[1], run.Speed);
        Changed();
        await host.Boards.Put(data, boards);
        return [];
    }

    void Join(string name, int value)
    {
        StatisticRule rule = Rules.RuleOf(name);
        int before = data.Statistic(name, Rules, Today) ?? rule.Start;
        data.Statistics[name] = new() { Value = rule.Join(before, value), Day = Today };
    }

    public Task<IReadOnlyList<LeaderboardEntry>> Leaderboard(string name, int start, int most) =>
        host.Boards.Top(name, start, most);

    public Task<LeaderboardEntry?> OwnPlace(string name) => host.Boards.PlaceOf(name, data.Id);

    public Task<int?> Statistic(string name) => Task.FromResult(data.Statistic(name, Rules, Today));
}
