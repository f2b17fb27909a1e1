using System.Runtime.InteropServices;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>Describes the hardware and system that the game runs on, to help find bugs.</summary>
static class Device
{
    const string ModelFile = "/sys/devices/virtual/dmi/id/product_name";

    public static string Model =>
        File.Exists(ModelFile) ? File.ReadAllText(ModelFile).Trim() : "PC";

    public static string System => RuntimeInformation.OSDescription;

    public static long MemoryMegabytes => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;

    /// <summary>The processor's name, as far as the system tells it.</summary>
    public static string Processor =>
        Told("model name")
        ?? Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER")
        ?? $"{RuntimeInformation.ProcessArchitecture}";

    /// <summary>The processor's clock in megahertz; 0 if it is unknown.</summary>
    public static int Megahertz =>
        float.TryParse(Told("cpu MHz"), out float speed) ? (int)speed : 0;

    static string? Told(string name) =>
        File.Exists("/proc/cpuinfo")
            ? File.ReadLines("/proc/cpuinfo")
                .FirstOrDefault(line => line.StartsWith(name))
                ?.Split(": ", 2)
                .Last()
            : null;

    /// <summary>
    /// The graphics settings that cost the most performance, with their present values, as a short text for bug reports.
    /// </summary>
    public static string Settings =>
        $"Q{qualityLevel.Value} Res{resolutionLevel.Value} Tr{treesLevel.Value}"
        + $" Sh{shadowsLevel.Value} FX-{postFxOn.Value} hqT-{hqTerrain.Value}";
}
