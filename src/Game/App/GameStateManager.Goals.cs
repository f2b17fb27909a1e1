namespace Vostrane.Game;

/// <summary>What the player has done since the game started. Whoever counts something up lets the day's goals look.</summary>
public partial class GameStateManager
{
    /// <summary>Before the multiplier.</summary>
    public int sessionPointsEarned;
    public int sessionPartsEarned;
    public int sessionUpgradesInstalled;
    public int sessionPartsInstalled;
    public int sessionWheelsInstalled;
    public int sessionMissionsCompleted;
    public int sessionCrawlsCompleted;
    public int sessionRacesCompleted;
    public int sessionRacesWon;
    public int sessionDerbiesCompleted;
    public int sessionDerbiesWon;
    public int sessionPaints;

    public void RefreshGoals() => FollowGoals();

    partial void FollowGoals();
}
