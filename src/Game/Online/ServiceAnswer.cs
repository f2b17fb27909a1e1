using System.Globalization;
using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>Reads values from what the service's functions answer.</summary>
static class ServiceAnswer
{
    /// <summary>A number of a result without its fraction, 0 if it isn't there.</summary>
    public static int Whole(JsonObject result, string name) =>
        double.TryParse(
            $"{result[name]}",
            NumberStyles.Float,
            CultureInfo.InvariantCulture,
            out double number
        )
            ? (int)number
            : 0;

    public static bool IsTrue(JsonObject? result, string name) =>
        bool.TryParse($"{result?[name]}", out bool value) && value;
}
