namespace Vostrane.Game;

/// <summary>Writes the game's version into the text on its object, and from what state of the source it was built.</summary>
public sealed class AppBuildTextSetter : Component
{
    BuildInfoSO buildInfo = BuildInfoSO.Current;

    protected override void OnEnabled() =>
        Get<Text>()!.Content =
            buildInfo.buildNumber == ""
                ? $"v{buildInfo.version}"
                : $"v{buildInfo.version} b{buildInfo.buildNumber}";
}
