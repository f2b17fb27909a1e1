namespace Vostrane.Game;

/// <summary>Cache of textures by resource path, cleared when the scene is unloaded.</summary>
public static class TexturePool
{
    static readonly Dictionary<string, Texture> textureCache = [];

    /// <summary>Returns a texture from the cache, or loads it. If it is missing, the next request looks for it again.</summary>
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
