using System.Text.Json;

namespace Vostrane.Backend;

/// <summary>JSON settings for messages between games and servers. Messages that lack a required value are refused.</summary>
public static class WireJson
{
    public static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };
}
