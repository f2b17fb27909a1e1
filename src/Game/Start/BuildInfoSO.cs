using System.Reflection;

namespace Vostrane.Game;

/// <summary>Version and build number of the game.</summary>
public sealed record BuildInfoSO(string version, string buildNumber)
{
    /// <summary>Build info of the running game; the number is empty where the build didn't know it.</summary>
    public static BuildInfoSO Current { get; } = Read();

    static BuildInfoSO Read()
    {
        // "1.0.0+" and the revision, if the build knows it.
        string[] build = typeof(BuildInfoSO)
            .Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!
            .InformationalVersion.Split('+');
        return new(build[0], build is [_, { Length: > 6 } revision] ? revision[..7] : "");
    }
}
