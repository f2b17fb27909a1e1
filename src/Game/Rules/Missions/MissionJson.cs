using System.Text.Json.Serialization;

namespace Vostrane.Game;

/// <summary>Reads and writes the missions' definitions; made by the compiler, so that no start waits for it.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, WriteIndented = true)]
[JsonSerializable(typeof(SerializedMissionInfoContainer))]
sealed partial class MissionJson : JsonSerializerContext;
