using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>Collects the places of one mesh's many pieces for a picture, and draws them all at once.</summary>
sealed unsafe class PieceBuffer
{
    [StructLayout(LayoutKind.Sequential)]
    public struct Piece
    {
        public Vector3 Place;
        public float Scale;

        /// <summary>Cosine and sine of the heading.</summary>
        public Vector2 Turn;

        /// <summary>See <see cref="Pack"/>.</summary>
        public float Tint;

        /// <summary>Shifts its swaying in the wind.</summary>
        public float Phase;

        /// <summary>A colour to multiply with, up to 2 for each part, in one number.</summary>
        public static float Pack(Vector3 tint)
        {
            Vector3 t = Vector3.Clamp(tint * 127.5f, Vector3.Zero, new Vector3(255));
            return (int)t.X * 65536 + (int)t.Y * 256 + (int)t.Z;
        }
    }

    /// <summary>Most lists of a level stay empty: they are for a kind of thing at one distance.</summary>
    Piece[] pieces = [];
    float[] distances = [];
    int life;
    OwnedName? buffer;
    OwnedName? array;
    MeshBuffer? mesh;

    public int Count { get; private set; }

    public void Clear() => Count = 0;

    public void Add(in Piece piece)
    {
        if (Count == pieces.Length)
            Array.Resize(ref pieces, Math.Max(Count * 2, 64));
        pieces[Count++] = piece;
    }

    public void Add(ReadOnlySpan<Piece> more)
    {
        if (Count + more.Length > pieces.Length)
            Array.Resize(ref pieces, Math.Max(pieces.Length * 2, Count + more.Length));
        more.CopyTo(pieces.AsSpan(Count));
        Count += more.Length;
    }

    public void Sort(Vector3 eye)
    {
        if (distances.Length < Count)
            distances = new float[pieces.Length];
        for (int i = 0; i < Count; i++)
            distances[i] = Vector3.DistanceSquared(pieces[i].Place, eye);
        Array.Sort(distances, pieces, 0, Count);
    }

    /// <summary>Sends the places; then the parts can be drawn.</summary>
    public void Send(MeshBuffer of)
    {
        if (!ReferenceEquals(mesh, of) || life != Gpu.Life)
        {
            (mesh, life) = (of, Gpu.Life);
            buffer = new OwnedName(Gpu.Kind.Buffer, Gpu.Gl.GenBuffer());
            array = new OwnedName(Gpu.Kind.VertexArray, of.MakeArray());
            Gpu.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
            int size = sizeof(Piece);
            Gpu.Attribute(4, 4, VertexAttribPointerType.Float, false, size, 0, 1);
            Gpu.Attribute(5, 4, VertexAttribPointerType.Float, false, size, 16, 1);
            Gpu.Gl.BindVertexArray(0);
        }
        Gpu.Refill<Piece>(BufferTargetARB.ArrayBuffer, buffer, pieces.AsSpan(0, Count));
    }

    public void Draw(int part)
    {
        mesh!.Draw(part, array, Count);
        Renderer.Count(mesh.Parts[part].Count / 3 * Count);
    }
}
