using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A mesh for marks on the ground that changes often, such as tyre tracks. The alpha of the vertex colours sets how opaque
/// the marks are.
/// </summary>
public sealed class SkidMesh : Component
{
    /// <summary>One end of a skid mark's quad: its left and right corner, normal and colour.</summary>
    public readonly record struct End(Vector3 Left, Vector3 Right, Vector3 Normal, Color Colour);

    /// <summary>How much wider than the tyre a mark is: beside it lies the earth that it pushed aside.</summary>
    public const float Wider = 1.6f;

    static readonly List<SkidMesh> all = [];

    [NotCopied]
    readonly Ribbon ribbon = new();

    [NotCopied]
    bool changed;

    [NotCopied]
    int life;

    public Material? Material { get; set; }

    internal static List<SkidMesh> All => all;

    public void Reserve(int quads) => ribbon.Reserve(quads * 2);

    /// <summary>
    /// Sets a quad between two ends, replacing an older quad or adding the next one. Two equal ends make it invisible.
    /// </summary>
    public void Put(int quad, in End older, in End newer)
    {
        Put(quad * 2, older, 0);
        Put(quad * 2 + 1, newer, 1);
        changed = true;
    }

    void Put(int point, in End end, float along) =>
        ribbon.Put(point, end.Left, end.Right, end.Normal, along, end.Colour);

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
