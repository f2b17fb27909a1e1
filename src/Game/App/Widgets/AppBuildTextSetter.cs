using System.Reflection;

namespace Vostrane.Game;

/// <summary>Writes the game's version into the text on its object, and from what state of the source it was built.</summary>
public sealed class AppBuildTextSetter : Component
{
    protected override void OnEnabled()
    {
        // "1.0.0+" and the revision, if the build knows it.
        string[] build = typeof(AppBuildTextSetter)
            .Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!
            .InformationalVersion.Split('+');
        Get<Text>()!.Content = build is [var version, { Length: > 6 } revision]
            ? $"v{version} b{revision[..7]}"
            : $"v{build[0]}";
    }
}
