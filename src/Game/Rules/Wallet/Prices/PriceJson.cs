using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vostrane.Game;

/// <summary>Reads and writes the price table; made by the compiler, so that no start waits for it.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, WriteIndented = true, IndentSize = 1)]
[JsonSerializable(typeof(VehiclePriceContainer))]
sealed partial class PriceJson : JsonSerializerContext;
