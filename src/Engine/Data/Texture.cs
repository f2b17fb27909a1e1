namespace Vostrane.Engine;

/// <summary>An image that materials and the user interface can show.</summary>
public abstract class Texture : Asset
{
    public int Width { get; protected set; }
    public int Height { get; protected set; }
}
