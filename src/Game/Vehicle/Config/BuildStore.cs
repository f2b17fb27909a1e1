namespace Vostrane.Game;

/// <summary>Storage of the player's builds. Vehicles exist without one too.</summary>
public interface IBuildStore
{
    /// <summary>The builds aren't there yet.</summary>
    bool IsLoading { get; }

    /// <summary>Keeps what has changed.</summary>
    void Save();
}

public static class BuildStore
{
    public static IBuildStore? Current { get; set; }

    /// <summary>The builds are there.</summary>
    public static event Action? Loaded;

    internal static void TellLoaded() => Loaded?.Invoke();
}
