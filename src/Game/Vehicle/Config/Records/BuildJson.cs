using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Vostrane.Game;

/// <summary>
/// Reads and writes vehicle builds as JSON text: an object with the fields under their own names, part grids as arrays of
/// rows, enumerations as numbers. A field that the text leaves out keeps the value of an empty build.
/// </summary>
public static class BuildJson
{
    internal static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        MaxDepth = 32,
        Converters = { new GridConverter(), new PairConverter() },
    };

    /// <summary>Reads a build from JSON; the text "null" gives null. Invalid text throws a <see cref="JsonException"/>.</summary>
    public static VehiclePreset? Read(ReadOnlySpan<byte> text) =>
        JsonSerializer.Deserialize<VehiclePreset>(text, Options);

    public static byte[] Write(VehiclePreset build) =>
        JsonSerializer.SerializeToUtf8Bytes(build, Options);

    /// <summary>
    /// Writes a build as short JSON text, which is sent to other players' games. Values that are the same in an empty build
    /// are left out.
    /// </summary>
    public static string WriteShort(VehiclePreset build)
    {
        JsonObject whole = JsonSerializer.SerializeToNode(build, Options)!.AsObject();
        JsonObject empty = JsonSerializer.SerializeToNode(new VehiclePreset(), Options)!.AsObject();
        foreach ((string name, JsonNode? value) in whole.ToArray())
            if (value is null || JsonNode.DeepEquals(value, empty[name]))
                whole.Remove(name);
        return whole.ToJsonString();
    }

    const int MostCells = 100_000;

    sealed class GridConverter : JsonConverter<bool[,]>
    {
        public override bool[,] Read(
            ref Utf8JsonReader reader,
            Type type,
            JsonSerializerOptions options
        )
        {
            bool[][] rows = JsonSerializer.Deserialize<bool[][]>(ref reader, options) ?? [];
            int columns = rows.Length == 0 ? 0 : rows.Max(row => row?.Length ?? 0);
            // A short text can describe a grid with many short rows and a long one, for which no memory suffices.
            if ((long)rows.Length * columns > MostCells)
                throw new JsonException($"A grid of {rows.Length} rows and {columns} columns");
            var grid = new bool[rows.Length, columns];
            for (int row = 0; row < rows.Length; row++)
            for (int column = 0; column < (rows[row]?.Length ?? 0); column++)
                grid[row, column] = rows[row][column];
            return grid;
        }

        public override void Write(
            Utf8JsonWriter writer,
            bool[,] grid,
            JsonSerializerOptions options
        )
        {
            writer.WriteStartArray();
            for (int row = 0; row < grid.GetLength(0); row++)
            {
                writer.WriteStartArray();
                for (int column = 0; column < grid.GetLength(1); column++)
                    writer.WriteBooleanValue(grid[row, column]);
                writer.WriteEndArray();
            }
            writer.WriteEndArray();
        }
    }

    /// <summary>
    /// Reads and writes a rim with its variant as a JSON object with the members "key" (the rim) and "value" (the variant).
    /// </summary>
    sealed class PairConverter : JsonConverter<KeyValuePair<int, int>>
    {
        public override KeyValuePair<int, int> Read(
            ref Utf8JsonReader reader,
            Type type,
            JsonSerializerOptions options
        )
        {
            var members =
                JsonSerializer.Deserialize<Dictionary<string, int>>(ref reader, options) ?? [];
            return new(members.GetValueOrDefault("key"), members.GetValueOrDefault("value"));
        }

        public override void Write(
            Utf8JsonWriter writer,
            KeyValuePair<int, int> pair,
            JsonSerializerOptions options
        )
        {
            writer.WriteStartObject();
            writer.WriteNumber("key", pair.Key);
            writer.WriteNumber("value", pair.Value);
            writer.WriteEndObject();
        }
    }
}
