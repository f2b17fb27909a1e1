namespace Vostrane.Backend;

/// <summary>Players in the order of a figure.</summary>
public interface IBoards
{
    /// <summary>The best by a figure; the highest value leads.</summary>
    Task<IReadOnlyList<LeaderboardEntry>> Top(string board, int start, int most);

    /// <summary>A player's place, or null if he has none.</summary>
    Task<LeaderboardEntry?> PlaceOf(string board, string account);

    /// <summary>Takes a player off all boards.</summary>
    Task Remove(AccountData account);

    /// <summary>Notes a player's new values.</summary>
    Task Put(AccountData account, IReadOnlyCollection<string> boards);
}
