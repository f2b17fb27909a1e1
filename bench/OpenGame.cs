namespace Vostrane.Bench;

/// <summary>The whole game without a player's data, ready to load its first level.</summary>
static class OpenGame
{
    public static void InWindow(int width, int height, string title)
    {
        Window.Open(width, height, title, true);
        WithoutPicture();
    }

    public static void WithoutPicture()
    {
        NativeManager.isUnsaved = true;
        ImageTexture.Install();
        ModelTemplates.Install();
        Managers.Create();
        LevelList.Register();
    }
}
