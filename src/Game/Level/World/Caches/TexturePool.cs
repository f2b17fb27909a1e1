namespace Vostrane.Game;

/// <summary>Textures by resource path, kept until the scene goes.</summary>
public static class TexturePool
{
    static readonly Dictionary<string, Texture> textureCache = [];

    /// <summary>
    /// Loads a texture, or takes it from the cache. A missing one is looked for again at the next request.
    /// </summary>
    public static Texture? GetTexture(string path)
    {
        if (textureCache.TryGetValue(path, out Texture? texture))
            return texture;
        if (Resources.Load<ImageTexture>(path) is not { } loaded)
        {
            Log.Error($"Failed to load texture at path: {path}");
            return null;
        }
        return textureCache[path] = loaded;
    }

    public static void ClearCache() => textureCache.Clear();
}
