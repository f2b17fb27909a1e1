using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// Rules of one kind of mission (run, crawl, race or derby): clock, rivals, objectives, end, rewards and texts. To add a
/// kind, write a class like those beside this one and add it to <see cref="All"/>.
/// </summary>
public abstract class MissionKind
{
    public static readonly MissionKind Run = new CheckpointRun();
    public static readonly MissionKind Crawl = new CrawlTrail();
    public static readonly MissionKind Race = new RivalRace();
    public static readonly MissionKind Derby = new DerbyFight();

    /// <summary>The kinds of missions, in the order of the menus' tabs.</summary>
    public static IReadOnlyList<MissionKind> All { get; } = [Run, Race, Derby, Crawl];

    /// <summary>The kind that level files call by this word, or null.</summary>
    internal static MissionKind? Named(string word) => All.FirstOrDefault(k => k.Word == word);

    /// <summary>
    /// Finds a mission's kind from its type (0 to 2) and its number in the level. Runs and crawls are both of type 0, but
    /// crawls are numbered from 11.
    /// </summary>
    internal static MissionKind Of(int type, int number) =>
        All.Where(kind => kind.Type == type && kind.FirstNumber <= Math.Max(number, 1))
            .MaxBy(static kind => kind.FirstNumber)!;

    /// <summary>Word that stands for the kind in level files, such as "race" in "[race RidgeRace]".</summary>
    internal abstract string Word { get; }

    /// <summary>Word that stands for the kind in usage statistics.</summary>
    internal virtual string Reported => Word;

    /// <summary>
    /// This kind of mission as the account service knows it. It is reported with each finished mission, so that the service
    /// can pay the reward.
    /// </summary>
    internal abstract RunKind Told { get; }

    /// <summary>Type number in mission definitions and daily events: 0 for runs and crawls, 1 for races, 2 for derbies.</summary>
    internal abstract int Type { get; }

    /// <summary>Number of the first mission of this kind in a level. Players always see numbers from 1.</summary>
    internal virtual int FirstNumber => 1;

    // Text ids for this kind of mission. Tab: the name of its tab in menus. Title: the title of a single mission.
    // TooDifficult: the warning that a mission is too difficult.
    internal abstract string Tab { get; }
    internal abstract string Title { get; }
    internal virtual string TooDifficult => "tooDifficultMission";

    /// <summary>
    /// Id of the text that explains this kind of mission on the sign above a marker. Only missions without rivals show it.
    /// </summary>
    internal virtual string Explanation => "MissionSelection";

    /// <summary>
    /// Colour of the markers that missions of this kind have in the level. <see cref="SignAt"/> creates their symbol on maps.
    /// </summary>
    internal abstract Color Light { get; }
    internal abstract MapSign SignAt(Vector2 place);

    /// <summary>Icon on the sign above a mission's marker; empty for runs and crawls.</summary>
    internal virtual string IconOf(MissionOffer offer) => "";

    public virtual bool HasRivals => false;

    /// <summary>Whether missions have a time limit. A race lasts until the player arrives.</summary>
    internal virtual bool HasClock => true;

    /// <summary>A mission's time limit in seconds for the vehicle that the player drives now.</summary>
    /// <param name="usual">The time limit for most vehicles.</param>
    /// <param name="forMonsters">The one for monster trucks; 0 if the level's file names none.</param>
    internal virtual int LimitOf(int usual, int forMonsters) => usual;

    /// <summary>
    /// Target time of a mission in seconds: a player who is at least this fast earns a medal and a bonus. It is 0 for kinds
    /// of missions without a target time.
    /// </summary>
    /// <param name="timeLimit">The mission's time limit in seconds.</param>
    /// <param name="written">The target time in seconds that the level's file sets for the mission.</param>
    internal virtual int TargetOf(int timeLimit, int written) => 0;

    /// <summary>Whether missions have a route with checkpoints.</summary>
    internal virtual bool HasWay => true;

    /// <summary>
    /// Whether this kind of mission is a race: rivals drive the same route as the player, so the mission needs a course for
    /// them.
    /// </summary>
    internal bool IsRace => HasRivals && HasWay;

    /// <summary>
    /// Size of the checkpoints as a fraction of the start marker's size, in a mission of this difficulty. They are wider than
    /// the road: who takes a bend too fast shouldn't have to turn round for a few metres.
    /// </summary>
    internal virtual float CheckpointSize(int skill) => 1.4f;

    /// <summary>Factor for the damage that collisions do to the player's vehicle, against rivals of this skill.</summary>
    internal virtual float Harm(int skill) => 1;

    /// <summary>Whether missions are driven slowly, and need locked differentials, low range and a good winch.</summary>
    public virtual bool IsSlow => false;

    /// <summary>Whether missions are unlocked one after the other, by completing others of the level.</summary>
    internal virtual bool OpensInTurn => false;

    /// <summary>Hit points of the player's vehicle at the start.</summary>
    internal virtual float HitPoints(Mission mission) => 140;

    /// <summary>Places the rivals at the start.</summary>
    internal virtual void AddRivals(Mission mission, AICarCollection rivals) { }

    /// <summary>Called when the time is over and the player hasn't arrived during the short extra time either.</summary>
    internal virtual void RunOutOfTime(Mission mission) => mission.FailMission(Mission.OutOfTime);

    /// <summary>Called when the player's vehicle has no hit points left.</summary>
    internal virtual void Wreck(Mission mission) => mission.FailAsWreck();

    /// <summary>
    /// Completes the result of a finished mission: adds the player's place, his rewards, and the data with which the account
    /// service checks whether he has earned them.
    /// </summary>
    internal abstract RunResult WorkOut(MissionResults results, RunResult result);

    /// <summary>Points for destroying a rival of the lowest skill.</summary>
    private protected virtual int ForAWreck => 0;

    /// <summary>Points for destroying so many rivals of this skill.</summary>
    internal int PointsForWrecks(int wrecks, int skill) =>
        Maths.Round(Math.Clamp(1 + 0.5f * skill, 1, 5) * wrecks * ForAWreck);

    /// <summary>Counts a finished mission towards the daily goals.</summary>
    internal abstract void Count(DailyGoals goals, bool isWon);

    /// <summary>The heading of a mission's result.</summary>
    internal abstract string TitleOf(RunResult result);

    /// <summary>
    /// Name of a mission in lists. If it has rivals, their difficulty is added; an expedition is called that.
    /// </summary>
    internal string NameOf(MissionOffer offer)
    {
        string name = $"{TextManager.GetText(Title)} {NumberOf(offer.Number)}";
        return HasRivals
                ? $"{name} - {MissionSelectionManager.GetLevelDifficulty(offer.Level, offer.AiLevel)}"
            : offer.IsExpedition ? $"{name} - {TextManager.GetText("Expedition")}"
            : name;
    }

    /// <summary>Mission number as shown to players, which starts at 1 for each kind.</summary>
    internal int NumberOf(int number) => number - FirstNumber + 1;
}
