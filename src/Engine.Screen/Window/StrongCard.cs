using System.Globalization;
using Microsoft.Win32;
using static SDL.SDL3;

namespace Vostrane.Engine;

/// <summary>
/// Requests the stronger graphics card on laptops with two. By default, systems give programs the weaker one, which saves
/// power. A choice that the player has made in the system's settings is respected.
/// </summary>
static class StrongCard
{
    const string Intel = "0x8086";
    const string Nvidia = "0x10de";

    /// <summary>Requests the stronger of two graphics cards from the driver. Call it before the window system starts.</summary>
    public static void Ask()
    {
        if (OperatingSystem.IsWindows() && Environment.ProcessPath is { } program)
            AskWindows(program);
        if (!OperatingSystem.IsLinux() || Find("/sys/class/drm") is not { } card)
            return;
        if (card.Maker == Nvidia && Directory.Exists("/proc/driver/nvidia"))
        {
            SDL_setenv_unsafe("__NV_PRIME_RENDER_OFFLOAD", "1", 0);
            SDL_setenv_unsafe("__GLX_VENDOR_LIBRARY_NAME", "nvidia", 0);
        }
        else
            SDL_setenv_unsafe("DRI_PRIME", card.Name, 0);
    }

    /// <summary>
    /// Finds the graphics card to request, in the folder where the system lists all cards. Null if the card that shows the
    /// desktop is the strongest, or the only one.
    /// </summary>
    internal static (string Name, string Maker)? Find(string folder)
    {
        if (!Directory.Exists(folder))
            return null;
        List<(string Name, string Maker, bool ShowsDesktop, long Memory)> cards = [];
        foreach (string card in Directory.GetDirectories(folder, "card?"))
        {
            string device = Path.Combine(card, "device");
            // One line of the file "uevent" has the card's bus address, such as 0000:01:00.0.
            string? place = Read(device, "uevent")
                .Split('\n')
                .FirstOrDefault(static line => line.StartsWith("PCI_SLOT_NAME="));
            if (place is null)
                continue;
            _ = long.TryParse(
                Read(device, "mem_info_vram_total"),
                CultureInfo.InvariantCulture,
                out long memory
            );
            cards.Add(
                (
                    "pci-" + place[14..].Trim().Replace(':', '_').Replace('.', '_'),
                    Read(device, "vendor"),
                    Read(device, "boot_vga") == "1",
                    memory
                )
            );
        }
        var usual = cards.Find(static c => c.ShowsDesktop);
        // Find a card that is stronger than the one that shows the desktop. Intel's count as weak, because they are
        // integrated and share the processor's memory. Otherwise Nvidia's, or the one with more memory, is the stronger.
        var strong = cards.Find(c =>
            !c.ShowsDesktop
            && c.Maker != Intel
            && (usual.Maker == Intel || c.Maker == Nvidia || c.Memory > usual.Memory)
        );
        return usual.Name is null || usual.Maker == Nvidia || strong.Name is null
            ? null
            : (strong.Name, strong.Maker);
    }

    static string Read(string folder, string file)
    {
        try
        {
            return File.ReadAllText(Path.Combine(folder, file)).Trim();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }

    /// <summary>
    /// Writes the entry in the Windows registry that makes the system give the game the stronger graphics card. The system's
    /// own graphics settings write the same entry. It takes effect at the next start.
    /// </summary>
    [System.Runtime.Versioning.SupportedOSPlatform("windows")]
    static void AskWindows(string program)
    {
        try
        {
            using RegistryKey choices = Registry.CurrentUser.CreateSubKey(
                @"Software\Microsoft\DirectX\UserGpuPreferences"
            );
            if (choices.GetValue(program) is null)
                choices.SetValue(program, "GpuPreference=2;");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The stronger graphics card can't be asked for: {e.Message}");
        }
    }
}
