namespace Vostrane.Game;

/// <summary>Styles of ready suspension builds; User marks the player's own.</summary>
public enum SuspensionBuildStyle
{
    AllRounderPro = 0,
    AllRounderMax = 1,
    RacerPro = 2,
    RacerMax = 3,
    CrawlerPro = 4,
    CrawlerMax = 5,
    DragsterMax = 6,
    DrifterMax = 7,
    User = 8,
}
