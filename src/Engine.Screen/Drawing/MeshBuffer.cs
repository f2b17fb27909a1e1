using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>A mesh's copy on the graphics card.</summary>
sealed unsafe class MeshBuffer
{
    [StructLayout(LayoutKind.Sequential)]
    public struct Vertex
    {
        public Vector3 Place;
        public short NormalX;
        public short NormalY;
        public short NormalZ;

        /// <summary>Index of the vertex's part in a merged mesh, whose table holds the part's pose.</summary>
        public short Part;
        public Vector2 Picture;
        public uint Colour;

        public void SetNormal(Vector3 n) =>
            (NormalX, NormalY, NormalZ) = (
                (short)(n.X * 32767),
                (short)(n.Y * 32767),
                (short)(n.Z * 32767)
            );
    }

    static readonly WorkRoom<Vertex> room = new();
    static readonly WorkRoom<ushort> narrowRoom = new();
    static readonly WorkRoom<int> wideRoom = new();

    readonly int life = Gpu.Life;
    readonly uint vertices;
    readonly uint indices;
    readonly uint array;
    int version = -1;

    /// <summary>
    /// Vertex array for <see cref="DrawPicked"/>: it combines this mesh's vertices with the index buffer that all meshes
    /// share, which <see cref="Pick"/> fills with the visible triangles.
    /// </summary>
    uint pickedArray;
    static uint picked;
    static int pickedLife;

    /// <summary>For each part, its first index and the number of its indices.</summary>
    public (int First, int Count)[] Parts { get; private set; } = [];
    public DrawElementsType IndexType { get; private set; }
    public int Triangles { get; private set; }

    static MeshBuffer() => Memory.Freeing += SentMeshes.LetGo;

    public static MeshBuffer Of(Mesh mesh)
    {
        if (mesh.DrawingCopy is not MeshBuffer buffer || buffer.life != Gpu.Life)
            mesh.DrawingCopy = buffer = new MeshBuffer();
        if (buffer.version != mesh.Version)
            buffer.Fill(mesh);
        return buffer;
    }

    /// <summary>The number of triangles from which culling on the processor pays.</summary>
    const int Many = 24;

    FaceSieve? sieve;

    /// <summary>
    /// Returns the object that finds the visible triangles of a mesh on the processor. Null with a graphics card, for small
    /// meshes, and for meshes that change. The mesh must be the one whose vertices are in this buffer.
    /// </summary>
    public FaceSieve? SieveOf(Mesh mesh)
    {
        if (sieve is not null || !Gpu.IsSoftware || Triangles < Many || version > 0)
            return version > 0 ? null : sieve;
        Span<int> all = wideRoom.For(Triangles * 3);
        for (int i = 0; i < Parts.Length; i++)
            mesh.Parts[i].CopyTo(all[Parts[i].First..]);
        sieve = new FaceSieve();
        sieve.Take(all, mesh.Bounds);
        sieve.Measure(0, Triangles, mesh.Positions, 0);
        sieve.MeasureWind(Triangles, mesh.Colours);
        return sieve;
    }

    public MeshBuffer()
    {
        vertices = Gpu.Gl.GenBuffer();
        indices = Gpu.Gl.GenBuffer();
        array = MakeArray();
    }

    ~MeshBuffer()
    {
        Gpu.Free(Gpu.Kind.VertexArray, array, life);
        Gpu.Free(Gpu.Kind.VertexArray, pickedArray, life);
        Gpu.Free(Gpu.Kind.Buffer, vertices, life);
        Gpu.Free(Gpu.Kind.Buffer, indices, life);
    }

    /// <summary>Creates another vertex array for the same vertices, to which the caller can add attributes. It stays bound.</summary>
    public uint MakeArray() => MakeArray(indices);

    /// <summary>
    /// Creates a vertex array that draws only selected triangles: those whose indices <see cref="Pick"/> has sent last. It
    /// must have been called before.
    /// </summary>
    public uint MakePickedArray() => MakeArray(picked);

    uint MakeArray(uint triangles) => MakeArray(vertices, triangles);

