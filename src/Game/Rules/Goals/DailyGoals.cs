using static Vostrane.Game.GoalInfo;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The day's goals, and the player's progress since the game started.</summary>
public sealed class DailyGoals
{
    public static DailyGoals Current { get; private set; } = new();

    static DailyGoals()
    {
        PlayerVehicle.Drove += static kilometres =>
            Current.Count(ref Current.sessionMilesDriven, kilometres);
        PlayerVehicle.Hurt += static damage =>
            Current.Count(ref Current.sessionDamageDealt, damage);
        PlayerVehicle.GotMuddy += static () =>
        {
            if (Current.sessionMaxMud < 1)
                Current.Count(ref Current.sessionMaxMud, 1);
        };
    }

    /// <summary>Starts counting from nothing.</summary>
    public static void Begin() => Current = new();

    void Count(ref float counter, float amount)
    {
        // Vehicles are also driven where no player's progress is loaded.
        if (NativeManager.Instance.Living() is null)
            return;
        counter += amount;
        RefreshGoals();
    }

    /// <summary>Points earned, before the multiplier.</summary>
    public int sessionPointsEarned;
    public int sessionMissionsCompleted;
    public int sessionCrawlsCompleted;
    public int sessionRacesCompleted;
    public int sessionRacesWon;
    public int sessionDerbiesCompleted;
    public int sessionDerbiesWon;
    public int sessionPaints;
    public int sessionUpgradesInstalled;
    public int sessionPartsInstalled;
    public int sessionSetupsCustomized;
    public int sessionWheelsCustomized;
    public int sessionVehiclesDestroyed;

    /// <summary>Kilometres driven.</summary>
    float sessionMilesDriven;

    /// <summary>The greatest dirtiness: 1 once a vehicle was really dirty.</summary>
    float sessionMaxMud;

    /// <summary>Hit points that the player's vehicle has taken from others.</summary>
    float sessionDamageDealt;

    /// <summary>The goals that <see cref="doneBefore"/> belongs to. A save that is loaded brings others.</summary>
    SavedGoals? counted;

    /// <summary>Progress on today's goals from before the game started, by kind.</summary>
    readonly Dictionary<GoalTypes, int> doneBefore = [];

    static PlayerProgress Progress => NativeManager.playerData3.Progress;

    /// <summary>The goals in the save; new ones are drawn if it has none for today.</summary>
    public SavedGoals savedGoals
    {
        get
        {
            if (
                counted is null
                || counted != Progress.goals
                || DateTime.Today > counted.goalsExpiryTime.Date
            )
                LoadDailyGoals();
            return counted!;
        }
    }

    /// <summary>Takes the stored goals as long as they count, and else draws new ones.</summary>
    void LoadDailyGoals()
    {
        if (Progress.goals is { } stored && DateTime.Today <= stored.goalsExpiryTime.Date)
        {
            counted = stored;
            doneBefore.Clear();
            foreach (GameGoal goal in stored.goals)
                doneBefore[goal.goalType] = goal.progress;
            return;
        }
        SavedGoals? yesterdays = Progress.goals;
        NativeManager.SaveTogether(() =>
        {
            Chance luck = new(Environment.TickCount);
            // Deeds from before midnight don't count for the new day. A game that has just started keeps its first ones.
            if (counted != null && counted == yesterdays)
                GenerateDailyGoals(luck);
            else
                DrawGoals(luck);
            // Goals that were reached are paid, also if nobody has collected them.
            foreach (GameGoal goal in yesterdays?.goals ?? [])
                CollectGoal(goal);
        });
    }

    /// <summary>Draws new goals and resets all progress, so that earlier deeds don't count for them.</summary>
    internal void GenerateDailyGoals(Chance luck)
    {
        sessionMissionsCompleted = sessionCrawlsCompleted = sessionPointsEarned = 0;
        sessionRacesCompleted = sessionRacesWon = sessionDerbiesCompleted = sessionDerbiesWon = 0;
        sessionPaints = sessionUpgradesInstalled = sessionPartsInstalled = 0;
        sessionSetupsCustomized = sessionWheelsCustomized = sessionVehiclesDestroyed = 0;
        sessionMilesDriven = sessionMaxMud = sessionDamageDealt = 0;
        DrawGoals(luck);
    }

