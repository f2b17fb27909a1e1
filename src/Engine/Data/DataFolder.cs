namespace Vostrane.Engine;

/// <summary>The folder for the player's own data: saves, preferences, levels.</summary>
public static class DataFolder
{
    /// <summary>Path of the folder: the system's usual one, unless a start option names another.</summary>
    public static string Path { get; set; } = Usual();

    static string Usual()
    {
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        if (OperatingSystem.IsMacOS())
            return System.IO.Path.Combine(home, "Library", "Application Support", "Vostrane");
        if (OperatingSystem.IsWindows())
            return System.IO.Path.Combine(
                Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData),
                "Vostrane"
            );
        string? data = Environment.GetEnvironmentVariable("XDG_DATA_HOME");
        return System.IO.Path.Combine(
            string.IsNullOrEmpty(data) ? System.IO.Path.Combine(home, ".local", "share") : data,
            "vostrane"
        );
    }
}
