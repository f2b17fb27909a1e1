using System.Text;
using System.Text.Json;

namespace Vostrane.Game;

/// <summary>The numbers that tune all missions: a text for each level, or those that the player's account sends instead.</summary>
public partial class MissionSelectionManager
{
    const int Levels = 7;

    /// <summary>The game's own texts, by level.</summary>
    TextAsset[] allInfoJsons = [];

    /// <summary>By level number less one.</summary>
    public SerializedMissionInfoContainer[] allMissionInfos = [];

    /// <summary>The loaded level's runs and crawls by number, and its races and derbies.</summary>
    public Mission[] missions = [];
    public List<Mission> races = [];
    public int missionsCount { get; private set; }
    public int racesCount { get; private set; }

    /// <summary>Lists the missions of the loaded level.</summary>
    public void FindMissions()
    {
        ILookup<bool, Mission> all = GameObject
            .FindAll<Mission>()
            .Where(static mission => mission is not SpecialMission)
            .OrderBy(static mission => mission.missionIndex)
            .ToLookup(static mission => mission.onlyRace || mission.derbyMode);
        races = [.. all[true]];
        missions = [.. all[false]];
        missionsCount = missions.Length;
        racesCount = races.Count + missions.Count(static mission => mission.hasRace);
    }

    /// <summary>Reads the definitions and applies them to the loaded level.</summary>
    public void DeserializeMissionInfos()
    {
        if (allInfoJsons.Length == 0)
            allInfoJsons =
            [
                .. Enumerable
                    .Range(1, Levels)
                    .Select(static level => Resources.Load<TextAsset>($"Missions/Missions{level}"))
                    .OfType<TextAsset>(),
            ];
        Take([.. allInfoJsons.Select(static text => text.Bytes)], "infos");
    }

    /// <summary>The same with texts from the player's account.</summary>
    public void DeserializeOnlineMissionInfos(string[] infos) =>
        Take([.. infos.Select(Encoding.UTF8.GetBytes)], "Online infos");

    /// <summary>All texts or none: a damaged one leaves the definitions as they are.</summary>
    void Take(byte[][] texts, string kind)
    {
        try
        {
            allMissionInfos = [.. texts.Select(static t => SerializedMissionInfoContainer.Read(t))];
        }
        catch (JsonException error)
        {
            Log.Error($"{kind} can't be read: {error.Message}");
            return;
        }
        int runs = allMissionInfos.Sum(static level => level.missionInfos.Count);
        int races = allMissionInfos.Sum(static level => level.raceInfos.Count);
        int derbies = allMissionInfos.Sum(static level => level.derbyInfos.Count);
        Log.Info(
            $"Deserialized {kind}, total missions: {runs}, total races: {races}, total derbies: {derbies}, total altogether: {runs + races + derbies}"
        );
        PropagateMissionInfos();
    }

    /// <summary>Writes the definitions onto the loaded level's missions. One without a definition keeps its values.</summary>
    void PropagateMissionInfos()
    {
        int level = LevelList.Current.Number;
        bool known = level > 0 && level <= allMissionInfos.Length;
        Log.Info(
            $"{(known ? "NOT skipping" : "skipping")} mission load, level {level}, max {allMissionInfos.Length}"
        );
        if (!known)
            return;
        SerializedMissionInfoContainer container = allMissionInfos[level - 1];
        foreach (Mission race in races)
        {
            if (race.missionName.Length <= 4)
                race.RefreshName();
            foreach (
                SerializedMissionInfo info in race.derbyMode
                    ? container.derbyInfos
                    : container.raceInfos
            )
                if (
                    race.derbyMode
                        ? info.missionIndex == race.missionIndex
                        : info.missionName == race.missionName
                )
                {
                    Apply(info, race);
                    race.raceReward = info.missionReward;
                    race.isCircuit = race.derbyMode ? info.raceType == 0 : info.laps > 1;
                }
        }
        for (int i = 0; i < Math.Min(missions.Length, container.missionInfos.Count); i++)
        {
            SerializedMissionInfo info = container.missionInfos[i];
            Mission mission = missions[i];
            Apply(info, mission);
            mission.missionIndex = info.missionIndex;
            mission.missionReward = info.missionReward;
            (mission.targetTime, mission.targetTimeMax) = (info.targetTime, info.targetTimeMax);
            mission.isCircuit = info.raceType == 0;
        }
    }

    static void Apply(SerializedMissionInfo info, Mission mission)
    {
        mission.timeLimit = info.timeLimit;
        mission.aiOpponents = info.aiOpponents;
        mission.missionAiLevel = info.aiLevel;
        mission.circuitLapCount = info.laps;
    }
}
