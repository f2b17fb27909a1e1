using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Triangles in memory, split into parts by material. The renderer sends changed vertices to the graphics card when it next
/// draws the mesh.
/// </summary>
public sealed class Mesh : Asset
{
    /// <summary>A named set of vertex offsets that can be blended into the mesh.</summary>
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
    /// Four values for each vertex, stored as a colour with red in the lowest byte. Red is how much of the sky's light
    /// reaches the vertex, green how dirty it is, and blue how far the wind moves it. Alpha has no fixed meaning. An empty
    /// array means white.
    /// </summary>
    public uint[] Colours
    {
        get => Arrays.Colours;
        set => Own.Colours = value;
    }

    /// <summary>
    /// Vertex indices of the triangles, three for each, for every part of the mesh. Each part uses the material with the same
    /// number.
    /// </summary>
    public int[][] Parts
    {
        get => Arrays.Parts;
        set => Own.Parts = value;
    }

    /// <summary>The number of vertices. It stays known when the vertices are dropped from memory to save space.</summary>
    public int Count => atHand?.Positions.Length ?? count;

    /// <summary>
    /// The mesh's arrays. If they were dropped from memory, they are read from the file again. Safe to use on any thread.
    /// </summary>
    internal MeshArrays Arrays => atHand ??= source!();

    /// <summary>
    /// The mesh's arrays, for code that changes them. From then on they are never dropped from memory, because reading the
    /// file again would undo the change.
    /// </summary>
    MeshArrays Own
    {
        get
        {
            MeshArrays own = Arrays;
            source = null;
            return own;
        }
    }

    /// <summary>
    /// Sets the function that reads the mesh's arrays from their file again. It is needed because the arrays can be dropped
    /// from memory to save space.
    /// </summary>
    internal void ComesFrom(Func<MeshArrays> source) => this.source = source;

    /// <summary>
    /// Drops the arrays from memory to save space. They are read from their file again when needed; arrays that don't come
    /// from a file are kept.
    /// </summary>
    internal void LetGo()
    {
        if (source is null)
            return;
        count = Count;
        atHand = null;
    }

    public Shape[] Shapes { get; set; } = [];

    public Bounds Bounds { get; set; }

    /// <summary>
    /// Whether single vertices were moved, as by a dent. Such a mesh is always drawn with all its triangles; others are
    /// simplified when seen from afar.
    /// </summary>
    public bool IsDented { get; set; }

    /// <summary>Rises with each change, so that copies on the graphics card can be updated.</summary>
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
    /// Makes a copy that shares this mesh's vertices, but can have a different list of triangles (Parts). Don't change the
    /// vertices any more after this call.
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
