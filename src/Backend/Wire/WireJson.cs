using System.Text.Json;

namespace Vostrane.Backend;

/// <summary>How values are written between games and servers. A missing value where there must be one is refused.</summary>
public static class WireJson
{
    public static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };
}
