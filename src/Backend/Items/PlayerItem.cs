namespace Vostrane.Backend;

/// <summary>An item that a player has made and shares, as other players see it.</summary>
/// <param name="Kind">What it is: "CustomMap" for a level, "VehiclePreset" for a vehicle.</param>
/// <param name="Creator">The account id of the player who made it.</param>
public sealed record PlayerItem(string Id, string Kind, string Creator)
{
    public string Title { get; init; } = "";
    public string Description { get; init; } = "";
    public IReadOnlyList<string> Tags { get; init; } = [];

    /// <summary>Properties that the game sets for its own use, such as "Filename" or "AuthorName".</summary>
    public IReadOnlyDictionary<string, string> Properties { get; init; } =
        new Dictionary<string, string>();

    /// <summary>Counts how often the item was stored, from 1.</summary>
    public int Version { get; init; }

    /// <summary>Published items are seen by all players, drafts by their creator only.</summary>
    public bool IsPublished { get; init; }

    /// <summary>When it was first and last stored (UTC). Ratings don't count.</summary>
    public DateTime Created { get; init; }
    public DateTime Changed { get; init; }

    /// <summary>The names of its files.</summary>
    public IReadOnlyList<string> Files { get; init; } = [];

    /// <summary>The average of all stars, 0 without a rating.</summary>
    public float Rating { get; init; }

    public int Votes { get; init; }

    /// <summary>How many players gave the full five stars.</summary>
    public int FiveStars { get; init; }
}
