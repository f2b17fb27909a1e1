namespace Vostrane.Game;

/// <summary>Loads pictures for the interface by their path in the content folder.</summary>
static class Sprites
{
    /// <summary>Loads a picture; null if there is none.</summary>
    public static Sprite? At(string path) =>
        Resources.Load<ImageTexture>(path) is { } texture ? Sprite.Of(texture) : null;
}
