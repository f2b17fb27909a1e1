using System.Runtime.CompilerServices;

namespace Vostrane.Tests;

/// <summary>Data folders for tests: none meets the player's own settings and saves, or what another test left.</summary>
static class TestData
{
    static readonly string root = Directory.CreateTempSubdirectory("vostrane-test-").FullName;
    static int count;

    [ModuleInitializer]
    internal static void Begin() => Fresh();

    /// <summary>From now on the game keeps its data in a new, empty folder.</summary>
    public static string Fresh()
    {
        DataFolder.Path = Directory.CreateDirectory(Path.Combine(root, $"{++count}")).FullName;
        Preferences.Reload();
        return DataFolder.Path;
    }
}
