using static Vostrane.Game.GoalInfo;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The daily goals, and what the player has done for them since the game started.</summary>
public sealed class DailyGoals
{
    public static DailyGoals Current { get; private set; } = new();

    static DailyGoals()
    {
        PlayerVehicle.Drove += static kilometres =>
            Current.Count(ref Current.sessionMilesDriven, kilometres);
        PlayerVehicle.Hurt += static damage =>
            Current.Count(ref Current.sessionDamageDealt, damage);
        PlayerVehicle.GotDirtier += static (more, now) =>
        {
            if (GatherDirt(more, now) >= 1 && Current.sessionMaxMud < 1)
                Current.Count(ref Current.sessionMaxMud, 1);
        };
    }

    /// <summary>Starts counting progress on the daily goals anew. Progress that was saved stays.</summary>
    public static void Begin() => Current = new();

    void Count(ref float counter, float amount)
    {
        // Without a loaded save there are no daily goals to count for, even if a vehicle can be driven.
        if (NativeManager.Instance.Living() is null)
            return;
        counter += amount;
        RefreshGoals();
    }

    /// <summary>Adds to the player's progress on the daily goals of this kind, for example when he has won a race.</summary>
    public void Count(GoalTypes kind, int amount = 1)
    {
        switch (kind)
        {
            case GoalTypes.CompleteMissions:
                sessionMissionsCompleted += amount;
                break;
            case GoalTypes.CompleteCrawls:
                sessionCrawlsCompleted += amount;
                break;
            case GoalTypes.CompleteRaces:
                sessionRacesCompleted += amount;
                break;
            case GoalTypes.WinRaces:
                sessionRacesWon += amount;
                break;
            case GoalTypes.CompleteDerbies:
                sessionDerbiesCompleted += amount;
                break;
            case GoalTypes.WinDerbies:
                sessionDerbiesWon += amount;
                break;
            case GoalTypes.DestroyVehicles:
                sessionVehiclesDestroyed += amount;
                break;
            case GoalTypes.EarnPoints:
                sessionPointsEarned += amount;
                break;
            case GoalTypes.UpgradeTruck:
                sessionUpgradesInstalled += amount;
                break;
            case GoalTypes.InstallNewPart:
                sessionPartsInstalled += amount;
                break;
            case GoalTypes.Paint:
                sessionPaints += amount;
                break;
            case GoalTypes.CustomizeSetup:
                sessionSetupsCustomized += amount;
                break;
            case GoalTypes.CustomizeWheels:
                sessionWheelsCustomized += amount;
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(kind), kind, "not counted by hand");
        }
        RefreshGoals();
    }

    /// <summary>
    /// Points that the player has earned since the game started or new daily goals were chosen, without the income
    /// multiplier.
    /// </summary>
    public int sessionPointsEarned { get; private set; }
    public int sessionMissionsCompleted { get; private set; }
    public int sessionCrawlsCompleted { get; private set; }
    public int sessionRacesCompleted { get; private set; }
    public int sessionRacesWon { get; private set; }
    public int sessionDerbiesCompleted { get; private set; }
    public int sessionDerbiesWon { get; private set; }
    public int sessionPaints { get; private set; }
    public int sessionUpgradesInstalled { get; private set; }
    public int sessionPartsInstalled { get; private set; }
    public int sessionSetupsCustomized { get; private set; }
    public int sessionWheelsCustomized { get; private set; }
    public int sessionVehiclesDestroyed { get; private set; }

    /// <summary>
    /// Distance that the player has driven since the game started or new daily goals were chosen. It is in kilometres,
    /// despite the name.
    /// </summary>
    float sessionMilesDriven;

    /// <summary>Progress on the daily goal of getting a vehicle really dirty: 1 once that has happened, 0 before.</summary>
    float sessionMaxMud;

    static readonly Setting<float> dirtToday = new("dirtToday", 0);

    /// <summary>
    /// How near the player has come today to the goal of getting really dirty, from 0 to 1. All dirt counts that his vehicles
    /// have picked up, also what water has washed off since: one wrong turn into a pond doesn't cost minutes of mud.
    /// </summary>
    internal static float DirtToday => MathF.Min(dirtToday.Value / VehicleDirt.Muddy, 1);

    /// <summary>Counts dirt for the goal of getting really dirty, and returns how near the player has come to it, from 0 to 1.</summary>
    /// <param name="more">The dirt that the vehicle has just picked up, on the scale of its dirtiness from 0 to 1.</param>
    /// <param name="now">How dirty the vehicle is now.</param>
    internal static float GatherDirt(float more, float now)
    {
        dirtToday.Value = MathF.Max(dirtToday.Value + more, now);
        return DirtToday;
    }

    /// <summary>
    /// Damage in hit points that the player has done to other vehicles since the game started or new daily goals were chosen.
    /// </summary>
    float sessionDamageDealt;

    /// <summary>
    /// The set of daily goals for which progress is being counted. It is replaced at midnight, and when another save is
    /// loaded.
    /// </summary>
    SavedGoals? counted;

    /// <summary>Progress on today's goals before the game was started, by kind of goal.</summary>
    readonly Dictionary<GoalTypes, int> doneBefore = [];

    static PlayerProgress Progress => NativeManager.playerData3.Progress;

    /// <summary>Today's goals from the save. If the save has none for today, new ones are chosen.</summary>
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

    /// <summary>Loads the goals from the save if they are still valid, or else chooses new ones.</summary>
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
            // Goals from before midnight have expired. What the player did for them doesn't count for the new ones, so the
            // counters are reset too. If the game has just started, they are still at 0.
            if (counted != null && counted == yesterdays)
                GenerateDailyGoals(luck);
            else
                DrawGoals(luck);
            // Pays yesterday's goals that were reached but not paid.
            foreach (GameGoal goal in yesterdays?.goals ?? [])
                CollectGoal(goal);
        });
    }

    /// <summary>Chooses new goals and resets all counters, so that earlier progress doesn't count for them.</summary>
    internal void GenerateDailyGoals(Chance luck)
    {
        sessionMissionsCompleted = sessionCrawlsCompleted = sessionPointsEarned = 0;
        sessionRacesCompleted = sessionRacesWon = sessionDerbiesCompleted = sessionDerbiesWon = 0;
        sessionPaints = sessionUpgradesInstalled = sessionPartsInstalled = 0;
        sessionSetupsCustomized = sessionWheelsCustomized = sessionVehiclesDestroyed = 0;
        sessionMilesDriven = sessionMaxMud = sessionDamageDealt = 0;
        DrawGoals(luck);
    }

    /// <summary>
    /// The missions after which a player gets goals of all kinds. Before, they show him other sides of the game, and ask for few
    /// of each. They pay less, too.
    /// </summary>
    const int MissionsOfBeginners = 15;

    /// <summary>Chooses three to five goals for today.</summary>
    void DrawGoals(Chance luck)
    {
        bool isBeginner = Progress.missionsCompleted < MissionsOfBeginners;
        List<GameGoal> goals = [];
        List<GoalTypes> drawn = [];
        for (int turn = 0; turn < 5; turn++)
        {
            GoalTypes type = Draw();
            for (
                int again = 0;
                drawn.Contains(type) && (again < 3 || isBeginner || !IsCounted(type))
                    || drawn.Exists(other => Contradict(type, other));
                again++
            )
                type = Draw();
            drawn.Add(type);
            if (!IsCounted(type))
                continue;
            float factor = IsLevelDependent(type)
                ? luck.Range(1f, PlayerMaxEngineLevel / 5 + 1)
                : luck.Range(0.3f, isBeginner ? 0.45f : 0.75f);
            int typical = typicalAmounts[(int)type];
            goals.Add(
                new GameGoal
                {
                    goalType = type,
                    reward = Round((int)(typicalRewards[(int)type] * factor)),
                    // Getting dirty is either done or not, so its required amount is 1. Two paint jobs would cost more than the
                    // goal pays.
                    amountToComplete =
                        type is GoalTypes.GetMuddy or GoalTypes.Paint ? 1
                        : isBeginner ? typical
                        : Round(typical + (int)luck.Range(0.5f * typical, 1.5f * typical)),
                }
            );
        }

        dirtToday.Value = 0;
        counted = new SavedGoals { goals = goals, goalsExpiryTime = DateTime.Today };
        Progress.BeginDay(counted);
        doneBefore.Clear();

        // Rounds an amount to two digits, which are easier to read: 22,565 becomes 23,000.
        static int Round(int amount)
        {
            int step = 1;
            while (amount / step >= 100)
                step *= 10;
            return Maths.Round((float)amount / step) * step;
        }

        // A vehicle must be washed before it can be painted.
        static bool Contradict(GoalTypes one, GoalTypes other) =>
            (one, other)
                is
                    (GoalTypes.GetMuddy, GoalTypes.Paint)
                    or
                    (GoalTypes.Paint, GoalTypes.GetMuddy);

        static bool IsCounted(GoalTypes type) =>
            type is not (GoalTypes.GetAirtimeSeconds or GoalTypes.TimeOnTwoWheels);

        GoalTypes Draw() =>
            isBeginner
                ? forBeginners[luck.Range(0, forBeginners.Length)]
                : (GoalTypes)luck.Range(0, LastDrawn + 1);
    }

    /// <summary>Highest engine upgrade level among the player's vehicles; 0 if he has none.</summary>
    static int PlayerMaxEngineLevel =>
        GarageManager.Instance.Living()?.garageData.ownedVehicles is { Count: > 0 } owned
            ? owned.Max(static build => build.engineUpgradeLevel)
            : 0;

    /// <summary>
    /// Updates the progress of the daily goals from the counters of what the player has done, such as completed missions.
    /// </summary>
    public void RefreshGoals()
    {
        foreach (GameGoal goal in savedGoals.goals)
            if (CounterOf(goal.goalType) is { } count)
                ProgressGoal(goal, count + doneBefore.GetValueOrDefault(goal.goalType));
    }

    /// <summary>Counter for a kind of goal, or null if that kind isn't counted.</summary>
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

    /// <summary>
    /// Sets a goal's progress. Once reached, a goal stays reached, and its reward is paid at once: there is nothing to choose, so
    /// the player needn't fetch it.
    /// </summary>
    void ProgressGoal(GameGoal goal, int progress)
    {
        goal.progress = progress;
        goal.completed |= progress >= goal.amountToComplete;
        if (!CollectGoal(goal))
            return;
        Notices.Current?.TellIncome(
            T("GoalReached", GoalInfo.Describe(goal), new Payment(goal.reward, 0).Tell())
        );
        Notices.Current?.Refresh();
    }

    /// <summary>
    /// Pays the reward for a goal that was reached. Returns false if there is nothing to pay, or it was paid before.
    /// </summary>
    bool CollectGoal(GameGoal goal)
    {
        if (!goal.completed || goal.collected || MoneyManager.Instance.Living() is not { } wallet)
            return false;
        NativeManager.SaveTogether(() =>
        {
            goal.collected = true;
            wallet.EarnSomeCurrencyNoMult(goal.rewardCurrency, goal.reward);
            RefreshGoals();
        });
        return true;
    }
}
