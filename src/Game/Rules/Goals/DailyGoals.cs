using static Vostrane.Game.GoalInfo;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The day's goals, and what the player has done since the game started. Whoever counts something up lets the goals look.</summary>
public sealed class DailyGoals
{
    public static DailyGoals Current { get; private set; } = new();

    static DailyGoals()
    {
        GameStateManager.Saving += static () => Current.SaveDailyGoals();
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

    /// <summary>The game starts, and counts from nothing.</summary>
    public static void Begin() => Current = new();

    void Count(ref float counter, float amount)
    {
        counter += amount;
        RefreshGoals();
    }

    /// <summary>Before the multiplier.</summary>
    public int sessionPointsEarned;
    public int sessionPartsEarned;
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

    /// <summary>Kilometres.</summary>
    float sessionMilesDriven;

    /// <summary>1 once a vehicle was really dirty.</summary>
    float sessionMaxMud;

    /// <summary>What the player's vehicle cost others in hit points.</summary>
    float sessionDamageDealt;

    SavedGoals? goals;

    /// <summary>What was done for today's goals before the game started, by kind.</summary>
    readonly Dictionary<GoalTypes, int> doneBefore = [];

    /// <summary>Read, or drawn, when somebody asks for them first.</summary>
    public SavedGoals savedGoals
    {
        get
        {
            if (goals is null)
                LoadDailyGoals();
            return goals!;
        }
    }

    static string GoalsFile => Path.Combine(DataFolder.Path, "goals.dat");

    /// <summary>Takes the stored goals as long as they count, and else draws new ones.</summary>
    public void LoadDailyGoals()
    {
        goals = ReadGoals();
        doneBefore.Clear();
        if (DateTime.Today <= goals.goalsExpiryTime.Date)
        {
            foreach (GameGoal goal in goals.goals)
                doneBefore[goal.goalType] = goal.progress - (CounterOf(goal.goalType) ?? 0);
            return;
        }
        // What was done since the game started, a moment ago at most, may count.
        DrawGoals(new Chance(Environment.TickCount));
        SaveDailyGoals();
    }

    /// <summary>A file that is missing or damaged counts as one without goals, from long ago.</summary>
    static SavedGoals ReadGoals()
    {
        try
        {
            if (File.Exists(GoalsFile) && File.ReadAllBytes(GoalsFile) is { Length: > 1 } bytes)
                return RecordReader.Read<SavedGoals>(bytes) is { goals: not null } read
                    ? read
                    : new SavedGoals();
        }
        catch (Exception error)
            when (error is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"The day's goals can't be read: {error.Message}");
        }
        return new SavedGoals();
    }

    /// <summary>New goals, for which what was done before doesn't count.</summary>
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
        goals = new SavedGoals { goalsExpiryTime = DateTime.Today };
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
            goals.goals.Add(
                new GameGoal
                {
                    goalType = type,
                    reward = (int)(typicalRewards[(int)type] * factor),
                    amountToComplete = typical + (int)luck.Range(0.5f * typical, 1.5f * typical),
                }
            );
        }

        static bool IsCounted(GoalTypes type) =>
            type is not (GoalTypes.GetAirtimeSeconds or GoalTypes.TimeOnTwoWheels);

        GoalTypes Draw() => (GoalTypes)luck.Range(0, LastDrawn + 1);
    }

    /// <summary>Of the best engine in the garage.</summary>
    static int PlayerMaxEngineLevel =>
        GarageManager.Instance.Living()?.garageData.ownedVehicles is { Count: > 0 } owned
            ? owned.Max(static build => build.engineUpgradeLevel)
            : 0;

    public void SaveDailyGoals()
    {
        if (NativeManager.isUnsaved || goals is null)
            return;
        try
        {
            Directory.CreateDirectory(DataFolder.Path);
            FileSet.WriteWhole(GoalsFile, RecordWriter.Write(savedGoals));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The day's goals can't be saved: {error.Message}");
        }
    }

    /// <summary>Takes every counter over into the goals.</summary>
    public void RefreshGoals()
    {
        foreach (GameGoal goal in savedGoals.goals)
            if (CounterOf(goal.goalType) is { } count)
                ProgressGoal(goal, count + doneBefore.GetValueOrDefault(goal.goalType));
    }

    /// <summary>Null for what nobody counts.</summary>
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
        SaveDailyGoals();
        Notices.Current?.TellInPassing(T("GoalReached", T($"{goal.goalType}")));
    }

    /// <summary>Pays a goal that was reached, once.</summary>
    public bool CollectGoal(GameGoal goal)
    {
        if (!goal.completed || goal.collected)
            return false;
        goal.collected = true;
        SaveDailyGoals();
        MoneyManager.Instance.Living()?.EarnSomeCurrencyNoMult(goal.rewardCurrency, goal.reward);
        RefreshGoals();
        return true;
    }
}
