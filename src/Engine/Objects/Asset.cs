namespace Vostrane.Engine;

/// <summary>Shared data such as meshes, materials and sounds: copies of objects refer to the same one.</summary>
public abstract class Asset
{
    public string Name { get; set; } = "";

    /// <summary>The resource path it was loaded from, empty if made by code.</summary>
    public string Path { get; internal set; } = "";

    /// <summary>The renderer's own data for this asset, such as its buffers on the graphics card.</summary>
    internal object? DrawingCopy { get; set; }
}
