namespace Vostrane.Game;

/// <summary>Textures to draw into, used again by their size; all have the one format that cards draw into fastest.</summary>
public static class RenderTexturePool
{
    static readonly Dictionary<(int Width, int Height), Stack<RenderTexture>> pool = [];

    public static RenderTexture Get(int width, int height)
    {
        // One that lost its memory with an old window is dropped.
        if (
            pool.TryGetValue((width, height), out Stack<RenderTexture>? free)
            && free.TryPop(out RenderTexture? texture)
            && texture.IsCreated
        )
            return texture;
        return new RenderTexture(width, height);
    }

    public static void Return(RenderTexture? texture)
    {
        if (texture is null)
            return;
        if (!pool.TryGetValue((texture.Width, texture.Height), out Stack<RenderTexture>? free))
            pool[(texture.Width, texture.Height)] = free = [];
        // Given back twice, two owners would draw into the same picture.
        if (!free.Contains(texture))
            free.Push(texture);
    }

    /// <summary>Frees all that nobody uses.</summary>
    public static void Clear()
    {
        foreach (RenderTexture texture in pool.Values.SelectMany(free => free))
            texture.Dispose();
        pool.Clear();
    }
}
