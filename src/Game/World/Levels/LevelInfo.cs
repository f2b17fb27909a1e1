namespace Vostrane.Game;

/// <summary>Keeps a level's description at hand while it is loaded, and switches between its day and its night.</summary>
public sealed class LevelInfo : Component
{
    public LevelFile File { get; set; } = null!;

    public bool IsNight { get; private set; }

    /// <summary>The loaded level's, or null in scenes without ground.</summary>
    public static LevelInfo? Current => GameObject.FindFirst<LevelInfo>();

    public void ShowLight(bool night)
    {
        IsNight = night;
        Sky.Show(night ? File.Night : File.Day);
    }
}
