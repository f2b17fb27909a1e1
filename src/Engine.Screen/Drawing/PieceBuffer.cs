using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// Instanced drawing: collects the positions of a mesh's many copies ("pieces") in a frame, and draws them all at once.
/// </summary>
sealed unsafe class PieceBuffer
{
    [StructLayout(LayoutKind.Sequential)]
    public struct Piece
    {
        public Vector3 Place;
        public float Scale;

        /// <summary>
        /// Cosine and sine of the angle by which this copy is turned around its upright axis. Both are multiplied by the
        /// copy's width relative to its mesh.
        /// </summary>
        public Vector2 Turn;

        /// <summary>Colour of this copy, packed into one number by <see cref="Pack"/>.</summary>
        public float Tint;

        /// <summary>Phase of this copy's swaying in the wind, so that neighbours don't sway in step.</summary>
        public float Phase;

        /// <summary>
        /// Width of this copy's card (a flat image of the plant) relative to the mesh. It is negative for half of the copies:
        /// they are mirrored, so that neighbours differ.
        /// </summary>
        public readonly float Across => Phase > MathF.PI ? -Turn.Length() : Turn.Length();

        /// <summary>Matrix that places this copy in the world, without its swaying in the wind.</summary>
        public readonly Matrix4x4 ToWorld
        {
            get
            {
                (float cos, float sin) = (Turn.X * Scale, Turn.Y * Scale);
                (Vector3 at, float up) = (Place, Scale);
                return new(cos, 0, -sin, 0, 0, up, 0, 0, sin, 0, cos, 0, at.X, at.Y, at.Z, 1);
            }
        }

        /// <summary>Colour that was packed into <see cref="Tint"/>.</summary>
        public readonly Vector3 TintColour =>
            new Vector3((int)Tint >> 16, (int)Tint >> 8 & 255, (int)Tint & 255) / 127.5f;

        /// <summary>Packs the factors for red, green and blue (0 to 2 each) into one number, with eight bits for each.</summary>
        public static float Pack(Vector3 tint)
        {
            Vector3 t = Vector3.Clamp(tint * 127.5f, Vector3.Zero, new Vector3(255));
            return (int)t.X * 65536 + (int)t.Y * 256 + (int)t.Z;
        }
    }

    /// <summary>The copies to draw. The arrays begin empty, as most of a level's buffers never get any copies.</summary>
    Piece[] pieces = [];
    float[] distances = [];
    int life;
    OwnedName? buffer;
    OwnedName? array;
    MeshBuffer? mesh;

    public int Count { get; private set; }

    /// <summary>
    /// For each mesh part, and within it for each copy: where the indices of its visible triangles begin in the shared index
    /// buffer, and how many there are.
    /// </summary>
    (int First, int Count)[] runs = [];
    bool isSifted;
    OwnedName? pickedArray;

    public void Clear() => (Count, isSifted) = (0, false);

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

    /// <summary>Keeps this many copies, the first ones, and returns the others until the next copy is added.</summary>
    public ReadOnlySpan<Piece> Cut(int kept)
    {
        int before = Count;
        Count = Math.Min(kept, Count);
        return pieces.AsSpan(Count, before - Count);
    }

    /// <summary>
    /// Finds the visible triangles of each copy for a software renderer, and appends their indices to <c>picked</c>.
    /// <c>bothSides</c> says for each mesh part whether its back faces are visible too.
    /// </summary>
    public void Sift(Mesh from, View view, ReadOnlySpan<bool> bothSides, List<int> picked)
    {
        MeshBuffer buffer = MeshBuffer.Of(from);
        if (
            Count == 0
            || Gpu.Version < SinglePieces
            || buffer.Triangles < Many
            || buffer.SieveOf(from) is not { } sieve
        )
            return;
        isSifted = true;
        if (runs.Length < Count * buffer.Parts.Length)
            runs = new (int, int)[pieces.Length * buffer.Parts.Length];
        Matrix4x4 toMiddles = view.ToMiddles;
        float radius = from.Bounds.Size.Length() / 2;
        for (int i = 0; i < Count; i++)
        {
            FaceSieve.Sight sight = SightOf(pieces[i], toMiddles, view.Size, sieve.Sways, radius);
            for (int part = 0; part < buffer.Parts.Length; part++)
            {
                (int first, int count) = buffer.Parts[part];
                int total = picked.Count;
                CollectionsMarshal.SetCount(picked, total + count);
                int found = sieve.Pick(
                    first / 3,
                    count / 3,
                    sight with
                    {
                        Side = bothSides[part] ? 0 : 1,
                    },
                    CollectionsMarshal.AsSpan(picked)[total..]
                );
                CollectionsMarshal.SetCount(picked, total + found);
                runs[part * Count + i] = (total, found);
            }
        }
    }

