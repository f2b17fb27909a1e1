namespace Vostrane.Game;

/// <summary>The game's currencies. Points are kept in the save; gold and rare parts in the player's account.</summary>
public enum Currency
{
    Points = 0,
    Gold = 1,
    RareParts = 2,
}
