using System.Globalization;
using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>Reads values from the results of functions that the account service has run.</summary>
static class ServiceAnswer
{
    /// <summary>Reads a number from a result and drops its fraction. Returns 0 if there is no such number.</summary>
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
