namespace Vostrane.Game;

/// <summary>Points of the last drive that the next menu pays out.</summary>
public static class WaitingReward
{
    /// <summary>The waiting points. Setting them replaces an earlier value: rewards don't add up.</summary>
    public static int Points { private get; set; }

    public static void Pay()
    {
        if (Points != 0)
            NativeManager.RewardCoins(Points);
        Points = 0;
    }
}
