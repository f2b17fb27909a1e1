namespace Vostrane.Backend;

/// <summary>
/// A search among published items: the conditions that they must meet, and the order of the results. Conditions left empty
/// are ignored.
/// </summary>
public sealed record ItemSearch(string Kind)
{
    /// <summary>Sorting by the number of five-star votes, then by the average vote.</summary>
    public const string BestFirst = "rating/Count5Star desc, rating/average desc";

    public const string NewestFirst = "CreationDate desc";

    /// <summary>Text to look for in the title, description and author's name, ignoring case.</summary>
    public string Text { get; init; } = "";

    public string Tag { get; init; } = "";

    /// <summary>Finds only items made by the player with this account id. If empty, items of all players are found.</summary>
    public string Creator { get; init; } = "";

    /// <summary>Leaves out items that were last changed before this moment (UTC).</summary>
    public DateTime ChangedSince { get; init; }

    /// <summary>
    /// Only items whose properties have exactly these values are found. For example, "CarShowIteration" selects the entries
    /// of one weekly vehicle show.
    /// </summary>
    public IReadOnlyDictionary<string, string> Properties { get; init; } =
        new Dictionary<string, string>();

    /// <summary>Sorting fields with "asc" or "desc", the most important first. <see cref="ItemOrder"/> lists them.</summary>
    public string Order { get; init; } = BestFirst;

    /// <summary>The number of results to skip, to get further pages.</summary>
    public int Start { get; init; }

    /// <summary>Number of results wanted; the service sends at most 50.</summary>
    public int Count { get; init; } = 20;
}
