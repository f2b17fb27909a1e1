namespace Vostrane.Backend;

/// <summary>Search among published items, and the order of its results. An empty condition lets everything through.</summary>
public sealed record ItemSearch(string Kind)
{
    /// <summary>Sorting by the number of five-star votes, then by the average vote.</summary>
    public const string BestFirst = "rating/Count5Star desc, rating/average desc";

    public const string NewestFirst = "CreationDate desc";

    /// <summary>Words that title, description or author's name contain, in any letter case.</summary>
    public string Text { get; init; } = "";

    public string Tag { get; init; } = "";

    /// <summary>The account id of the creator.</summary>
    public string Creator { get; init; } = "";

    /// <summary>Leaves out items that were last changed before this moment (UTC).</summary>
    public DateTime ChangedSince { get; init; }

    /// <summary>Properties that the item must have.</summary>
    public IReadOnlyDictionary<string, string> Properties { get; init; } =
        new Dictionary<string, string>();

    /// <summary>Fields with "asc" or "desc", the first one counting most; <see cref="ItemOrder"/> names them.</summary>
    public string Order { get; init; } = BestFirst;

    /// <summary>How many items to pass over, for further pages.</summary>
    public int Start { get; init; }

    /// <summary>Number of results wanted; the service sends at most 50.</summary>
    public int Count { get; init; } = 20;
}
