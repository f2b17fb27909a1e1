namespace Vostrane.Engine;

/// <summary>An image for materials and the interface.</summary>
public abstract class Texture : Asset
{
    public int Width { get; protected set; }
    public int Height { get; protected set; }
}
