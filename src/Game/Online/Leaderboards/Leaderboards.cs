using System.Globalization;

namespace Vostrane.Game;

/// <summary>Formats the names and values of leaderboards.</summary>
static class Leaderboards
{
    /// <summary>The digits that names in rooms end with.</summary>
    const int Digits = 6;

    public static LeaderboardType TypeOf(string board) =>
        board.Contains("TimesWonCarShow") ? LeaderboardType.Value
        : board.Contains("Speed") ? LeaderboardType.Speed
        : board.Contains("Time") ? LeaderboardType.Time
        : LeaderboardType.Value;

    /// <summary>A value without its unit.</summary>
    public static string Format(int value, LeaderboardType type) =>
        type switch
        {
            LeaderboardType.Time => TimeSpan
                .FromMilliseconds(-(double)value)
                .ToString("mm':'ss':'fff", CultureInfo.InvariantCulture),
            LeaderboardType.Speed => (value / 100f).ToString(
                "###.##",
                CultureInfo.InvariantCulture
            ),
            _ => value.ToString("### ##0", CultureInfo.InvariantCulture).Trim(),
        };

    /// <summary>A name without its digits, or null if there is too little of it.</summary>
    public static string? NameOf(string? displayName, int least) =>
        displayName?.Length >= least ? displayName[..^Digits] : null;
}
