using System.Text.Json.Serialization;

namespace Vostrane.Backend;

/// <summary>Generated code that reads and writes accounts as JSON. Without reflection the game starts faster.</summary>
[JsonSerializable(typeof(List<AccountData>))]
[JsonSourceGenerationOptions(
    WriteIndented = true,
    DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull
)]
sealed partial class AccountsJson : JsonSerializerContext;