    /// <summary>Makes a vertex array over buffers of <see cref="Vertex"/> and of indices. It stays bound.</summary>
    public static uint MakeArray(uint vertices, uint triangles)
    {
        uint made = Gpu.Gl.GenVertexArray();
        Gpu.Gl.BindVertexArray(made);
        Gpu.Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, triangles);
        Gpu.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        int size = sizeof(Vertex);
        Gpu.Attribute(0, 3, VertexAttribPointerType.Float, false, size, 0);
        Gpu.Attribute(1, 4, VertexAttribPointerType.Short, true, size, 12);
        Gpu.Attribute(2, 2, VertexAttribPointerType.Float, false, size, 20);
        Gpu.Attribute(3, 4, VertexAttribPointerType.UnsignedByte, true, size, 28);
        return made;
    }

    void Fill(Mesh mesh)
    {
        int count = mesh.Positions.Length;
        Span<Vertex> converted = room.For(count);
        Convert(mesh, converted);
        Fill(converted, mesh.Parts, version < 0);
        version = mesh.Version;
    }

    public static void Convert(Mesh mesh, Span<Vertex> into)
    {
        for (int i = 0; i < mesh.Positions.Length; i++)
        {
            ref Vertex v = ref into[i];
            v.Place = mesh.Positions[i];
            v.SetNormal(i < mesh.Normals.Length ? mesh.Normals[i] : Vector3.UnitY);
            v.Part = 0;
            v.Picture = i < mesh.Coordinates.Length ? mesh.Coordinates[i] : default;
            v.Colour = i < mesh.Colours.Length ? mesh.Colours[i] : uint.MaxValue;
        }
    }

    /// <summary>
    /// Sends the vertices to the graphics card. With "fresh", the triangles of all mesh parts are always sent too. Without it
    /// they are only sent if their number has changed, and the old ones stay if "parts" contains none.
    /// </summary>
    public void Fill(ReadOnlySpan<Vertex> from, int[][] parts, bool fresh)
    {
        Send(from, fresh ? BufferUsageARB.StaticDraw : BufferUsageARB.DynamicDraw);
        int total = parts.Sum(static part => part.Length);
        if (!fresh && (total == 0 || total == Parts.Sum(static part => part.Count)))
            return;
        (int, int)[] places = new (int, int)[parts.Length];
        Span<int> all = wideRoom.For(total);
        int first = 0;
        for (int i = 0; i < parts.Length; i++)
        {
            places[i] = (first, parts[i].Length);
            parts[i].CopyTo(all[first..]);
            first += parts[i].Length;
        }
        Send(all, places, from.Length);
    }

    /// <summary>Sends vertices and triangles. The triangles of all parts are in one array, one part after the other.</summary>
    public void Fill(
        ReadOnlySpan<Vertex> from,
        ReadOnlySpan<int> triangles,
        (int First, int Count)[] parts
    )
    {
        Send(from, BufferUsageARB.StaticDraw);
        Send(triangles, parts, from.Length);
    }

    void Send(ReadOnlySpan<Vertex> from, BufferUsageARB usage)
    {
        Gpu.Gl.BindVertexArray(0);
        Gpu.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        fixed (Vertex* p = from)
            Gpu.Gl.BufferData(
                BufferTargetARB.ArrayBuffer,
                (nuint)(from.Length * sizeof(Vertex)),
                p,
                usage
            );
    }

    /// <summary>Sends the triangles to the graphics card. Small meshes use 16-bit indices.</summary>
    void Send(ReadOnlySpan<int> triangles, (int First, int Count)[] parts, int corners)
    {
        Parts = parts;
        Triangles = triangles.Length / 3;
        Gpu.Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        if (corners > ushort.MaxValue)
        {
            IndexType = DrawElementsType.UnsignedInt;
            Send(triangles);
            return;
        }
        IndexType = DrawElementsType.UnsignedShort;
        Span<ushort> narrow = narrowRoom.For(triangles.Length);
        for (int i = 0; i < narrow.Length; i++)
            narrow[i] = (ushort)triangles[i];
        Send<ushort>(narrow);
    }

    static void Send<T>(ReadOnlySpan<T> from)
        where T : unmanaged
    {
        fixed (T* p = from)
            Gpu.Gl.BufferData(
                BufferTargetARB.ElementArrayBuffer,
                (nuint)(from.Length * sizeof(T)),
                p,
                BufferUsageARB.StaticDraw
            );
    }

    /// <summary>Replaces some of the vertices, starting at an index.</summary>
    public void Change(int first, ReadOnlySpan<Vertex> from)
    {
        Gpu.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        fixed (Vertex* p = from)
            Gpu.Gl.BufferSubData(
                BufferTargetARB.ArrayBuffer,
                first * sizeof(Vertex),
                (nuint)(from.Length * sizeof(Vertex)),
                p
            );
    }

    public void Draw(int part) => Draw(Parts[part].First, Parts[part].Count);

    /// <summary>Draws the triangles of a range of indices.</summary>
    public void Draw(int first, int count)
    {
        Gpu.Gl.BindVertexArray(array);
        Gpu.Gl.DrawElements(
            PrimitiveType.Triangles,
            (uint)count,
            IndexType,
            (void*)(first * (IndexType == DrawElementsType.UnsignedShort ? 2 : 4))
        );
    }

    /// <summary>
    /// Sends the vertex indices of visible triangles to the index buffer that all meshes share. Draw them with <see
    /// cref="DrawPicked"/> before the next call, which overwrites them.
    /// </summary>
    public static void Pick(ReadOnlySpan<int> corners)
    {
        if (pickedLife != Gpu.Life)
            (picked, pickedLife) = (Gpu.Gl.GenBuffer(), Gpu.Life);
        Gpu.Refill(BufferTargetARB.ArrayBuffer, picked, corners);
    }

    public void DrawPicked(int first, int count)
    {
        // Without visible triangles there may be no index buffer yet. A vertex array created now would never get one, so
        // return before that.
        if (count == 0)
            return;
        if (pickedArray == 0)
            pickedArray = MakePickedArray();
        Gpu.Gl.BindVertexArray(pickedArray);
        Gpu.Gl.DrawElements(
            PrimitiveType.Triangles,
            (uint)count,
            DrawElementsType.UnsignedInt,
            (void*)(first * sizeof(int))
        );
    }

    /// <summary>The most ranges of indices that are handed to the driver at once.</summary>
    const int MostRuns = 256;

    /// <summary>
    /// Draws several ranges of copies of a mesh with one draw call; all copies have the same number of indices. Returns the
    /// total number of indices drawn.
    /// </summary>
    public int Draw(List<(int First, int Count)> runs, int indicesEach)
    {
        Gpu.Gl.BindVertexArray(array);
        return Draw(runs, indicesEach, IndexType);
    }

    /// <summary>
    /// Draws several ranges of a mesh's copies from the bound vertex array. All copies have the same number of indices.
    /// Returns the total number of indices drawn.
    /// </summary>
    public static int Draw(
        List<(int First, int Count)> runs,
        int indicesEach,
        DrawElementsType indexType
    )
    {
        int size = indexType == DrawElementsType.UnsignedShort ? 2 : 4;
        int total = 0;
        Span<uint> counts = stackalloc uint[MostRuns];
        Span<nint> starts = stackalloc nint[MostRuns];
        for (int done = 0; done < runs.Count; done += counts.Length)
        {
            int several = Math.Min(counts.Length, runs.Count - done);
            for (int i = 0; i < several; i++)
            {
                (int first, int count) = runs[done + i];
                counts[i] = (uint)(count * indicesEach);
                starts[i] = first * indicesEach * size;
                total += count * indicesEach;
            }
            fixed (uint* c = counts)
            fixed (nint* s = starts)
                Gpu.Gl.MultiDrawElements(
                    PrimitiveType.Triangles,
                    c,
                    indexType,
                    (void**)s,
                    (uint)several
                );
        }
        return total;
    }

    /// <summary>Draws many copies of a part, using a vertex array made by <see cref="MakeArray"/>.</summary>
    public void Draw(int part, uint instancedArray, int pieces)
    {
        Gpu.Gl.BindVertexArray(instancedArray);
        (int first, int count) = Parts[part];
        Gpu.Gl.DrawElementsInstanced(
            PrimitiveType.Triangles,
            (uint)count,
            IndexType,
            (void*)(first * (IndexType == DrawElementsType.UnsignedShort ? 2 : 4)),
            (uint)pieces
        );
    }
}
