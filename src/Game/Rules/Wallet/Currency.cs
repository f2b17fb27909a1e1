namespace Vostrane.Game;

/// <summary>What things are paid with. Points are the player's own; gold and rare parts are his account's.</summary>
public enum Currency
{
    Points = 0,
    Gold = 1,
    RareParts = 2,
}
