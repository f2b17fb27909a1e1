namespace Vostrane.Game;

/// <summary>
/// Pool of textures to render into, reused by size and by whether they have mipmaps. All have the pixel format that graphics
/// cards draw into fastest.
/// </summary>
public static class RenderTexturePool
{
    static readonly Dictionary<(int, int, bool), Stack<RenderTexture>> pool = [];

    public static RenderTexture Get(int width, int height, bool mipmaps = false)
    {
        // Drops textures whose graphics memory was freed when the window was replaced.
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
        // A texture returned twice must not be added twice, or two users would get it at the same time.
        if (!free.Contains(texture))
            free.Push(texture);
    }

    /// <summary>Frees all textures that are in the pool, which nobody uses at present.</summary>
    public static void Clear()
    {
        foreach (RenderTexture texture in pool.Values.SelectMany(free => free))
            texture.Dispose();
        pool.Clear();
    }
}
