namespace Vostrane.Game;

/// <summary>
/// What the player gets from a crate or a special offer. <c>Amounts</c> has the number of each item in <c>Names</c>, at the
/// same index.
/// </summary>
public sealed record CrateContents(Crate.Rarity Rarity, int Points, int Gold, int Parts)
{
    public string[] Names { get; init; } = [];
    public int[] Amounts { get; init; } = [];
}
