namespace Vostrane.Game;

/// <summary>Styles of ready-made suspension set-ups; User marks those of the player.</summary>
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
