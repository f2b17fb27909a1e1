namespace Vostrane.Backend;

/// <summary>An item in a catalogue, sold or given away by the service.</summary>
public sealed record CatalogItem(string Catalog, string Id, string Name)
{
    public IReadOnlyList<string> Tags { get; init; } = [];

    /// <summary>The price in each currency that buys the item; "RM" is real money, in cents.</summary>
    public IReadOnlyDictionary<string, int> Prices { get; init; } = new Dictionary<string, int>();

    /// <summary>If the item is a box: the money in it, by currency.</summary>
    public IReadOnlyDictionary<string, int> Currencies { get; init; } =
        new Dictionary<string, int>();

    /// <summary>If the item is a box: the ids of the items in it. An id is repeated for each copy.</summary>
    public IReadOnlyList<string> Items { get; init; } = [];

    /// <summary>Whether the item is a box, whose contents the player gets as soon as he buys it.</summary>
    public bool IsBox => Items.Count + Currencies.Count > 0;

    /// <summary>How many times the item can be used; 0 means without limit.</summary>
    public int Uses { get; init; }

    /// <summary>Whether every account may claim the item once for free.</summary>
    public bool IsGift { get; init; }

    /// <summary>The item of the same catalogue that a player must have to claim this one; empty for none.</summary>
    public string Needs { get; init; } = "";
}
