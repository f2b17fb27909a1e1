namespace Vostrane.Engine;

/// <summary>
/// The folder for cached files, which only save time and are made again if missing. Graphics drivers keep their caches beside
/// it.
/// </summary>
public static class CacheFolder
{
    public static string Path =>
        System.IO.Path.Combine(
            Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } cache
                ? cache
                : System.IO.Path.Combine(
                    Environment.GetFolderPath(Environment.SpecialFolder.UserProfile),
                    ".cache"
                ),
            "vostrane"
        );
}
