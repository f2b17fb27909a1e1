namespace Vostrane.Game;

/// <summary>The contents of a crate or an offer. Each name of an item has its amount at the same index.</summary>
public sealed record CrateContents(Crate.Rarity Rarity, int Points, int Gold, int Parts)
{
    public string[] Names { get; init; } = [];
    public int[] Amounts { get; init; } = [];
}
