namespace Vostrane.Engine;

/// <summary>
/// Data that many objects can share, such as meshes, materials and sounds. Copies of an object refer to the same asset.
/// </summary>
public abstract class Asset
{
    public string Name { get; set; } = "";

    /// <summary>The resource path from which the asset was loaded; empty if it was made by code.</summary>
    public string Path { get; internal set; } = "";

    /// <summary>The renderer's own data for this asset, such as its buffers on the graphics card.</summary>
    internal object? DrawingCopy { get; set; }
}
