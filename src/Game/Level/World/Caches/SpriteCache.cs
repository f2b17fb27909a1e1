namespace Vostrane.Game;

/// <summary>Pictures of wraps and decals by resource path, kept while the wrap editor is open.</summary>
public static class SpriteCache
{
    static readonly Dictionary<string, ImageTexture> _spriteCache = [];

    /// <summary>
    /// Loads a picture, or takes it from the cache. A missing one is looked for again at the next request.
    /// </summary>
    public static ImageTexture? GetSprite(string path)
    {
        if (
            !_spriteCache.TryGetValue(path, out ImageTexture? sprite)
            && Resources.FileOf(path, ".webp") is { } file
        )
            // Pictures are read from the file, because the resources keep theirs until the scene goes.
            _spriteCache[path] = sprite = ImageTexture.Read(file);
        return sprite;
    }

    public static void ClearCache() => _spriteCache.Clear();
}
