using System.Text.Json.Serialization;

namespace Vostrane.Backend;

/// <summary>What the service keeps of an item beside its files.</summary>
public sealed class ItemData
{
    /// <summary>What everybody may know, but for the votes, which are counted anew each time.</summary>
    public PlayerItem Item { get; set; } = new("", "", "");

    /// <summary>The stars that each player gave, by account id.</summary>
    public Dictionary<string, int> Stars { get; set; } = [];

    /// <summary>The players who have it among their favourites.</summary>
    public HashSet<string> Keepers { get; set; } = [];

    /// <summary>What players say against it, by account id.</summary>
    public Dictionary<string, string> Reports { get; set; } = [];

    /// <summary>The item as others see it now.</summary>
    [JsonIgnore]
    public PlayerItem Shown =>
        Item with
        {
            Rating = Stars.Count == 0 ? 0 : (float)Stars.Values.Average(),
            Votes = Stars.Count,
            FiveStars = Stars.Values.Count(static stars => stars == 5),
        };
}
