namespace Vostrane.Server;

/// <summary>The players in the order of one figure; its key is the figure's name.</summary>
public interface IBoardGrain : IGrainWithStringKey
{
    /// <summary>Notes a player's value.</summary>
    /// <param name="day">The day of the value, in days since the year 1.</param>
    Task Put(string account, string? name, int value, int day);

    Task Remove(string account);

    Task<BoardPlace[]> Top(int start, int most);

    Task<BoardPlace?> PlaceOf(string account);
}

/// <summary>A place on a board, counted from 0.</summary>
[GenerateSerializer]
public readonly record struct BoardPlace(
    [property: Id(0)] string? Name,
    [property: Id(1)] int Position,
    [property: Id(2)] int Value
);
