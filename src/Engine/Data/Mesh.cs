using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Triangles in memory, split into parts by material. The renderer sends changed vertices to the card when it next
/// draws the mesh.
/// </summary>
public sealed class Mesh : Asset
{
    /// <summary>A named set of offsets that can be blended in.</summary>
    public sealed record Shape(string Name, Vector3[] Offsets, Vector3[]? Normals);

    MeshArrays? atHand = new();
    Func<MeshArrays>? source;
    int count;

    public Vector3[] Positions
    {
        get => Arrays.Positions;
        set => Own.Positions = value;
    }

    public Vector3[] Normals
    {
        get => Arrays.Normals;
        set => Own.Normals = value;
    }

    public Vector2[] Coordinates
    {
        get => Arrays.Coordinates;
        set => Own.Coordinates = value;
    }

    /// <summary>
    /// A value for each vertex, red in the lowest byte: openness to the sky, dirt, wind and a free one. Empty means
    /// white.
    /// </summary>
    public uint[] Colours
    {
        get => Arrays.Colours;
        set => Own.Colours = value;
    }

    /// <summary>Three corners a triangle, for each part; a part is drawn with the material slot of its number.</summary>
    public int[][] Parts
    {
        get => Arrays.Parts;
        set => Own.Parts = value;
    }

    /// <summary>The number of vertices, known even while they are not in memory.</summary>
    public int Count => atHand?.Positions.Length ?? count;

    /// <summary>The mesh's arrays, read from the file again if they were dropped. Any thread may ask.</summary>
    internal MeshArrays Arrays => atHand ??= source!();

    /// <summary>Arrays that are changed, and so can't be read again.</summary>
    MeshArrays Own
    {
        get
        {
            MeshArrays own = Arrays;
            source = null;
            return own;
        }
    }

    /// <summary>Sets the function that reads the present arrays again after they were dropped.</summary>
    internal void ComesFrom(Func<MeshArrays> source) => this.source = source;

    /// <summary>Drops the arrays from memory until they are next needed, if they can be read again.</summary>
    internal void LetGo()
    {
        if (source is null)
            return;
        count = Count;
        atHand = null;
    }

    public Shape[] Shapes { get; set; } = [];

    public Bounds Bounds { get; set; }

    /// <summary>Whether single vertices were moved, as by a dent: then none may be left out by simplification.</summary>
    public bool IsDented { get; set; }

    /// <summary>Grows with each change that a drawing copy must follow.</summary>
    public int Version { get; private set; }

    /// <summary>Marks the mesh as changed; call it after writing into the arrays.</summary>
    public void Changed()
    {
        _ = Own;
        Version++;
    }

    public void RecalculateBounds()
    {
        Bounds box = Bounds.Empty;
        foreach (Vector3 p in Positions)
            box.Include(p);
        Bounds = box;
    }

    /// <summary>Calculates smooth normals from the triangles, weighted by their area.</summary>
    public void RecalculateNormals()
    {
        if (Normals.Length != Positions.Length)
            Normals = new Vector3[Positions.Length];
        Array.Clear(Normals);
        foreach (int[] part in Parts)
            for (int i = 0; i + 2 < part.Length; i += 3)
            {
                (int a, int b, int c) = (part[i], part[i + 1], part[i + 2]);
                Vector3 n = Vector3.Cross(Positions[b] - Positions[a], Positions[c] - Positions[a]);
                Normals[a] += n;
                Normals[b] += n;
                Normals[c] += n;
            }
        for (int i = 0; i < Normals.Length; i++)
            Normals[i] =
                Normals[i].LengthSquared() < 1e-20f ? Vector3.UnitY : Vector3.Normalize(Normals[i]);
    }

    /// <summary>A copy with vertices of its own, for dents and other lasting changes.</summary>
    public Mesh Copy()
    {
        Mesh copy = Share();
        (copy.Positions, copy.Normals) = ([.. Positions], [.. Normals]);
        return copy;
    }

    /// <summary>
    /// A copy that shares the vertices, and may split them into parts in another way. The vertices must not change any
    /// more.
    /// </summary>
    public Mesh Share() =>
        new()
        {
            Name = Name,
            Positions = Positions,
            Normals = Normals,
            Coordinates = Coordinates,
            Colours = Colours,
            Parts = Parts,
            Shapes = Shapes,
            Bounds = Bounds,
            IsDented = IsDented,
        };
}
