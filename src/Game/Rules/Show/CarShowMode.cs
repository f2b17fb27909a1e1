namespace Vostrane.Game;

/// <summary>The lists that the truck show can display: which vehicles they hold, and in which order.</summary>
public enum CarShowMode
{
    /// <summary>Winners of earlier shows, the newest first.</summary>
    HallOfFameLatest = 0,

    /// <summary>Winners of earlier shows, the best first.</summary>
    HallOfFameTop = 1,
    CurrentRandom = 2,

    /// <summary>This week's vehicles, those with the fewest votes first.</summary>
    CurrentNeedingVotes = 3,
    CurrentLatest = 4,
    CurrentTop = 5,
}
