namespace Vostrane.Game;

/// <summary>A daily goal. Saves store its fields in this order.</summary>
[Serializable]
public sealed class GameGoal
{
    /// <summary>The count at which the goal is reached.</summary>
    public int amountToComplete = 3;

    /// <summary>Currency of the reward: 0 for points, 1 for rare parts.</summary>
    public int rewardCurrency;
    public int reward = 1000;
    public GoalInfo.GoalTypes goalType;

    /// <summary>Progress on the goal when it was last saved.</summary>
    public int progress;
    public bool completed;

    /// <summary>Whether the goal's reward has been paid.</summary>
    public bool collected;
    public int imageType;
    public DateTime goalExpiryTime;

    public override string ToString() =>
        $"[GameGoal: amountToComplete={amountToComplete}, reward={reward}, goalType={goalType}, goalExpiryTime={goalExpiryTime}]";
}
