namespace Vostrane.Game;

/// <summary>Which vehicles of the truck show are looked at, and in which order.</summary>
public enum CarShowMode
{
    /// <summary>Winners of earlier shows, the newest first.</summary>
    HallOfFameLatest = 0,

    /// <summary>The same, the best first.</summary>
    HallOfFameTop = 1,
    CurrentRandom = 2,

    /// <summary>This week's vehicles with the fewest votes first.</summary>
    CurrentNeedingVotes = 3,
    CurrentLatest = 4,
    CurrentTop = 5,
}
