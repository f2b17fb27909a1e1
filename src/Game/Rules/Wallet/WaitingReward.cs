namespace Vostrane.Game;

/// <summary>Points earned in the tutorial's drive, which are kept until the player is back in the menu and paid there.</summary>
public static class WaitingReward
{
    static int points;

    /// <summary>
    /// Notes points that <see cref="Pay"/> will pay later. They replace any that were noted before and not paid yet.
    /// </summary>
    public static void Keep(int earned) => points = earned;

    public static void Pay()
    {
        if (points != 0)
            NativeManager.RewardCoins(points);
        points = 0;
    }
}
