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

    /// <summary>
    /// Draws one moment until nothing is missing: coarse pictures are enough to fill mirrors and grow grass, and each full one
    /// adds detail.
    /// </summary>
    public static void DrawWell()
    {
        Renderer.RenderScale = 0.35f;
        for (int i = 0; i < 12; i++)
            Renderer.Draw();
        Renderer.RenderScale = 1;
        for (int i = 0; i < 8; i++)
            Renderer.Draw();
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
