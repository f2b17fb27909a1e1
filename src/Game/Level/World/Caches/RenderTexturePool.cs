namespace Vostrane.Game;

/// <summary>Textures to draw into, used again by their size and whether they have smaller copies; all have the one format that cards draw into fastest.</summary>
public static class RenderTexturePool
{
    static readonly Dictionary<(int, int, bool), Stack<RenderTexture>> pool = [];

    public static RenderTexture Get(int width, int height, bool mipmaps = false)
    {
        // Textures that lost their memory with an old window are dropped.
        if (
            pool.TryGetValue((width, height, mipmaps), out Stack<RenderTexture>? free)
            && free.TryPop(out RenderTexture? texture)
            && texture.IsCreated
        )
            return texture;
        return new RenderTexture(width, height) { Mipmaps = mipmaps };
    }

    public static void Return(RenderTexture? texture)
    {
        if (texture is null)
            return;
        (int, int, bool) kind = (texture.Width, texture.Height, texture.Mipmaps);
        if (!pool.TryGetValue(kind, out Stack<RenderTexture>? free))
            pool[kind] = free = [];
        // A texture that was returned twice would be handed to two owners.
        if (!free.Contains(texture))
            free.Push(texture);
    }

    /// <summary>Frees all textures that nobody uses.</summary>
    public static void Clear()
    {
        foreach (RenderTexture texture in pool.Values.SelectMany(free => free))
            texture.Dispose();
        pool.Clear();
    }
}
