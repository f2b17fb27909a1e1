namespace Vostrane.Game;

/// <summary>Keeps its object for the phones of one kind; on a desktop it goes.</summary>
public sealed class PlatformExclusive : Component
{
    public enum Platform
    {
        Windows = 0,
        MacOS = 1,
        Linux = 2,
        Android = 3,
        IOS = 4,
        ConsoleA = 5,
        ConsoleB = 6,
        ConsoleC = 7,
    }

    public Platform activePlatform { get; private set; }

    protected override void OnFirstFrame() =>
        Object.Active =
            activePlatform == Platform.Android && OperatingSystem.IsAndroid()
            || activePlatform == Platform.IOS && OperatingSystem.IsIOS();
}
