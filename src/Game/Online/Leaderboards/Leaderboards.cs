using System.Globalization;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Formats the names and values of leaderboards.</summary>
static class Leaderboards
{
    /// <summary>Number of digits at the end of players' stored names, which aren't shown.</summary>
    const int Digits = 6;

    public static LeaderboardType TypeOf(string board) =>
        board.Contains("TimesWonCarShow") ? LeaderboardType.Value
        : board.Contains("Speed") ? LeaderboardType.Speed
        : board.Contains("Time") ? LeaderboardType.Time
        : LeaderboardType.Value;

    /// <summary>Formats a value, without its unit.</summary>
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

    /// <summary>
    /// A player's name without the digits at its end, and without markup, because anybody can choose any name. Null if the
    /// stored name, with its digits, has fewer than <c>least</c> characters.
    /// </summary>
    public static string? NameOf(string? displayName, int least) =>
        displayName?.Length >= least
            ? PlayerName.OneLine(displayName[..^Digits]).Replace('<', '*')
            : null;
}
