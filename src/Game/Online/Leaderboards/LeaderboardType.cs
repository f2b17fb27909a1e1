namespace Vostrane.Game;

/// <summary>What a leaderboard's values measure.</summary>
public enum LeaderboardType
{
    /// <summary>Time in milliseconds, stored as a negative number, so that the fastest run has the highest value.</summary>
    Time,

    /// <summary>Speed in hundredths of a mile an hour.</summary>
    Speed,
    Value,
}
