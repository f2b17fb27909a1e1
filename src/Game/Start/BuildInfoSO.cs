using System.Reflection;

namespace Vostrane.Game;

/// <summary>Version and build number of the game.</summary>
public sealed record BuildInfoSO(string version, string buildNumber)
{
    /// <summary>Version of the running game. The build number is empty if it wasn't known when the game was compiled.</summary>
    public static BuildInfoSO Current { get; } = Read();

    static BuildInfoSO Read()
    {
        // The version has the form "1.0.0+" and the source revision, if that was known when the game was compiled.
        string[] build = typeof(BuildInfoSO)
            .Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!
            .InformationalVersion.Split('+');
        return new(build[0], build is [_, { Length: > 6 } revision] ? revision[..7] : "");
    }
}
