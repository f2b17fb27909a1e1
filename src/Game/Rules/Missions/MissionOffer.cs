namespace Vostrane.Game;

/// <summary>What a list says of a mission, whether its level is loaded or not.</summary>
readonly record struct MissionOffer(
    string Name,
    int Number,
    int Level,
    int TimeLimit,
    int TargetTime,
    int Reward,
    int Distance,
    int Opponents,
    int AiLevel,
    bool IsDerby,
    int Laps
)
{
    public MissionOffer(SerializedMissionInfo info)
        : this(
            info.missionName,
            info.missionIndex,
            info.levelIndex,
            info.timeLimit,
            info.targetTime,
            info.missionReward,
            info.distance,
            info.aiOpponents,
            info.aiLevel,
            info.missionType == 2,
            info.raceType == 0 ? info.laps : 0
        ) { }

    public MissionOffer(Mission mission, bool asRace)
        : this(
            mission.missionName,
            mission.missionIndex,
            LevelList.Current.Number,
            mission.timeLimit,
            mission.targetTime,
            asRace ? mission.raceReward : mission.missionReward,
            Maths.Round(mission.missionDistance),
            mission.aiOpponents,
            mission.missionAiLevel,
            mission.derbyMode,
            mission.isCircuit ? mission.circuitLapCount : 0
        ) { }

    MissionRecord Record => NativeManager.playerData3.Progress.Of(Name);

    /// <summary>Seconds that were left at the best win; 0 also without one.</summary>
    public int TimeLeftAtBest => Record.timeLeft;

    public bool IsDone => Record.isDone;

    /// <summary>The mission can be won only once, and was.</summary>
    public bool IsSpent => Record.isSpent;

    public bool IsWon => Record.topPlace == 1;

    /// <summary>Empty if nobody wrote one.</summary>
    public string Description =>
        TextManager.GetText("Description" + Name) is var text && text == "Description" + Name
            ? ""
            : text;
}
