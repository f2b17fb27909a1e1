using System.Runtime;

namespace Vostrane.Engine;

/// <summary>
/// What the runtime must compile while the game starts it notes down, and compiles it on another thread the next time, before
/// the game's own needs it.
/// </summary>
public static class KnownMethods
{
    public static void Recall(string occasion)
    {
        try
        {
            ProfileOptimization.SetProfileRoot(
                Directory.CreateDirectory(CacheFolder.Path).FullName
            );
            ProfileOptimization.StartProfile(occasion);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Nothing can be kept here. The game starts all the same.
        }
    }
}
