using System.Text.Json.Serialization;

namespace Vostrane.Backend;

/// <summary>Reads and writes items without looking at their types at run time.</summary>
[JsonSerializable(typeof(List<ItemData>))]
sealed partial class ItemsJson : JsonSerializerContext;
