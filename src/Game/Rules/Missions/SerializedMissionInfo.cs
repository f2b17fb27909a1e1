namespace Vostrane.Game;

/// <summary>What tunes one mission, race or derby, as the definition texts hold it. The order of the fields is theirs.</summary>
public sealed class SerializedMissionInfo
{
    /// <summary>0 run or crawl, 1 race, 2 derby.</summary>
    public int missionType;
    public int missionIndex;

    /// <summary>1 to 7.</summary>
    public int levelIndex;
    public string missionName = "";

    /// <summary>Seconds.</summary>
    public int timeLimit;

    /// <summary>Metres, to be shown.</summary>
    public int distance;
    public int aiOpponents;
    public int aiLevel;
    public int missionReward;

    /// <summary>0 circuit, 1 sprint.</summary>
    public int raceType;
    public int laps;
    public int targetTime;
    public int targetTimeMax;
}
