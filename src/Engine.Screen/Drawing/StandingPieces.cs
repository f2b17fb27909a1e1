using System.Numerics;
using Piece = Vostrane.Engine.PieceBuffer.Piece;
using Vertex = Vostrane.Engine.MeshBuffer.Vertex;

namespace Vostrane.Engine;

/// <summary>
/// Many copies of a simple mesh combined into one mesh, which is sent to the graphics card only once. With a handful of
/// triangles each, that is far cheaper than sending every copy's position in each frame. With <c>onlyPicked</c> it has no
/// index buffer of its own: each frame sends the indices of the copies that it draws.
/// </summary>
sealed class StandingPieces(Mesh mesh, bool onlyPicked = false)
{
    /// <summary>
    /// Half the width of the widest card (a flat upright image) in metres; vertices store widths as fractions of it.
    /// </summary>
    const float WidestCard = 32;

    /// <summary>
    /// Vertices store their height above the copy's foot, up to this many metres, for the light of lamps. Higher parts are
    /// lit as if they were at this height.
    /// </summary>
    const float Highest = 32;

    readonly bool isCard = IsCard(mesh);
    readonly int corners = mesh.Parts.Sum(static p => p.Length);
    MeshBuffer? buffer;
    int life;

    /// <summary>
    /// Memory for preparing vertices before they are sent. All instances share it, as there are hundreds of them: one for
    /// each square of grass.
    /// </summary>
    static readonly WorkRoom<Vertex> room = new();
    static readonly WorkRoom<int> indexRoom = new();

    /// <summary>
    /// Buffer that this mesh shares with others; null if it has a buffer of its own. "first" is where its vertices and
    /// indices begin in the shared buffer.
    /// </summary>
    SharedBuffer? shared;
    (int Vertex, int Index) first;

    public int Count { get; private set; }

    /// <summary>Whether a mesh is a card: a single upright image that always turns to the camera.</summary>
    public static bool IsCard(Mesh? mesh) => mesh?.Count == 4;

    /// <summary>Combines the given copies into one mesh.</summary>
    /// <param name="pieces">The copies.</param>
    /// <param name="ranks">Values from 0 to 1: the copies with the highest disappear first with distance. Empty if all stay.</param>
    public void Stand(ReadOnlySpan<Piece> pieces, ReadOnlySpan<float> ranks)
    {
        int each = mesh.Positions.Length;
        Span<Vertex> vertices = room.For(pieces.Length * each);
        for (int i = 0; i < pieces.Length; i++)
            Write(pieces[i], i < ranks.Length ? ranks[i] : 0, vertices.Slice(i * each, each));
        bool fresh = buffer is null || life != Gpu.Life || pieces.Length > Count;
        if (buffer is null || life != Gpu.Life)
            (buffer, life) = (new MeshBuffer(), Gpu.Life);
        if (!fresh)
        {
            buffer.Fill(vertices, [], false);
            return;
        }
        int drawn = onlyPicked ? 0 : pieces.Length;
        Span<int> indices = indexRoom.For(drawn * corners);
        WriteIndices(indices, 0);
        buffer.Fill(vertices, indices, [(0, indices.Length)]);
        Count = pieces.Length;
    }

    /// <summary>Writes the pieces into a buffer that others share, each time to the same place if they fit there.</summary>
    public void Stand(ReadOnlySpan<Piece> pieces, ReadOnlySpan<float> ranks, SharedBuffer into)
    {
        int each = mesh.Positions.Length;
        if (!ReferenceEquals(shared, into) || pieces.Length > Count)
        {
            // Reserves room for a quarter more copies, because a square of grass that is created again often has a few more.
            Count = pieces.Length + pieces.Length / 4;
            shared = into;
            first = into.Take(Count * each, Count * corners);
            Span<int> indices = indexRoom.For(Count * corners);
            WriteIndices(indices, first.Vertex);
            into.Fill(first.Index, indices);
        }
        Span<Vertex> vertices = room.For(pieces.Length * each);
        for (int i = 0; i < pieces.Length; i++)
            Write(pieces[i], ranks[i], vertices.Slice(i * each, each));
        into.Fill(first.Vertex, vertices);
    }

    /// <summary>Range of indices in the shared buffer that draws this many copies, counted from the first one.</summary>
    public (int First, int Count) RunOf(int pieces) => (first.Index, pieces * corners);

    void WriteIndices(Span<int> into, int firstVertex)
    {
        int at = 0;
        for (int vertex = firstVertex; at < into.Length; vertex += mesh.Positions.Length)
            foreach (int[] part in mesh.Parts)
            foreach (int corner in part)
                into[at++] = vertex + corner;
    }

