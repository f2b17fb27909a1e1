using System.Text.Json;

namespace Vostrane.Game;

/// <summary>The figures of all levels' missions: those in the levels' own texts, or those that the account service sends instead.</summary>
public partial class MissionSelectionManager
{
    /// <summary>Levels that come with the game and have missions.</summary>
    internal const int Levels = 7;

    /// <summary>The levels' own definitions, once they were read.</summary>
    SerializedMissionInfoContainer[]? own;

    /// <summary>Definitions of all missions, by level number less one.</summary>
    public SerializedMissionInfoContainer[] allMissionInfos = [];

    /// <summary>The loaded level's runs and crawls by number, and its races and derbies from the easiest on.</summary>
    public Mission[] missions = [];
    public Mission[] races = [];

    internal static SerializedMissionInfoContainer ReadLevel(LevelTraits level)
    {
        string name = $"Levels/{level.Folder}/missions";
        return Resources.FileOf(name, ".txt") is { } file
            ? SerializedMissionInfoContainer.Read(SectionText.Read(file, name + ".txt"), level)
            : new();
    }

    /// <summary>Lists the missions of the loaded level.</summary>
    public void FindMissions()
    {
        ILookup<bool, Mission> all = GameObject
            .FindAll<Mission>()
            .Where(static mission => mission is not SpecialMission)
            .OrderBy(static mission => mission.missionIndex)
            .ToLookup(static mission => mission.Kind.HasRivals);
        missions = [.. all[false]];
        races =
        [
            .. all[true]
                .OrderBy(static race => race.Kind.Type)
                .ThenBy(static race => race.missionAiLevel),
        ];
    }

    /// <summary>Takes the definitions that count: the account service's once it has told some, or else the levels' own.</summary>
    public void DeserializeMissionInfos()
    {
        if (BackendLogin.Instance is { TitleData.missionInfos: { } told })
            DeserializeOnlineMissionInfos(told);
        else
            allMissionInfos = own ??= [
                .. Enumerable.Range(1, Levels).Select(static number => ReadLevel(LevelOf(number))),
            ];
    }

    /// <summary>Takes the account service's definitions, also for the loaded level. If one text is damaged, all stay as they are.</summary>
    public void DeserializeOnlineMissionInfos(string[] infos)
    {
        try
        {
            allMissionInfos = [.. infos.Select(SerializedMissionInfoContainer.Read)];
        }
        catch (JsonException error)
        {
            Log.Error($"Online infos can't be read: {error.Message}");
            return;
        }
        PropagateMissionInfos();
    }

    /// <summary>Hands the definitions to the loaded level's missions. One without a definition keeps its values.</summary>
    void PropagateMissionInfos()
    {
        int level = LevelList.Current.Number - 1;
        if ((uint)level >= (uint)allMissionInfos.Length)
            return;
        foreach (Mission mission in missions.Concat(races))
            if (
                allMissionInfos[level]
                    .Of(mission.Kind.Type)
                    .Find(info => info.missionIndex == mission.missionIndex) is
                { } info
            )
                mission.Take(info);
    }
}
