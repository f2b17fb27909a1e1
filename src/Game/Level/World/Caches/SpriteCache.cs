namespace Vostrane.Game;

/// <summary>Pictures of wraps and decals by resource path, kept while the wrap editor is open.</summary>
public static class SpriteCache
{
    static readonly Dictionary<string, ImageTexture> _spriteCache = [];

    /// <summary>Returns an image from the cache, or loads it. If it is missing, the next request looks for it again.</summary>
    public static ImageTexture? GetSprite(string path)
    {
        if (
            !_spriteCache.TryGetValue(path, out ImageTexture? sprite)
            && Resources.FileOf(path, ".webp") is { } file
        )
            // Reads the image file directly, because images loaded as resources stay in memory until the scene is unloaded.
            _spriteCache[path] = sprite = ImageTexture.Read(file);
        return sprite;
    }

    public static void ClearCache() => _spriteCache.Clear();
}
