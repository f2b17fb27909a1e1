using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A texture that cameras, stamps and the interface draw into.</summary>
public sealed class RenderTexture : Texture, IDisposable
{
    /// <summary>Repeats beyond its edges.</summary>
    public bool Repeat { get; init; }

    /// <summary>Smaller copies are made after each drawing.</summary>
    public bool Mipmaps { get; init; }

    public RenderTexture(int width, int height) => (Width, Height) = (width, height);

    /// <summary>It still has its memory on the graphics card.</summary>
    public bool IsCreated { get; private set; } = true;

    public void Clear(Color colour) { }

    /// <summary>Draws a texture into it: the place takes the unit square to 0..1 of this texture, y up.</summary>
    public void Stamp(Texture texture, Matrix3x2 place, Color tint) { }

    /// <summary>Reads the pixels back; slow.</summary>
    public ImageTexture Read() => new(Width, Height);

    public void Dispose() => IsCreated = false;
}
