namespace Vostrane.Game;

/// <summary>Templates for the daily goals: the required count and the reward of each kind.</summary>
public static class GoalInfo
{
    /// <summary>
    /// Kinds of daily goals. Each name is also the id of the goal's text. Kinds from the 19th on are no longer chosen.
    /// </summary>
    public enum GoalTypes
    {
        CompleteMissions,
        CompleteCrawls,
        CompleteRaces,
        WinRaces,
        CompleteDerbies,
        WinDerbies,
        DriveMiles,
        GetAirtimeSeconds,
        GetMuddy,
        TimeOnTwoWheels,
        UpgradeTruck,
        Paint,
        InstallNewPart,
        CustomizeSetup,
        EarnPoints,
        DestroyVehicles,
        CustomizeWheels,
        DealDamage,
        WinRaceWithoutReset,
        CompleteCrawlWithoutWinching,
        WinDerbyWithHighHealth,
        WinRacesWithHighHealth,
        CompleteDailyMission,
        CompleteCrawlMissionRace,
        PlayTime,
        WashVehicle,
        WinchDistance,
    }

    /// <summary>
    /// Last kind of goal that can be drawn as a daily goal. Two kinds before it are left out as well, because the game
    /// doesn't count progress for them.
    /// </summary>
    public const int LastDrawn = (int)GoalTypes.DealDamage;

    /// <summary>
    /// The kinds of goals for new players. Each leads to another side of the game, and none is reached by just driving on.
    /// </summary>
    public static readonly GoalTypes[] forBeginners =
    [
        GoalTypes.CompleteCrawls,
        GoalTypes.CompleteRaces,
        GoalTypes.CompleteDerbies,
        GoalTypes.DestroyVehicles,
        GoalTypes.CustomizeSetup,
        GoalTypes.GetMuddy,
        GoalTypes.Paint,
    ];

    // How often, or how much, a goal usually asks for: one value for each kind of GoalTypes, in its order.
    // csharpier-ignore
    public static readonly int[] typicalAmounts =
    [
        3, 3, 3, 3, 3, 3, 2, 5, 1, 5, 2, 1, 3, 1, 10_000, 3, 3, 300, 1, 2, 1, 1, 1, 1, 10, 2, 100,
    ];

    // The points that a goal usually pays, one value for each kind of GoalTypes.
    // csharpier-ignore
    public static readonly int[] typicalRewards =
    [
        4000, 6000, 4000, 9000, 4000, 9000, 4000, 4000, 4000, 4000, 2500, 2500, 2500, 2500, 5000, 3000, 3000, 4000,
        3000, 3000, 3000, 3000, 3000, 3000, 3000, 3000, 3000,
    ];

    /// <summary>Whether this kind of goal pays more to players with better engines.</summary>
    public static bool IsLevelDependent(GoalTypes type) =>
        type
            is GoalTypes.CompleteMissions
                or GoalTypes.CompleteCrawls
                or GoalTypes.WinRaces
                or GoalTypes.WinDerbies
                or GoalTypes.UpgradeTruck;

    /// <summary>The goal in words, with its amount: "Win 4 races".</summary>
    public static string Describe(GameGoal goal) =>
        // The text with the id "Paint" is the name of a workshop page, so this goal's text has another id.
        Labels.Count(
            goal.goalType == GoalTypes.Paint ? "GoalPaint" : $"{goal.goalType}",
            goal.amountToComplete
        );

    public static string IconOf(GoalTypes type) =>
        type switch
        {
            GoalTypes.CompleteMissions => "flag",
            GoalTypes.CompleteCrawls => "crawl",
            GoalTypes.CompleteRaces => "timer",
            GoalTypes.WinRaces or GoalTypes.WinDerbies => "trophy",
            GoalTypes.CompleteDerbies => "warning",
            GoalTypes.DriveMiles => "pin",
            GoalTypes.GetMuddy => "tyre",
            GoalTypes.UpgradeTruck => "engine",
            GoalTypes.Paint => "paint",
            GoalTypes.InstallNewPart => "wrench",
            GoalTypes.CustomizeSetup => "suspension",
            GoalTypes.EarnPoints => "gear",
            GoalTypes.CustomizeWheels => "wheel",
            _ => "truck",
        };
}
