using System.Text.Json.Serialization;

namespace Vostrane.Backend;

/// <summary>Generated code that reads and writes items as JSON, without reflection at run time.</summary>
[JsonSerializable(typeof(List<ItemData>))]
sealed partial class ItemsJson : JsonSerializerContext;