    /// <summary>Replaces a single copy in the combined mesh.</summary>
    public void Change(int piece, in Piece now, float rank)
    {
        int each = mesh.Positions.Length;
        Span<Vertex> here = room.For(each);
        Write(now, rank, here);
        if (life == Gpu.Life)
            buffer?.Change(piece * each, here);
    }

    void Write(in Piece piece, float rank, Span<Vertex> into)
    {
        (float cos, float sin) = (piece.Turn.X, piece.Turn.Y);
        float across = piece.Across;
        int tint = (int)piece.Tint;
        // Pack the colour into 15 bits, five for each channel: they fit into the vertex where other meshes store a part's
        // index.
        short packed = (short)((tint >> 19 & 31) << 10 | (tint >> 11 & 31) << 5 | tint >> 3 & 31);
        for (int i = 0; i < into.Length; i++)
        {
            ref Vertex v = ref into[i];
            Vector3 p = mesh.Positions[i] * piece.Scale;
            Vector3 n = mesh.Normals[i];
            v.Place = piece.Place + new Vector3(cos * p.X + sin * p.Z, p.Y, cos * p.Z - sin * p.X);
            v.SetNormal(new Vector3(cos * n.X + sin * n.Z, n.Y, cos * n.Z - sin * n.X));
            if (isCard)
            {
                // The shader turns the card to the camera. For that it needs the card's centre, and how far to the side the
                // corner lies.
                v.Place = piece.Place with
                {
                    Y = piece.Place.Y + p.Y,
                };
                v.SetNormal(new Vector3(p.X * across / WidestCard, 0, 0));
            }
            v.Part = packed;
            v.Picture = mesh.Coordinates[i];
            uint colour = i < mesh.Colours.Length ? mesh.Colours[i] : uint.MaxValue;
            v.Colour =
                colour & 0x00FF00FF
                | (uint)(Maths.Clamp01(rank) * 255) << 8
                | (uint)(Maths.Clamp01(p.Y / Highest) * 255) << 24;
        }
    }

    /// <summary>Appends the indices of the given copies' triangles to <c>picked</c>, for <see cref="DrawPicked"/>.</summary>
    public void Pick(List<int> pieces, List<int> picked)
    {
        int each = mesh.Positions.Length;
        foreach (int piece in pieces)
        foreach (int[] part in mesh.Parts)
        foreach (int corner in part)
            picked.Add(piece * each + corner);
    }

    /// <summary>Like <see cref="Pick"/>, but leaves out triangles that face away from the camera.</summary>
    public void PickFronts(
        List<int> pieces,
        ReadOnlySpan<Piece> places,
        Vector3 eye,
        List<int> picked
    )
    {
        fronts ??= [.. mesh.Parts.SelectMany(static part => part.Chunk(3)).Select(FrontOf)];
        int each = mesh.Positions.Length;
        foreach (int at in pieces)
        {
            Piece piece = places[at];
            Vector3 way = (eye - piece.Place) / piece.Scale;
            (float cos, float sin) = (piece.Turn.X, piece.Turn.Y);
            Vector4 own = new(cos * way.X - sin * way.Z, way.Y, sin * way.X + cos * way.Z, 1);
            float grazing = -Grazing * way.Length();
            foreach ((Vector4 plane, int a, int b, int c) in fronts)
            {
                if (Vector4.Dot(plane, own) < grazing)
                    continue;
                picked.Add(at * each + a);
                picked.Add(at * each + b);
                picked.Add(at * each + c);
            }
        }
    }

    /// <summary>
    /// Triangles that face away by less than this (the sine of an angle) are still drawn. Far copies sink into the ground, so
    /// the camera sees them from slightly higher up than calculated.
    /// </summary>
    const float Grazing = 0.03f;

    /// <summary>The plane of each triangle in the mesh, and its three corners.</summary>
    (Vector4 Plane, int A, int B, int C)[]? fronts;

    (Vector4, int, int, int) FrontOf(int[] triangle)
    {
        Vector3 a = mesh.Positions[triangle[0]];
        Vector3 front = Maths.Normal(
            Vector3.Cross(mesh.Positions[triangle[1]] - a, mesh.Positions[triangle[2]] - a)
        );
        return (new Vector4(front, -Vector3.Dot(front, a)), triangle[0], triangle[1], triangle[2]);
    }

    /// <summary>
    /// Draws chosen copies; <c>first</c> and <c>count</c> are the range of their indices in the shared index buffer.
    /// </summary>
    public void DrawPicked(int first, int count)
    {
        if (count == 0)
            return;
        buffer?.DrawPicked(first, count);
        Renderer.Count(count / 3);
    }

    /// <summary>Draws several ranges of copies with one call.</summary>
    public void Draw(List<(int First, int Count)> runs)
    {
        if (buffer is null)
            return;
        int total = buffer.Draw(runs, corners);
        Renderer.Count(total / 3);
    }
}
