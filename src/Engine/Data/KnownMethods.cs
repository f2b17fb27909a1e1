using System.Runtime;

namespace Vostrane.Engine;

/// <summary>
/// A list of the methods that the runtime compiled during the last start, so that the next start can compile them in
/// the background before they are called.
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
            // If the list can't be stored, the game starts all the same, only more slowly.
        }
    }
}
