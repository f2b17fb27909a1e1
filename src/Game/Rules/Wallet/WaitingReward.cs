namespace Vostrane.Game;

/// <summary>Points earned in the tutorial's drive, which are kept until the player is back in the menu and paid there.</summary>
public static class WaitingReward
{
    static int points;

    /// <summary>Keeps points until they are paid, in place of earlier ones.</summary>
    public static void Keep(int earned) => points = earned;

    public static void Pay()
    {
        if (points != 0)
            NativeManager.RewardCoins(points);
        points = 0;
    }
}
