using System.Text.Json;

namespace Vostrane.Game;

/// <summary>The definitions of one level, and their JSON text.</summary>
public sealed class SerializedMissionInfoContainer
{
    public int levelIndex;
    public List<SerializedMissionInfo> missionInfos = [];
    public List<SerializedMissionInfo> raceInfos = [];
    public List<SerializedMissionInfo> derbyInfos = [];

    /// <summary>The definitions in a text; one that holds none is a <see cref="JsonException"/>.</summary>
    public static SerializedMissionInfoContainer Read(ReadOnlySpan<byte> text)
    {
        SerializedMissionInfoContainer? read = JsonSerializer.Deserialize(
            text,
            MissionJson.Default.SerializedMissionInfoContainer
        );
        return read is { missionInfos: not null, raceInfos: not null, derbyInfos: not null }
            ? read
            : throw new JsonException("A list is missing");
    }

    public string Write() =>
        JsonSerializer.Serialize(this, MissionJson.Default.SerializedMissionInfoContainer);
}
