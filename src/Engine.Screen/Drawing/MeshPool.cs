using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using Vertex = Vostrane.Engine.MeshBuffer.Vertex;

namespace Vostrane.Engine;

/// <summary>
/// One buffer with the meshes of all single objects in view, so that a graphics card draws those with the same material in
/// one call. Each vertex holds the index of its object's row in a table of transformations, so an object can move without new
/// vertices.
/// </summary>
sealed class MeshPool
{
    /// <summary>
    /// Row of the table that shaders read: an object's transformation, and a colour that the material's colour is multiplied
    /// with.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Row
    {
        public Vector4 X;
        public Vector4 Y;
        public Vector4 Z;
        public Vector4 Tint;
    }

    /// <summary>
    /// Key of a mesh in the pool: the component that draws it, the index of the copy if that is a <see cref="Scatter"/> (else
    /// 0), and the mesh.
    /// </summary>
    readonly record struct Owner(Component Thing, int Piece, Mesh Mesh);

    /// <summary>Where an object's mesh lies in the shared buffer, and its row in the table.</summary>
    sealed class Copy
    {
        public int Row;
        public int Version = -1;
        public int FirstVertex;
        public int Vertices;
        public int FirstIndex;
        public int Indices;
        public bool IsMirrored;
        public (int First, int Count)[] Parts = [];
    }

    /// <summary>
    /// Up to this number of vertices, the pool also keeps meshes that are out of view. So many vertices take eight megabytes.
    /// </summary>
    const int Few = 1 << 18;

    /// <summary>
    /// Number of rows that every driver can read: 65,536 texels, four for each row. Far fewer objects are ever in view.
    /// </summary>
    const int MostRows = 16000;

    static readonly WorkRoom<Vertex> vertexRoom = new();
    static readonly WorkRoom<int> indexRoom = new();

    readonly Dictionary<Owner, Copy> copies = [];
    readonly OwnedName table = new(Gpu.Kind.Buffer, Gpu.Gl.GenBuffer());
    readonly OwnedName tablePicture = new(Gpu.Kind.Texture, Gpu.Gl.GenTexture());
    Row[] rows = new Row[256];
    int usedRows;
    bool isTableSent;
    readonly SharedBuffer buffer = new();

    /// <summary>
    /// Number of vertices drawn in this frame. The next value is the highest number in a frame since the pool was emptied.
    /// </summary>
    int drawn;
    int mostDrawn;

    /// <summary>
    /// Begins a frame. If meshes that are out of view take up most of the pool, it is emptied, and those in view are added
    /// again.
    /// </summary>
    public void Begin()
    {
        mostDrawn = Math.Max(mostDrawn, drawn);
        drawn = 0;
        if (buffer.Used > Math.Max(Few, mostDrawn * 4) || usedRows > MostRows / 2)
            Clear();
    }

    /// <summary>Forgets all meshes, as when a level ends.</summary>
    public void Clear()
    {
        copies.Clear();
        buffer.Clear();
        usedRows = mostDrawn = 0;
    }

    /// <summary>
    /// Adds an object's mesh to the pool if it isn't there, and updates its transformation and colour. Returns the range of
    /// indices of each part of the mesh.
    /// </summary>
    public (int First, int Count)[] Place(
        Component thing,
        int piece,
        Mesh mesh,
        in Matrix4x4 place,
        Vector3 tint
    )
    {
        Owner owner = new(thing, piece, mesh);
        if (!copies.TryGetValue(owner, out Copy? copy))
        {
            copies[owner] = copy = new Copy { Row = usedRows++ };
            // This row is new, so the table must be sent to the graphics card again.
            isTableSent = false;
            if (usedRows > rows.Length)
                Array.Resize(ref rows, rows.Length * 2);
        }
        bool mirrored = place.GetDeterminant() < 0;
        if (copy.Version != mesh.Version || copy.IsMirrored != mirrored)
            Fill(copy, mesh, mirrored);
        drawn += copy.Vertices;
        Row row = new()
        {
            X = new Vector4(place.M11, place.M21, place.M31, place.M41),
            Y = new Vector4(place.M12, place.M22, place.M32, place.M42),
            Z = new Vector4(place.M13, place.M23, place.M33, place.M43),
            Tint = new Vector4(tint, 1),
        };
        ref Row known = ref rows[copy.Row];
        isTableSent &= known.X == row.X && known.Y == row.Y && known.Z == row.Z;
        known = row;
        return copy.Parts;
    }

    /// <summary>
    /// Sends a mesh's vertices and triangles to the graphics card. If the mesh was sent before and has as many vertices and
    /// indices as then, the old ones are overwritten; otherwise it gets a new place in the buffer.
    /// </summary>
    void Fill(Copy copy, Mesh mesh, bool mirrored)
    {
        int corners = mesh.Parts.Sum(static part => part.Length / 3 * 3);
        if (copy.Vertices != mesh.Positions.Length || copy.Indices != corners)
        {
            (copy.Vertices, copy.Indices) = (mesh.Positions.Length, corners);
            (copy.FirstVertex, copy.FirstIndex) = buffer.Take(copy.Vertices, corners);
        }
        (copy.Version, copy.IsMirrored) = (mesh.Version, mirrored);
        Span<Vertex> converted = vertexRoom.For(copy.Vertices);
        MeshBuffer.Convert(mesh, converted);
        foreach (ref Vertex vertex in converted)
            vertex.Part = (short)copy.Row;
        Span<int> all = indexRoom.For(corners);
        copy.Parts = new (int, int)[mesh.Parts.Length];
        // Mirroring turns a triangle's front to the back. Swapping two of its corners turns it round again.
        (int second, int third) = mirrored ? (2, 1) : (1, 2);
        int at = 0;
        for (int part = 0; part < mesh.Parts.Length; part++)
        {
            int[] from = mesh.Parts[part];
            copy.Parts[part] = (copy.FirstIndex + at, from.Length / 3 * 3);
            for (int i = 0; i + 2 < from.Length; i += 3)
            {
                all[at++] = copy.FirstVertex + from[i];
                all[at++] = copy.FirstVertex + from[i + second];
                all[at++] = copy.FirstVertex + from[i + third];
            }
        }
        buffer.Fill(copy.FirstVertex, converted);
        buffer.Fill(copy.FirstIndex, all);
    }

    /// <summary>
    /// Binds the table of transformations and colours for the shaders, and sends it to the graphics card first if it has
    /// changed.
    /// </summary>
    public void Bind()
    {
        if (!isTableSent)
            Gpu.Refill<Row>(BufferTargetARB.TextureBuffer, table, rows.AsSpan(0, usedRows));
        isTableSent = true;
        Gpu.Bind(ShaderProgram.Unit("uParts"), tablePicture, TextureTarget.TextureBuffer);
        Gpu.Gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, table);
    }

    /// <summary>Draws several ranges of the pool's indices in one call.</summary>
    public void Draw(List<(int First, int Count)> runs) => buffer.Draw(runs);
}
