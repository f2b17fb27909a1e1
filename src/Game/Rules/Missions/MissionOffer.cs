namespace Vostrane.Game;

/// <summary>A mission as lists show it, whether its level is loaded or not.</summary>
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
            info.timeLimit,
            info.targetTime,
            info.missionReward,
            info.distance,
            info.aiOpponents,
            info.aiLevel,
            info.raceType == 0 ? info.laps : 0
        ) { }

    public MissionOffer(Mission mission)
        : this(
            mission.missionName,
            mission.Kind,
            mission.missionIndex,
            LevelList.Current.Number,
            mission.timeLimit,
            mission.targetTime,
            mission.missionReward,
            Maths.Round(mission.missionDistance),
            mission.aiOpponents,
            mission.missionAiLevel,
            mission.Laps
        ) { }

    MissionRecord Record => NativeManager.playerData3.Progress.Of(Name);

    /// <summary>Seconds that were left at the best win; 0 also without one.</summary>
    public int TimeLeftAtBest => Record.timeLeft;

    /// <summary>The player has got there in time, or has won against the rivals.</summary>
    public bool IsDone => Kind.HasRivals ? Record.topPlace == 1 : Record.isDone;

    /// <summary>The mission can be won only once, and was.</summary>
    public bool IsSpent => Record.isSpent;

    /// <summary>The mission's kind and number; with rivals, their difficulty too.</summary>
    public string Title => Kind.NameOf(this);

    /// <summary>The mission's description; empty if it has none.</summary>
    public string Description =>
        TextManager.GetText("Description" + Name) is var text && text == "Description" + Name
            ? ""
            : text;
}
