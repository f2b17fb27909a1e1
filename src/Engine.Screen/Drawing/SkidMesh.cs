using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A mesh that changes often and lies on the ground, such as tyre tracks. Colours carry opacity.</summary>
public sealed class SkidMesh : Component
{
    public Material? Material { get; set; }

    /// <summary>Takes over the corners of quads, four each: left and right of the older end, then of the newer. Only the first count are read.</summary>
    public void Show(
        ReadOnlySpan<Vector3> positions,
        ReadOnlySpan<Vector3> normals,
        ReadOnlySpan<Color> colours,
        int quads
    ) { }
}
