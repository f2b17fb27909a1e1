using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// What lists and signs show of a mission, such as its length, time limit and rivals. The mission's level needn't be loaded.
/// </summary>
readonly record struct MissionOffer(
    string Name,
    MissionKind Kind,
    int Number,
    int Level,
    int TimeLimit,
    int TargetTime,
    int Reward,
    int Distance,
    int Opponents,
    int AiLevel,
    int Laps
)
{
    public MissionOffer(SerializedMissionInfo info)
        : this(
            info.missionName,
            info.Kind,
            info.missionIndex,
            info.levelIndex,
            info.Limit,
            info.Kind.TargetOf(info.Limit, info.targetTime),
            info.missionReward,
            info.distance,
            info.aiOpponents,
            info.aiLevel,
            info.raceType == 0 ? info.laps : 0
        )
    {
        (UsualLimit, WantsSnowTyres) = (info.timeLimit, info.wantsSnowTyres);
        IsForStock = info.isForStock;
        HasBends = IsSlow(info.targetTime);
    }

    public MissionOffer(Mission mission)
        : this(
            mission.missionName,
            mission.Kind,
            mission.missionIndex,
            LevelList.Current.Number,
            mission.Limit,
            mission.Kind.TargetOf(mission.Limit, mission.targetTime),
            mission.missionReward,
            Maths.Round(mission.missionDistance),
            mission.aiOpponents,
            mission.missionAiLevel,
            mission.Laps
        )
    {
        (UsualLimit, WantsSnowTyres) = (mission.timeLimit, mission.WantsSnowTyres);
        IsForStock = mission.IsForStock;
        HasBends = IsSlow(mission.targetTime);
    }

    /// <summary>
    /// Points for taking part in a race or derby to its end, rounded down to 50. Without them, somebody who doesn't win would earn
    /// less in a long race than in a short run. They are a sixth of the winner's reward, but less where the last place is paid
    /// well already, so that nobody earns more by coming last than by completing a mission.
    /// </summary>
    public static int StartMoneyFor(int reward, int rivals) =>
        Math.Min(reward / 6, Math.Max(100, MostForLast - reward / (rivals + 1))) / 50 * 50;

    /// <summary>The most points for a last place, unless its share of the reward alone is higher.</summary>
    const int MostForLast = 1300;

    /// <summary>Points for each rival that the player destroys, more for skilled ones.</summary>
    public int PointsForAWreck => Kind.PointsForWrecks(1, AiLevel);

    /// <summary>Points for winning the mission, without extra ones for a quick drive or destroyed rivals.</summary>
    public int PointsForWin => Kind.HasRivals ? Reward + StartMoneyFor(Reward, Opponents) : Reward;

    /// <summary>
    /// Percentage of its points that the mission pays now. Who has just won it gets less for doing the same again, and no gold,
    /// as nothing else would bring so much in so little time. A better time is always paid in full.
    /// </summary>
    public int PayShare =>
        UsualReward is not null || !IsDone
            ? 100
            : NativeManager.playerData3.Progress.WinsInARow(Name) switch
            {
                0 => 100,
                1 => 50,
                _ => 25,
            };

    /// <summary>The points for winning the mission now, which are fewer if the player has just won it.</summary>
    public int PointsNow => PointsForWin * PayShare / 100;

    /// <summary>
    /// The mission's pay on other days, if it is the day's event; null otherwise. <see cref="Reward"/> is the event's pay.
    /// </summary>
    public int? UsualReward { get; init; }

    /// <summary>Gold for winning the mission: against rivals in first place, otherwise within the target time.</summary>
    public int GoldForWin =>
        AccountRewards.CurrencyMultiplier
        * RunBonus
            .For(
                new FinishedRun(Kind.Told, UsualReward ?? Reward)
                {
                    Place = 1,
                    IsDaily = UsualReward is not null,
                }
            )
            .Gold;

    /// <summary>Rare parts for winning a derby in which the player wrecks all rivals, none of them much weaker than he.</summary>
    public int PartsForAll =>
        AccountRewards.CurrencyMultiplier
        * RunBonus
            .For(
                new FinishedRun(Kind.Told, Reward)
                {
                    Place = 1,
                    Kills = Opponents,
                    Rivals = Opponents,
                    IsFair = true,
                }
            )
            .RareParts;

    MissionRecord Record => NativeManager.playerData3.Progress.Of(Name);

    /// <summary>The time limit for most vehicles. <see cref="TimeLimit"/> is the one for the player's.</summary>
    int UsualLimit { get; init; }

    /// <summary>
    /// Whether the target time is meant for trucks with a better engine. Each level's first two runs and some others are for trucks
    /// as they are bought, and expeditions leave everybody time.
    /// </summary>
    public bool IsForStrongTrucks =>
        Kind == MissionKind.Run
        && Number > 2
        && !IsForStock
        && Math.Max(TimeLimit, UsualLimit) < Expedition;

    /// <summary>Time limit in seconds from which on a run is an expedition through much of its level.</summary>
    const int Expedition = 300;

    /// <summary>Whether a race has bends, for which even a quick driver must slow down. A standing mile has none.</summary>
    public bool HasBends { get; }

    /// <summary>Metres a second that a quick driver reaches on average only where he needn't brake.</summary>
    const float FlatOut = 25;

    /// <param name="par">Seconds that a quick driver needs for the race.</param>
    bool IsSlow(int par) => Kind.IsRace && Distance * Math.Max(1, Laps) < FlatOut * par;

    bool IsForStock { get; }

    /// <summary>Whether snow tyres save much time in the mission.</summary>
    public bool WantsSnowTyres { get; init; }

    /// <summary>Whether the mission gives the player's vehicle less time, because it is a monster truck.</summary>
    public bool IsForMonsters => TimeLimit < UsualLimit;

    /// <summary>Seconds that the player needed at his best win. It means nothing if he has never won the mission.</summary>
    public int BestTime => Math.Max(TimeLimit, UsualLimit) - Record.timeLeft;

    /// <summary>The same mission, driven with a vehicle that the player is lent for the day's event.</summary>
    internal MissionOffer WithLentVehicle(int written) =>
        this with
        {
            TimeLimit = UsualLimit,
            TargetTime = Kind.TargetOf(UsualLimit, written),
        };

    /// <summary>Whether the player has completed the mission: in time, or against rivals in first place.</summary>
    public bool IsDone => Kind.HasRivals ? Record.topPlace == 1 : Record.isDone;

    /// <summary>Whether the mission is an expedition: a run of several minutes, through much of its level.</summary>
    public bool IsExpedition =>
        Kind == MissionKind.Run && Math.Max(TimeLimit, UsualLimit) >= Expedition;

    /// <summary>Minutes that most players need for the mission. They take about three quarters of the time limit.</summary>
    public int UsualMinutes => Maths.Round(0.75f * TimeLimit / 60);

    /// <summary>True if the mission can be won only once, and has been won.</summary>
    public bool IsSpent => Record.isSpent;

    /// <summary>Title of the mission: its kind and number. If it has rivals, their difficulty is added.</summary>
    public string Title => Kind.NameOf(this);

    /// <summary>The mission's description; empty if it has none.</summary>
    public string Description =>
        TextManager.GetText("Description" + Name) is var text && text == "Description" + Name
            ? ""
            : text;
}
