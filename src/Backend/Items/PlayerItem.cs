namespace Vostrane.Backend;

/// <summary>An item that a player has made and shares, as other players see it.</summary>
/// <param name="Kind">The kind of item: "CustomMap" for a level, "VehiclePreset" for a vehicle.</param>
/// <param name="Creator">The account id of the player who made it.</param>
public sealed record PlayerItem(string Id, string Kind, string Creator)
{
    public string Title { get; init; } = "";
    public string Description { get; init; } = "";
    public IReadOnlyList<string> Tags { get; init; } = [];

    /// <summary>Properties that the game sets for its own use, such as "Filename" or "AuthorName".</summary>
    public IReadOnlyDictionary<string, string> Properties { get; init; } =
        new Dictionary<string, string>();

    /// <summary>Number of the item's version, which rises by one each time it is stored, from 1.</summary>
    public int Version { get; init; }

    /// <summary>Published items are seen by all players, drafts by their creator only.</summary>
    public bool IsPublished { get; init; }

    /// <summary>
    /// Time (UTC) at which the item was first stored. <see cref="Changed"/> is the time of its latest version; ratings don't
    /// count as changes.
    /// </summary>
    public DateTime Created { get; init; }
    public DateTime Changed { get; init; }

    /// <summary>Names of the item's files.</summary>
    public IReadOnlyList<string> Files { get; init; } = [];

    /// <summary>The average of all stars, 0 without a rating.</summary>
    public float Rating { get; init; }

    public int Votes { get; init; }

    /// <summary>The number of players who gave five stars.</summary>
    public int FiveStars { get; init; }
}
