namespace Vostrane.Game;

/// <summary>
/// Settings for the next drive: by night, a lesson, the day's event. Others set them, the scenes go by them.
/// </summary>
public sealed class Session
{
    public static Session Current { get; private set; } = new();

    /// <summary>Finds the borrowed vehicle for a lesson or the day's event.</summary>
    public static Func<VehiclePreset?>? Lender { private get; set; }

    /// <summary>Borrowed vehicle for the next drive; null where the player takes his own.</summary>
    public static VehiclePreset? LentBuild => Lender?.Invoke();

    /// <summary>Clears all choices when the game ends.</summary>
    internal static void Begin() => Current = new();

    /// <summary>The next level loads by night.</summary>
    public bool night;

    /// <summary>A mission was chosen in the menu, and begins in the level that loads next.</summary>
    public bool preselectedMission;

    /// <summary>Level number of the chosen mission, and its place in that level's list.</summary>
    public int selectedLevel;
    public int selectedMission;

    /// <summary>Mission type: 0 checkpoints or a crawl, 1 a race, 2 a derby.</summary>
    public int selectedMissionType;

    /// <summary>Tutorial for a newcomer; the stages are 1 welcome, 2 first drive, 3 first vehicle of his own.</summary>
    public bool ftueActive;
    public int ftueStage;

    /// <summary>The tutorial holds a mission's start.</summary>
    public bool ftueMissionPause;

    /// <summary>Tutorial drive over rocks instead of a race.</summary>
    public bool ftueCrawl;

    /// <summary>The day's event is being driven, in a borrowed vehicle.</summary>
    public bool dailyRaceMode;

    /// <summary>The menu was entered from the day's event, and opens on it.</summary>
    public bool postDailyRace;

    /// <summary>A mission runs and keeps others from starting.</summary>
    public bool missionRuns;

    /// <summary>Free driving: no mission keeps others from starting.</summary>
    public static bool IsFreeRoam() => !Current.missionRuns;

    /// <summary>Begins the tutorial for a newcomer.</summary>
    public void InitFtue()
    {
        (ftueActive, ftueStage) = (true, 1);
        Log.Info("init ftue");
    }
}
