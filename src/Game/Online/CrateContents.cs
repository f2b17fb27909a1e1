namespace Vostrane.Game;

/// <summary>What was in a crate or an offer; names and amounts of items belong together.</summary>
public sealed record CrateContents(Crate.Rarity Rarity, int Points, int Gold, int Parts)
{
    public string[] Names { get; init; } = [];
    public int[] Amounts { get; init; } = [];
}