    /// <summary>Draws three to five goals for today.</summary>
    void DrawGoals(Chance luck)
    {
        SavedGoals fresh = new() { goalsExpiryTime = DateTime.Today };
        Progress.goals = counted = fresh;
        doneBefore.Clear();
        List<GoalTypes> drawn = [];
        for (int turn = 0; turn < 5; turn++)
        {
            GoalTypes type = Draw();
            for (int again = 0; drawn.Contains(type) && (again < 3 || !IsCounted(type)); again++)
                type = Draw();
            drawn.Add(type);
            if (!IsCounted(type))
                continue;
            float factor = IsLevelDependent(type)
                ? luck.Range(1f, PlayerMaxEngineLevel / 5 + 1)
                : luck.Range(0.3f, 0.75f);
            int typical = typicalAmounts[(int)type];
            fresh.goals.Add(
                new GameGoal
                {
                    goalType = type,
                    reward = Round((int)(typicalRewards[(int)type] * factor)),
                    // Getting dirty isn't counted, so once is enough.
                    amountToComplete =
                        type == GoalTypes.GetMuddy
                            ? 1
                            : Round(typical + (int)luck.Range(0.5f * typical, 1.5f * typical)),
                }
            );
        }

        // Two digits are enough to read: 22 565 points are 23 000.
        static int Round(int amount)
        {
            int step = 1;
            while (amount / step >= 100)
                step *= 10;
            return Maths.Round((float)amount / step) * step;
        }

        static bool IsCounted(GoalTypes type) =>
            type is not (GoalTypes.GetAirtimeSeconds or GoalTypes.TimeOnTwoWheels);

        GoalTypes Draw() => (GoalTypes)luck.Range(0, LastDrawn + 1);
    }

    /// <summary>The level of the best engine in the garage.</summary>
    static int PlayerMaxEngineLevel =>
        GarageManager.Instance.Living()?.garageData.ownedVehicles is { Count: > 0 } owned
            ? owned.Max(static build => build.engineUpgradeLevel)
            : 0;

    /// <summary>Takes every counter over into the goals.</summary>
    public void RefreshGoals()
    {
        foreach (GameGoal goal in savedGoals.goals)
            if (CounterOf(goal.goalType) is { } count)
                ProgressGoal(goal, count + doneBefore.GetValueOrDefault(goal.goalType));
    }

    /// <summary>The counter for a kind of goal; null for kinds that aren't counted.</summary>
    int? CounterOf(GoalTypes type) =>
        type switch
        {
            GoalTypes.CompleteMissions => sessionMissionsCompleted,
            GoalTypes.CompleteCrawls => sessionCrawlsCompleted,
            GoalTypes.CompleteRaces => sessionRacesCompleted,
            GoalTypes.WinRaces => sessionRacesWon,
            GoalTypes.CompleteDerbies => sessionDerbiesCompleted,
            GoalTypes.WinDerbies => sessionDerbiesWon,
            GoalTypes.DriveMiles => (int)sessionMilesDriven,
            GoalTypes.GetMuddy => (int)sessionMaxMud,
            GoalTypes.UpgradeTruck => sessionUpgradesInstalled,
            GoalTypes.Paint => sessionPaints,
            GoalTypes.InstallNewPart => sessionPartsInstalled,
            GoalTypes.CustomizeSetup => sessionSetupsCustomized,
            GoalTypes.EarnPoints => sessionPointsEarned,
            GoalTypes.DestroyVehicles => sessionVehiclesDestroyed,
            GoalTypes.CustomizeWheels => sessionWheelsCustomized,
            GoalTypes.DealDamage => (int)sessionDamageDealt,
            _ => null,
        };

    /// <summary>Sets how far a goal is. It is reached once and for all.</summary>
    void ProgressGoal(GameGoal goal, int progress)
    {
        goal.progress = progress;
        if (!goal.completed && progress >= goal.amountToComplete)
            CompleteGoal(goal);
    }

    void CompleteGoal(GameGoal goal)
    {
        goal.completed = true;
        NativeManager.SaveData(false, false);
        Notices.Current?.TellInPassing(T("GoalReached", T($"{goal.goalType}")));
    }

    /// <summary>Pays a goal that was reached, once.</summary>
    public bool CollectGoal(GameGoal goal)
    {
        if (!goal.completed || goal.collected)
            return false;
        NativeManager.SaveTogether(() =>
        {
            goal.collected = true;
            MoneyManager
                .Instance.Living()
                ?.EarnSomeCurrencyNoMult(goal.rewardCurrency, goal.reward);
            RefreshGoals();
        });
        return true;
    }
}
