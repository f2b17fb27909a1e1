using System.Text.Json.Serialization;

namespace Vostrane.Backend;

/// <summary>A shared item's record in the service, without its files.</summary>
public sealed class ItemData
{
    /// <summary>The public part of the item. Its rating is calculated from <see cref="Stars"/> each time it is shown.</summary>
    public PlayerItem Item { get; set; } = new("", "", "");

    /// <summary>The stars that each player gave, by account id.</summary>
    public Dictionary<string, int> Stars { get; set; } = [];

    /// <summary>The households of the players who gave stars, by account id, as far as they are known.</summary>
    public Dictionary<string, string> Households { get; set; } = [];

    /// <summary>
    /// Account ids of the players who have the item among their favourites. For a vehicle that has won the weekly show, these
    /// are the players who own a copy of it.
    /// </summary>
    public HashSet<string> Keepers { get; set; } = [];

    /// <summary>Players' complaints about the item, by account id.</summary>
    public Dictionary<string, string> Reports { get; set; } = [];

    /// <summary>Publishes the item, so that all players can find it.</summary>
    internal void Publish(DateTime now) => Item = Item with { IsPublished = true, Changed = now };

    /// <summary>Replaces the public part of the item by a new version of it.</summary>
    internal void Renew(PlayerItem version) => Item = version;

    /// <summary>Marks the item with another tag.</summary>
    internal void Mark(string tag) => Item = Item with { Tags = [.. Item.Tags, tag] };

    /// <summary>
    /// Stores the number of stars with which a player rates the item. It replaces his earlier rating, and that of others in
    /// his household: anybody can create several accounts.
    /// </summary>
    public void Rate(string player, int stars, string household = "")
    {
        if (household != "")
        {
            foreach ((string other, string his) in Households)
                if (his == household)
                    Stars.Remove(other);
            Households[player] = household;
        }
        Stars[player] = stars;
    }

    /// <summary>The item as other players see it, with its current rating.</summary>
    [JsonIgnore]
    public PlayerItem Shown =>
        Item with
        {
            Rating = Stars.Count == 0 ? 0 : (float)Stars.Values.Average(),
            Votes = Stars.Count,
            FiveStars = Stars.Values.Count(static stars => stars == 5),
        };
}
