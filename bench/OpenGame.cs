namespace Vostrane.Bench;

/// <summary>The whole game without a player's data, ready to load its first level.</summary>
static class OpenGame
{
    /// <param name="asCard">Draw as on a graphics card, even where there is none.</param>
    public static void InWindow(int width, int height, string title, bool asCard = false)
    {
        Window.Open(width, height, title, true, asCard);
        WithoutPicture();
    }

    /// <param name="saved">Folder of the player's data; null for a game that keeps nothing.</param>
    public static void WithoutPicture(string? saved = null)
    {
        TellOnlyErrors();
        NativeManager.isUnsaved = saved is null;
        if (saved is not null)
        {
            DataFolder.Path = saved;
            Preferences.Reload();
        }
        ImageTexture.Install();
        ModelTemplates.Install();
        Managers.Create();
        LevelList.Register();
    }

    /// <summary>Of all that the game tells, only what went wrong belongs beside the figures.</summary>
    public static void TellOnlyErrors()
    {
        Console.SetError(TextWriter.Null);
        Log.Written -= Tell;
        Log.Written += Tell;
    }

    static void Tell(Log.Level level, string text)
    {
        if (level == Log.Level.Error)
            Console.WriteLine(text);
    }
}
