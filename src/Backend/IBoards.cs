namespace Vostrane.Backend;

/// <summary>Leaderboards: players ranked by a statistic.</summary>
public interface IBoards
{
    /// <summary>Part of a leaderboard; the highest value comes first.</summary>
    Task<IReadOnlyList<LeaderboardEntry>> Top(string board, int start, int most);

    /// <summary>A player's position on a leaderboard, or null if he isn't on it.</summary>
    Task<LeaderboardEntry?> PlaceOf(string board, string account);

    /// <summary>Removes a player from all leaderboards.</summary>
    Task Remove(AccountData account);

    /// <summary>Copies an account's current statistics to the leaderboards with the given names.</summary>
    Task Put(AccountData account, IReadOnlyCollection<string> boards);
}