    /// <summary>
    /// Number of triangles in a mesh from which it pays to draw each copy on its own, with only its visible triangles.
    /// </summary>
    const int Many = 200;

    /// <summary>
    /// OpenGL 4.2, written as in <see cref="Gpu.Version"/>: the first version that can draw a single chosen copy of an
    /// instanced mesh.
    /// </summary>
    const int SinglePieces = 42;

    /// <summary>
    /// Returns what <see cref="FaceSieve"/> needs to find a copy's visible triangles: where the copy appears in the frame,
    /// and how the wind moves it. The shaders calculate the same.
    /// </summary>
    static FaceSieve.Sight SightOf(
        in Piece piece,
        in Matrix4x4 toMiddles,
        Vector2 size,
        bool sways,
        float radius
    )
    {
        Vector3 place = piece.Place;
        FaceSieve.Sight sight = new(piece.ToWorld * toMiddles, size, 0);
        if (!sways)
            return sight;
        float gust = 0.045f + 0.03f * MathF.Sin(Renderer.Seconds * 1.1f + piece.Phase);
        Vector4 way = Vector4.Transform(
            new Vector4(Sky.Wind.X, 0, Sky.Wind.Y, 0) * (gust * piece.Scale),
            toMiddles
        );
        // Leaves also tremble in the wind, each in its own way. The next lines calculate by how many pixels at most, so that
        // no triangle is left out that this movement could bring into view.
        Matrix4x4 m = toMiddles;
        float ahead = Vector4.Transform(new Vector4(place, 1), m).W - radius * piece.Scale;
        float samples =
            new Vector3(m.M12, m.M22, m.M32).Length()
            / MathF.Max(ahead, 0.5f)
            * Sky.Wind.Length()
            * piece.Scale;
        return sight with { Wind = new Vector3(way.X, way.Y, way.W), Apart = 0.012f * samples };
    }

    /// <summary>Sends the positions of all copies to the graphics card. Call it before drawing the copies.</summary>
    public void Send(MeshBuffer of)
    {
        if (!ReferenceEquals(mesh, of) || life != Gpu.Life)
        {
            (mesh, life) = (of, Gpu.Life);
            buffer = new OwnedName(Gpu.Kind.Buffer, Gpu.Gl.GenBuffer());
            array = null;
            pickedArray = null;
        }
        Gpu.Refill<Piece>(BufferTargetARB.ArrayBuffer, buffer, pieces.AsSpan(0, Count));
    }

    OwnedName WithPlaces(uint made)
    {
        Gpu.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        int size = sizeof(Piece);
        Gpu.Attribute(4, 4, VertexAttribPointerType.Float, false, size, 0, 1);
        Gpu.Attribute(5, 4, VertexAttribPointerType.Float, false, size, 16, 1);
        Gpu.Gl.BindVertexArray(0);
        return new OwnedName(Gpu.Kind.VertexArray, made);
    }

    public void Draw(int part)
    {
        if (isSifted)
        {
            DrawSifted(part);
            return;
        }
        array ??= WithPlaces(mesh!.MakeArray());
        mesh!.Draw(part, array, Count);
        Renderer.Count(mesh.Parts[part].Count / 3 * Count);
    }

    void DrawSifted(int part)
    {
        int total = 0;
        for (int i = 0; i < Count; i++)
        {
            (int first, int count) = runs[part * Count + i];
            if (count == 0)
                continue;
            if (total == 0)
                // Create the vertex array only now that indices were sent: it refers to the index buffer that is bound when
                // it is created.
                Gpu.Gl.BindVertexArray(pickedArray ??= WithPlaces(mesh!.MakePickedArray()));
            Gpu.Gl.DrawElementsInstancedBaseInstance(
                PrimitiveType.Triangles,
                (uint)count,
                DrawElementsType.UnsignedInt,
                (void*)(first * sizeof(int)),
                1,
                (uint)i
            );
            total += count;
        }
        if (total > 0)
            Renderer.Count(total / 3);
    }
}
