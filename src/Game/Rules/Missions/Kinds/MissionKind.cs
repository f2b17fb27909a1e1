using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// The rules of a run, a crawl, a race or a derby: clock, rivals, objectives, end, pay, sign and texts. Missions,
/// lists and screens ask the kind; a new one is a class beside these and an entry in <see cref="All"/>.
/// </summary>
public abstract class MissionKind
{
    public static readonly MissionKind Run = new CheckpointRun();
    public static readonly MissionKind Crawl = new CrawlTrail();
    public static readonly MissionKind Race = new RivalRace();
    public static readonly MissionKind Derby = new DerbyFight();

    /// <summary>The kinds of missions, in the order of the menus' tabs.</summary>
    public static IReadOnlyList<MissionKind> All { get; } = [Run, Race, Derby, Crawl];

    /// <summary>The kind with that word in the texts of levels; null if there is none.</summary>
    internal static MissionKind? Named(string word) => All.FirstOrDefault(k => k.Word == word);

    /// <summary>The kind of a defined mission. Kinds that share a type, as runs and crawls do, differ by their numbers.</summary>
    internal static MissionKind Of(int type, int number) =>
        All.Where(kind => kind.Type == type && kind.FirstNumber <= Math.Max(number, 1))
            .MaxBy(static kind => kind.FirstNumber)!;

    /// <summary>The kind's word in the texts of levels: "[race RidgeRace]".</summary>
    internal abstract string Word { get; }

    /// <summary>The kind's word in reports.</summary>
    internal virtual string Reported => Word;

    /// <summary>The kind's name for the player's account.</summary>
    internal abstract RunKind Told { get; }

    /// <summary>The kind's list in the definitions and among the day's events: 0 runs and crawls, 1 races, 2 derbies.</summary>
    internal abstract int Type { get; }

    /// <summary>The number of a level's first mission of the kind. Players count from 1 all the same.</summary>
    internal virtual int FirstNumber => 1;

    // Ids of texts: the tab of its list, what one of them is called, and what a warning calls it.
    internal abstract string Tab { get; }
    internal abstract string Title { get; }
    internal virtual string TooDifficult => "tooDifficultMission";

    /// <summary>The colour of the kind's markers, and its sign on maps.</summary>
    internal abstract Color Light { get; }
    internal abstract MapSign SignAt(Vector2 place);

    /// <summary>The icon on a marker's sign; runs and crawls have none.</summary>
    internal virtual string IconOf(MissionOffer offer) => "";

    public virtual bool HasRivals => false;

    /// <summary>The mission has a time limit. Races last until the first vehicle arrives.</summary>
    internal virtual bool HasClock => true;

    /// <summary>The mission has a way with checkpoints to follow.</summary>
    internal virtual bool HasWay => true;

    /// <summary>The size of checkpoints as a share of the usual.</summary>
    internal virtual float CheckpointSize => 1;

    /// <summary>The factor on damage by blows.</summary>
    internal virtual float Harm => 1;

    /// <summary>A slow mission needs locked differentials, low range and a good winch.</summary>
    public virtual bool IsSlow => false;

    /// <summary>Missions of this kind open one by one, as enough others of the level are done.</summary>
    internal virtual bool OpensInTurn => false;

    /// <summary>Hit points of the player's vehicle at the start.</summary>
    internal virtual float HitPoints(Mission mission) => 140;

    /// <summary>Puts the rivals on their places.</summary>
    internal virtual void AddRivals(Mission mission, AICarCollection rivals) { }

    /// <summary>The clock stands at 0, and nobody has arrived in the time of grace.</summary>
    internal virtual void RunOutOfTime(Mission mission) => mission.FailMission(Mission.OutOfTime);

    /// <summary>The player's vehicle has no hit points left.</summary>
    internal virtual void Wreck(Mission mission) => mission.FailAsWreck();

    /// <summary>Adds place, points and what the account is told to the result of a run that was won.</summary>
    internal abstract RunResult WorkOut(MissionResults results, RunResult result);

    /// <summary>Counts a finished mission for the day's goals.</summary>
    internal abstract void Count(DailyGoals goals, bool isWon);

    /// <summary>The heading of a mission's result.</summary>
    internal abstract string TitleOf(RunResult result);

    /// <summary>The mission's name in lists; with rivals, their difficulty too.</summary>
    internal string NameOf(MissionOffer offer)
    {
        string name = $"{TextManager.GetText(Title)} {NumberOf(offer.Number)}";
        return HasRivals
            ? $"{name} - {MissionSelectionManager.GetLevelDifficulty(offer.Level, offer.AiLevel)}"
            : name;
    }

    /// <summary>The number that players read.</summary>
    internal int NumberOf(int number) => number - FirstNumber + 1;
}
