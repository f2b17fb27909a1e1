namespace Vostrane.Engine;

/// <summary>What only saves time and is made anew if it is gone lies here, beside what graphics drivers keep of their work.</summary>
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
