namespace Vostrane.Game;

/// <summary>Writes the game's version and build number into the text on its object.</summary>
public sealed class AppBuildTextSetter : Component
{
    BuildInfoSO buildInfo = BuildInfoSO.Current;

    protected override void OnEnabled() =>
        Get<Text>()!.Content =
            buildInfo.buildNumber == ""
                ? $"v{buildInfo.version}"
                : $"v{buildInfo.version} b{buildInfo.buildNumber}";
}
