using System.Collections.Concurrent;

namespace Vostrane.Game;

/// <summary>Splits the large triangles around a position, so that the mesh can take on the shape of a dent.</summary>
sealed class FinerMesh
{
    /// <summary>Greatest number of passes over the mesh; each pass halves the edges.</summary>
    const int MostPasses = 6;

    /// <summary>
    /// Idle instances, kept for reuse. A crash dents a dozen meshes at once, and new lists for each would start the
    /// garbage collector in the middle of it.
    /// </summary>
    static readonly ConcurrentBag<FinerMesh> spare = [];

    readonly List<Vector3> places = [];
    readonly List<Vector3> whole = [];
    readonly List<Vector3> normals = [];
    readonly List<Vector2> coordinates = [];
    readonly List<uint> colours = [];

    /// <summary>Vertex indices of all triangles in the mesh part that is being split, as they will be after the split.</summary>
    readonly List<int> next = [];

    /// <summary>The new vertex in the middle of each split edge, by the edge's two vertices.</summary>
    readonly Dictionary<(int, int), int> middles = [];
    Vector3 centre;
    float radius;
    float longest;

    static FinerMesh() => Memory.Freeing += spare.Clear;

    void Take(Mesh mesh, Vector3[] unbent)
    {
        Fill(places, mesh.Positions);
        Fill(whole, unbent);
        Fill(normals, mesh.Normals);
        Fill(coordinates, mesh.Coordinates);
        Fill(colours, mesh.Colours);

        static void Fill<T>(List<T> list, T[] values)
        {
            list.Clear();
            list.AddRange(values);
        }
    }

    /// <summary>
    /// Splits all edges within the radius around the centre that are longer than <c>longest</c>. <c>whole</c> holds the
    /// vertices' undamaged positions, and gets an entry for each new vertex.
    /// </summary>
    public static void Split(
        Mesh mesh,
        ref Vector3[] whole,
        Vector3 centre,
        float radius,
        float longest
    )
    {
        if (mesh.Shapes.Length > 0)
            return;
        if (!spare.TryTake(out FinerMesh? finer))
            finer = new FinerMesh();
        (finer.centre, finer.radius, finer.longest) = (centre, radius, longest);
        finer.Take(mesh, whole);
        finer.Split(mesh, ref whole);
        spare.Add(finer);
    }

    void Split(Mesh mesh, ref Vector3[] unbent)
    {
        int[][] parts = mesh.Parts;
        for (int pass = 0; pass < MostPasses; pass++)
        {
            middles.Clear();
            int[][] split = Array.ConvertAll(parts, Split);
            if (middles.Count == 0)
                break;
            parts = split;
        }
        if (ReferenceEquals(parts, mesh.Parts))
            return;
        mesh.Parts = parts;
        (mesh.Positions, unbent) = ([.. places], [.. whole]);
        (mesh.Normals, mesh.Coordinates) = ([.. normals], [.. coordinates]);
        mesh.Colours = [.. colours];
    }

    int[] Split(int[] part)
    {
        bool isSplit = false;
        for (int i = 0; i + 2 < part.Length; i += 3)
        {
            (int a, int b, int c) = (part[i], part[i + 1], part[i + 2]);
            (int ab, int bc, int ca) = (Middle(a, b), Middle(b, c), Middle(c, a));
            if (ab < 0 && bc < 0 && ca < 0)
            {
                Add([a, b, c]);
                continue;
            }
            if (!isSplit)
            {
                isSplit = true;
                next.Clear();
                next.AddRange(part.AsSpan(0, i));
            }
            // Rotates the triangle's vertices so that its split edges come first: then only three patterns of split edges are
            // left to handle.
            while (ab < 0 || ca >= 0 && bc < 0)
                (a, b, c, ab, bc, ca) = (b, c, a, bc, ca, ab);
            if (bc < 0)
                Add([a, ab, c, ab, b, c]);
            else if (ca < 0)
                Add([ab, b, bc, a, ab, bc, a, bc, c]);
            else
                Add([a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca]);
        }
        return isSplit ? [.. next] : part;

        // Adds triangles to the new list. Their vertices are passed as a span, so that no memory is allocated for each call.
        void Add(ReadOnlySpan<int> corners)
        {
            if (isSplit)
                next.AddRange(corners);
        }
    }

    /// <summary>Index of the new vertex in the middle of an edge; -1 if the edge is short or out of reach.</summary>
    int Middle(int a, int b)
    {
        // Neighbouring triangles with separate vertices must split their common edge at the same point, or a gap would open.
        (Vector3 p, Vector3 q) = (places[a], places[b]);
        if ((p.X, p.Y, p.Z).CompareTo((q.X, q.Y, q.Z)) > 0)
            (p, q) = (q, p);
        Vector3 edge = q - p;
        float length = edge.LengthSquared();
        if (length <= longest * longest)
            return -1;
        Vector3 nearest = p + edge * Maths.Clamp01(Vector3.Dot(centre - p, edge) / length);
        if (Vector3.DistanceSquared(nearest, centre) >= radius * radius)
            return -1;
        (int, int) key = a < b ? (a, b) : (b, a);
        if (middles.TryGetValue(key, out int known))
            return known;
        places.Add((p + q) / 2);
        whole.Add((whole[a] + whole[b]) / 2);
        normals.Add(Maths.Normal(normals[a] + normals[b]));
        if (coordinates.Count > 0)
            coordinates.Add((coordinates[a] + coordinates[b]) / 2);
        if (colours.Count > 0)
            colours.Add(Mean(colours[a], colours[b]));
        return middles[key] = places.Count - 1;
    }

    /// <summary>Mean of two colours, for each of the four bytes.</summary>
    static uint Mean(uint a, uint b) => (a & b) + (((a ^ b) & 0xFEFEFEFE) >> 1);
}
