using Silk.NET.OpenGL;
using Vertex = Vostrane.Engine.MeshBuffer.Vertex;

namespace Vostrane.Engine;

/// <summary>
/// Buffers of vertices and indices that many meshes share, so that one call draws several of them. They grow as needed; what was
/// sent stays where it is.
/// </summary>
sealed unsafe class SharedBuffer
{
    readonly int life = Gpu.Life;
    OwnedName? vertices;
    OwnedName? indices;
    OwnedName? array;
    int vertexRoom;
    int indexRoom;
    int usedIndices;

    /// <summary>Number of vertices reserved since the last <see cref="Clear"/>.</summary>
    public int Used { get; private set; }

    /// <summary>Whether the buffer was made for the window that is open now; a buffer of an earlier window is lost.</summary>
    public bool IsCurrent => life == Gpu.Life;

    /// <summary>Frees all reserved room, so that the next meshes overwrite the old ones.</summary>
    public void Clear() => Used = usedIndices = 0;

    /// <summary>Reserves room for some vertices and indices. Returns the positions of the first vertex and the first index.</summary>
    public (int Vertex, int Index) Take(int newVertices, int newIndices)
    {
        (int, int) first = (Used, usedIndices);
        Used += newVertices;
        usedIndices += newIndices;
        if (Used > vertexRoom || usedIndices > indexRoom)
        {
            vertices = Grow(vertices, ref vertexRoom, Used, sizeof(Vertex));
            indices = Grow(indices, ref indexRoom, usedIndices, sizeof(int));
            array = new OwnedName(Gpu.Kind.VertexArray, MeshBuffer.MakeArray(vertices, indices));
        }
        return first;
    }

    /// <summary>
    /// Returns a larger buffer with the contents of the old one. <c>room</c> and <c>wanted</c> count elements, and
    /// <c>size</c> is the bytes of one.
    /// </summary>
    static OwnedName Grow(OwnedName? old, ref int room, int wanted, int size)
    {
        int before = room;
        room = Math.Max(wanted * 2, 1 << 15);
        OwnedName made = new(Gpu.Kind.Buffer, Gpu.Gl.GenBuffer());
        Gpu.Gl.BindBuffer(BufferTargetARB.CopyWriteBuffer, made);
        Gpu.Gl.BufferData(
            BufferTargetARB.CopyWriteBuffer,
            (nuint)room * (nuint)size,
            null,
            BufferUsageARB.StaticDraw
        );
        if (old is null)
            return made;
        Gpu.Gl.BindBuffer(BufferTargetARB.CopyReadBuffer, old);
        Gpu.Gl.CopyBufferSubData(
            CopyBufferSubDataTarget.CopyReadBuffer,
            CopyBufferSubDataTarget.CopyWriteBuffer,
            0,
            0,
            (nuint)before * (nuint)size
        );
        return made;
    }

    public void Fill(int first, ReadOnlySpan<Vertex> from) => Send(vertices, first, from);

    /// <summary>
    /// Writes vertex indices into the shared buffer, from position "first" on. The indices must count from the buffer's first
    /// vertex, not from the mesh's own.
    /// </summary>
    public void Fill(int first, ReadOnlySpan<int> from) => Send(indices, first, from);

    static void Send<T>(uint buffer, int first, ReadOnlySpan<T> from)
        where T : unmanaged
    {
        Gpu.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        fixed (T* p = from)
            Gpu.Gl.BufferSubData(
                BufferTargetARB.ArrayBuffer,
                (nint)first * sizeof(T),
                (nuint)(from.Length * sizeof(T)),
                p
            );
    }

    /// <summary>
    /// Draws several meshes from this buffer with one call. Each is given by its first index and the number of its indices.
    /// </summary>
    public void Draw(List<(int First, int Count)> runs)
    {
        Gpu.Gl.BindVertexArray(array);
        Renderer.Count(MeshBuffer.Draw(runs, 1, DrawElementsType.UnsignedInt) / 3);
    }
}
