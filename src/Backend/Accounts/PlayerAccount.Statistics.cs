namespace Vostrane.Backend;

/// <summary>The player's named statistics. The service's rules say how a new value is combined with the old one.</summary>
public sealed partial class PlayerAccount
{
    /// <summary>Limits for the number of a player's statistics, and for the length of their names.</summary>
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
    /// Whether the game may report this value itself. Crates are counted by the account, and offences can't be reduced.
    /// </summary>
    bool IsHisToTell(string name, int value) =>
        name != CratesOpened && (value > 0 || !Rules.Offences.Values.Contains(name));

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
