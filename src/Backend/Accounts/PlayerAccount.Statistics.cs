namespace Vostrane.Backend;

/// <summary>Named figures of the player. The rules say how a new value joins the one before.</summary>
public sealed partial class PlayerAccount
{
    /// <summary>Joins values with those that are kept; answers how many.</summary>
    public int UpdateStatistics(IEnumerable<KeyValuePair<string, int>> values)
    {
        int count = 0;
        foreach (var (name, value) in values)
        {
            StatisticRule rule = Rules.RuleOf(name);
            int before = Statistic(name) ?? rule.Start;
            data.Statistics[name] = new() { Value = rule.Join(before, value), Day = service.Today };
            count++;
        }
        Changed();
        return count;
    }

    /// <summary>The best of all accounts by a figure; the highest value leads.</summary>
    public IReadOnlyList<LeaderboardEntry> Leaderboard(string name, int start, int most) =>
        [.. service.Board(name).Skip(start).Take(most).Select(static entry => entry.Place)];

    /// <summary>The player's own place on a board, or null if he has none.</summary>
    public LeaderboardEntry? OwnPlace(string name) =>
        service.Board(name).FirstOrDefault(entry => entry.Account == data).Place;

    /// <summary>A figure, or null if the player has none; those that count a day are gone on the next.</summary>
    public int? Statistic(string name) => service.Statistic(data, name);
}
