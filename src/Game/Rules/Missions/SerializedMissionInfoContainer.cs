using System.Text.Json;

namespace Vostrane.Game;

/// <summary>The definitions of one level's missions.</summary>
public sealed class SerializedMissionInfoContainer
{
    public List<SerializedMissionInfo> missionInfos = [];
    public List<SerializedMissionInfo> raceInfos = [];
    public List<SerializedMissionInfo> derbyInfos = [];

    /// <summary>Definitions of the level's missions of one type: 0 for runs and crawls, 1 for races, 2 for derbies.</summary>
    internal List<SerializedMissionInfo> Of(int type) =>
        type switch
        {
            0 => missionInfos,
            1 => raceInfos,
            _ => derbyInfos,
        };

    internal IEnumerable<SerializedMissionInfo> All =>
        missionInfos.Concat(raceInfos).Concat(derbyInfos);

    /// <summary>
    /// Reads the definitions from a level's missions file. Story missions are left out, because no list shows them.
    /// </summary>
    internal static SerializedMissionInfoContainer Read(SectionText text, LevelTraits level)
    {
        SerializedMissionInfoContainer made = new();
        foreach (TextSection section in text.Sections)
        {
            if (
                section.Name.Split(' ') is not [var word, var name]
                || MissionKind.Named(word) is not { } kind
            )
                continue;
            made.Of(kind.Type).Add(Read(kind, section, name, level));
        }
        made.missionInfos.Sort(static (a, b) => a.missionIndex - b.missionIndex);
        made.raceInfos.Sort(BySkill);
        made.derbyInfos.Sort(BySkill);
        return made;

        static int BySkill(SerializedMissionInfo a, SerializedMissionInfo b) =>
            (a.aiLevel, a.missionIndex).CompareTo((b.aiLevel, b.missionIndex));
    }

    static SerializedMissionInfo Read(
        MissionKind kind,
        TextSection section,
        string name,
        LevelTraits level
    )
    {
        SerializedMissionInfo info = SerializedMissionInfo.Read(kind, section);
        info.levelIndex = level.Number;
        info.missionName = PlayerProgress.KeyOf(level.Folder, name);
        return info;
    }

    /// <summary>Reads the definitions from JSON. Throws a <see cref="JsonException"/> if one of the three lists is missing.</summary>
    public static SerializedMissionInfoContainer Read(string text)
    {
        SerializedMissionInfoContainer? read = JsonSerializer.Deserialize(
            text,
            MissionJson.Default.SerializedMissionInfoContainer
        );
        return read is { missionInfos: not null, raceInfos: not null, derbyInfos: not null }
            ? read
            : throw new JsonException("A list is missing");
    }
}
