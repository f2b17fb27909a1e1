namespace Vostrane.Game;

/// <summary>
/// Loads and saves the builds of the player's vehicles. Where the game runs without such a storage, vehicles still work.
/// </summary>
public interface IBuildStore
{
    /// <summary>True while the player's builds are being loaded.</summary>
    bool IsLoading { get; }

    /// <summary>Saves the changed builds.</summary>
    void Save();
}

public static class BuildStore
{
    public static IBuildStore? Current { get; set; }

    /// <summary>Raised once the player's builds are loaded.</summary>
    public static event Action? Loaded;

    internal static void TellLoaded() => Loaded?.Invoke();
}
