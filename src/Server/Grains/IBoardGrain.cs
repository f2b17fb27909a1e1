namespace Vostrane.Server;

/// <summary>A leaderboard of all players for one statistic; the grain's key is the statistic's name.</summary>
public interface IBoardGrain : IGrainWithStringKey
{
    /// <summary>Stores a player's latest value, which replaces his earlier one.</summary>
    /// <param name="day">The day of the value, in days since the year 1.</param>
    Task Put(string account, string? name, int value, int day);

    Task Remove(string account);

    Task<BoardPlace[]> Top(int start, int most);

    Task<BoardPlace?> PlaceOf(string account);
}

/// <summary>A player's place on a leaderboard: his name, his position, which is 0 for the first, and his value.</summary>
[GenerateSerializer]
public readonly record struct BoardPlace(
    [property: Id(0)] string? Name,
    [property: Id(1)] int Position,
    [property: Id(2)] int Value
);
