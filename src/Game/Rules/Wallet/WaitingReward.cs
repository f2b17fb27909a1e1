namespace Vostrane.Game;

/// <summary>Points earned in the tutorial's drive, which are kept until the player is back in the menu and paid there.</summary>
public static class WaitingReward
{
    /// <summary>Points that are still to be paid. Setting them replaces an earlier value instead of adding to it.</summary>
    public static int Points { private get; set; }

    public static void Pay()
    {
        if (Points != 0)
            NativeManager.RewardCoins(Points);
        Points = 0;
    }
}
