namespace Vostrane.Engine;

/// <summary>A picture that materials and the interface draw with.</summary>
public abstract class Texture : Asset
{
    public int Width { get; protected set; }
    public int Height { get; protected set; }
}
