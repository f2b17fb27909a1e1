namespace Vostrane.Game;

/// <summary>Choices for the next drive, such as night, tutorial or daily event. Menus set them, and the levels read them.</summary>
public sealed class Session
{
    public static Session Current { get; private set; } = new();

    /// <summary>
    /// Function that returns the borrowed vehicle for the tutorial or the daily event, or null if the player drives his own.
    /// </summary>
    public static Func<VehiclePreset?>? Lender { private get; set; }

    /// <summary>Borrowed vehicle for the next drive; null where the player takes his own.</summary>
    public static VehiclePreset? LentBuild => Lender?.Invoke();

    /// <summary>
    /// Begins a new session in which nothing is chosen. Called when the game ends, so that another game in the same process
    /// doesn't take over the old choices.
    /// </summary>
    internal static void Begin() => Current = new();

    /// <summary>Whether the next level loads at night.</summary>
    public bool night { get; private set; }

    /// <summary>True if a mission was chosen in the menu; it starts when the next level is loaded.</summary>
    public bool preselectedMission;

    /// <summary>
    /// selectedLevel: number of the level with the mission that was chosen in the menu. selectedMission: the mission's index
    /// in that level's list.
    /// </summary>
    public int selectedLevel;
    public int selectedMission;

    /// <summary>Type of the chosen mission: 0 for a run through checkpoints or a crawl, 1 for a race, 2 for a derby.</summary>
    public int selectedMissionType;

    /// <summary>Number of the story whose character the player wants to visit in the next level; null for none.</summary>
    internal int? storyToVisit;

    /// <summary>
    /// ftueActive: whether the tutorial for new players is running. ftueStage: its stage (1 welcome, 2 first drive, 3 first
    /// vehicle of their own).
    /// </summary>
    public bool ftueActive { get; private set; }
    public int ftueStage { get; private set; }

    /// <summary>True while the tutorial delays the start of a mission.</summary>
    public bool ftueMissionPause;

    /// <summary>Whether the tutorial's drive is a rock crawl instead of a race.</summary>
    public bool ftueCrawl;

    /// <summary>True during the daily event, which is driven in a borrowed vehicle.</summary>
    public bool dailyRaceMode { get; private set; }

    /// <summary>True if the player returns to the menu from the daily event, so that the menu opens the event's page.</summary>
    public bool postDailyRace { get; private set; }

    /// <summary>True if the player returns to the menu from the level editor. The menu then opens the list of his levels.</summary>
    public bool postEditor { get; private set; }

    /// <summary>
    /// How often the player has failed each story mission since he last completed it, by the mission's name. Missions
    /// without failures are missing.
    /// </summary>
    internal Dictionary<string, int> StoryFailures { get; } = [];

    /// <summary>True while a mission is running; no other mission can start then.</summary>
    public bool missionRuns;

    /// <summary>Whether the player drives freely, without a running mission.</summary>
    public static bool IsFreeRoam() => !Current.missionRuns;

    /// <summary>
    /// Chooses whether the next drive takes place at night. This counts for one drive only: once the level has loaded, the
    /// choice is reset to day.
    /// </summary>
    public void DriveBy(bool night) => this.night = night;

    /// <summary>Lends the day's event vehicle to the player for his next drive.</summary>
    public void BeginDaily() => dailyRaceMode = true;

    /// <summary>Ends the day's event, whether completed or left. The menu will open its page again.</summary>
    public void EndDaily() => (dailyRaceMode, postDailyRace) = (false, true);

    /// <summary>Lets the menu open as usual, after it has shown the page of the day's event.</summary>
    public void LeaveDailyPage() => postDailyRace = false;

    public void LeaveEditor(bool leaves) => postEditor = leaves;

    /// <summary>Begins the tutorial for a newcomer.</summary>
    public void InitFtue()
    {
        (ftueActive, ftueStage) = (true, 1);
        Log.Info("init ftue");
    }

    public void GoOnWithFtue(int stage) => ftueStage = stage;

    public void EndFtue() => (ftueActive, ftueStage) = (false, 0);
}
