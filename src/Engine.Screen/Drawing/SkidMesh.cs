using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A mesh that changes often and lies on the ground, such as tyre tracks. Colours carry opacity.</summary>
public sealed class SkidMesh : Component
{
    static readonly List<SkidMesh> all = [];

    [NotCopied]
    readonly Ribbon ribbon = new();

    [NotCopied]
    bool changed;

    [NotCopied]
    int life;

    public Material? Material { get; set; }

    internal static List<SkidMesh> All => all;

    /// <summary>Takes over the corners of quads, four each: left and right of the older end, then of the newer. Only the first count are read.</summary>
    public void Show(
        ReadOnlySpan<Vector3> positions,
        ReadOnlySpan<Vector3> normals,
        ReadOnlySpan<Color> colours,
        int quads
    )
    {
        ribbon.Clear();
        for (int i = 0; i < quads * 4; i += 2)
            ribbon.Add(positions[i], positions[i + 1], normals[i], i >> 1 & 1, colours[i]);
        changed = true;
    }

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);

    internal Ribbon Prepare()
    {
        if (changed || life != Gpu.Life)
            ribbon.Send(false);
        (changed, life) = (false, Gpu.Life);
        return ribbon;
    }
}
