namespace Vostrane.Game;

/// <summary>A mission as lists and signs describe it. Its level needn't be loaded.</summary>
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
            info.Kind.TargetOf(info.timeLimit, info.targetTime),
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
            mission.Kind.TargetOf(mission.timeLimit, mission.targetTime),
            mission.missionReward,
            Maths.Round(mission.missionDistance),
            mission.aiOpponents,
            mission.missionAiLevel,
            mission.Laps
        ) { }

    MissionRecord Record => NativeManager.playerData3.Progress.Of(Name);

    /// <summary>Seconds that were left at the best win; also 0 if the mission was never won.</summary>
    public int TimeLeftAtBest => Record.timeLeft;

    /// <summary>Whether the player has completed the mission: in time, or against rivals in first place.</summary>
    public bool IsDone => Kind.HasRivals ? Record.topPlace == 1 : Record.isDone;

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
