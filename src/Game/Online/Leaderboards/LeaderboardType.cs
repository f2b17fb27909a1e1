namespace Vostrane.Game;

/// <summary>The unit of a leaderboard's figures.</summary>
public enum LeaderboardType
{
    /// <summary>Milliseconds below zero, so that the fastest run has the highest value.</summary>
    Time,

    /// <summary>A hundredth of a mile an hour each.</summary>
    Speed,
    Value,
}
