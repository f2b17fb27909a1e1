using System.Numerics;

namespace Vostrane.Engine;

/// <summary>What is seen all around from one place, for reflections. Set it as "_Cube" on materials.</summary>
public sealed class CubeTexture : Texture
{
    public CubeTexture(int size = 64) => Width = Height = size;

    internal uint GlTexture => 0;

    /// <summary>Draws the scene around a place into its six sides.</summary>
    public void Capture(Vector3 place, uint layerMask = uint.MaxValue) { }
}
