namespace Vostrane.Backend;

/// <summary>Named figures of the player. The rules say how a new value joins the one before.</summary>
public sealed partial class PlayerAccount
{
    /// <summary>Limits for the number of a player's statistics, and for the length of their names.</summary>
    const int MostFigures = 500;
    const int LongestFigure = 60;

    DateOnly Today => DateOnly.FromDateTime(Now);

    public async Task<int> UpdateStatistics(IReadOnlyDictionary<string, int> values)
    {
        if (
            data.Statistics.Keys.Union(values.Keys).Count() > MostFigures
            || values.Keys.Any(static name => name.Length > LongestFigure)
        )
            throw new BackendException("There are too many figures");
        foreach (var (name, value) in values)
        {
            StatisticRule rule = Rules.RuleOf(name);
            int before = data.Statistic(name, Rules, Today) ?? rule.Start;
            data.Statistics[name] = new() { Value = rule.Join(before, value), Day = Today };
        }
        Changed();
        await host.Boards.Put(data, [.. values.Keys]);
        return values.Count;
    }

    public Task<IReadOnlyList<LeaderboardEntry>> Leaderboard(string name, int start, int most) =>
        host.Boards.Top(name, start, most);

    public Task<LeaderboardEntry?> OwnPlace(string name) => host.Boards.PlaceOf(name, data.Id);

    public Task<int?> Statistic(string name) => Task.FromResult(data.Statistic(name, Rules, Today));
}
