namespace Vostrane.Game;

/// <summary>One of the day's goals. It is stored with these fields in this order.</summary>
[Serializable]
public sealed class GameGoal
{
    /// <summary>What its counter has to reach.</summary>
    public int amountToComplete = 3;

    /// <summary>0 is points.</summary>
    public int rewardCurrency;
    public int reward = 1000;
    public GoalInfo.GoalTypes goalType;

    /// <summary>The counter as it was seen last.</summary>
    public int progress;
    public bool completed;

    /// <summary>Its reward was paid.</summary>
    public bool collected;
    public int imageType;
    public DateTime goalExpiryTime;

    public override string ToString() =>
        $"[GameGoal: amountToComplete={amountToComplete}, reward={reward}, goalType={goalType}, goalExpiryTime={goalExpiryTime}]";
}
