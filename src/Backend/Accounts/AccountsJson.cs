using System.Text.Json.Serialization;

namespace Vostrane.Backend;

/// <summary>Reads and writes accounts without looking at the types while the game starts.</summary>
[JsonSerializable(typeof(List<AccountData>))]
[JsonSourceGenerationOptions(
    WriteIndented = true,
    DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull
)]
sealed partial class AccountsJson : JsonSerializerContext;
