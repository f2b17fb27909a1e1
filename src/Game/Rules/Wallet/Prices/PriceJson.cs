using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vostrane.Game;

/// <summary>Generated code that reads and writes the price table as JSON without slowing down the start.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, WriteIndented = true, IndentSize = 1)]
[JsonSerializable(typeof(VehiclePriceContainer))]
sealed partial class PriceJson : JsonSerializerContext;
