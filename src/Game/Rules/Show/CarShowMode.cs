namespace Vostrane.Game;

/// <summary>Lists of the truck show: which vehicles they hold, and in which order.</summary>
public enum CarShowMode
{
    /// <summary>Winners of earlier shows, the newest first.</summary>
    HallOfFameLatest = 0,

    /// <summary>Winners of earlier shows, the best first.</summary>
    HallOfFameTop = 1,
    CurrentRandom = 2,

    /// <summary>Sorts this week's vehicles by votes, the fewest first.</summary>
    CurrentNeedingVotes = 3,
    CurrentLatest = 4,
    CurrentTop = 5,
}
