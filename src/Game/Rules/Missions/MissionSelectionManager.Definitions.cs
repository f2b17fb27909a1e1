using System.Text.Json;

namespace Vostrane.Game;

/// <summary>Definitions of the missions in all levels, read from the level files or sent by the account service.</summary>
public partial class MissionSelectionManager
{
    /// <summary>Number of levels that come with the game and have missions.</summary>
    internal const int Levels = 7;

    /// <summary>Mission definitions as read from the level files; null until they are first needed.</summary>
    SerializedMissionInfoContainer[]? own;

    /// <summary>Definitions of all missions, indexed by level number minus one.</summary>
    public SerializedMissionInfoContainer[] allMissionInfos = [];

    /// <summary>Missions of the loaded level: runs and crawls sorted by number, and races and derbies sorted by difficulty.</summary>
    public Mission[] missions = [];
    public Mission[] races = [];

    internal static SerializedMissionInfoContainer ReadLevel(LevelTraits level)
    {
        string name = $"Levels/{level.Folder}/missions";
        return Resources.FileOf(name, ".txt") is { } file
            ? SerializedMissionInfoContainer.Read(SectionText.Read(file, name + ".txt"), level)
            : new();
    }

    /// <summary>
    /// Finds all missions of the loaded level, and sorts them in the order in which menus list them. Story missions are left
    /// out.
    /// </summary>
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

    /// <summary>
    /// Loads the mission definitions: those from the account service if it has sent any, or else those from the level files.
    /// </summary>
    public void DeserializeMissionInfos()
    {
        if (BackendLogin.Instance is { TitleData.missionInfos: { } told })
            DeserializeOnlineMissionInfos(told);
        else
            allMissionInfos = own ??= [
                .. Enumerable.Range(1, Levels).Select(static number => ReadLevel(LevelOf(number))),
            ];
    }

    /// <summary>
    /// Uses the definitions sent by the account service, also for the loaded level. If one of them is damaged, none is used.
    /// </summary>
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

    /// <summary>
    /// Applies the definitions to the missions of the loaded level. Missions without a definition keep their values.
    /// </summary>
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
