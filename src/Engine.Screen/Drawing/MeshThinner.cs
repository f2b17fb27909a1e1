using System.Numerics;
using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>
/// Mesh simplification: removes vertices whose neighbour can take their place without a visible change of shape, light
/// or colour. The remaining triangles use the mesh's own vertices.
/// </summary>
sealed class MeshThinner
{
    /// <summary>
    /// Limit for the change of the surface's normal where a vertex is removed, measured as the distance between the old and
    /// the new unit vector. MostTinted is the same limit for colours.
    /// </summary>
    const float MostBent = 0.28f;
    const float MostTinted = 0.12f;

    /// <summary>
    /// Each dent shows on a broad shiny panel, so the normals of large triangles may change less than those of small ones.
    /// This applies to triangles longer than the tolerance times this number. The longer they are, the lower the limit, down
    /// to the fraction <see cref="Broadest"/> of the usual one.
    /// </summary>
    const float Broad = 8;
    const float Broadest = 0.05f;

    /// <summary>
    /// Vertices are removed in several rounds, each of which allows a larger error than the one before, so that the flattest
    /// areas are simplified first. The values are fractions of the largest error allowed.
    /// </summary>
    static readonly float[] rounds = [0.1f, 0.3f, 0.6f, 1, 1, 1];

    readonly Mesh mesh;
    readonly float tolerance;
    readonly float blur;

    /// <summary>For each vertex, the number of its position. Vertices at the same position share a number.</summary>
    readonly int[] places;
    readonly bool[] isKept;

    /// <summary>
    /// For each position, the index of one vertex that lies there. The array isOnEdge says for each position whether it was
    /// on an open edge when it was removed.
    /// </summary>
    readonly int[] placeOf;
    readonly bool[] isOnEdge;

    /// <summary>
    /// Each remaining triangle has a linked list of the removed vertices that it now covers. For each vertex, this array
    /// holds the one after it in such a list.
    /// </summary>
    readonly int[] nextLost;

    int[] corners = [];
    int[] firstLost = [];
    float coordinatesPerMetre;

    // For each position, where its triangles begin in the next array, which lists the triangles around every position.
    readonly int[] starts;
    int[] around = [];

    readonly List<int> lost = [];
    readonly List<int> fan = [];
    readonly List<int> edges = [];
    readonly List<(int From, int To)> moved = [];

    MeshThinner(Mesh mesh, float tolerance, float blur)
    {
        (this.mesh, this.tolerance, this.blur) = (mesh, tolerance, blur);
        int count = mesh.Positions.Length;
        places = new int[count];
        nextLost = new int[count];
        Dictionary<(int, int, int), int> known = new(count);
        for (int i = 0; i < count; i++)
        {
            Vector3 p = mesh.Positions[i] * 5000;
            (int, int, int) cell = (
                (int)MathF.Round(p.X),
                (int)MathF.Round(p.Y),
                (int)MathF.Round(p.Z)
            );
            ref int place = ref CollectionsMarshal.GetValueRefOrAddDefault(
                known,
                cell,
                out bool isKnown
            );
            if (!isKnown)
                place = known.Count - 1;
            places[i] = place;
        }
        starts = new int[known.Count + 1];
        isKept = new bool[known.Count];
        isOnEdge = new bool[known.Count];
        placeOf = new int[known.Count];
        for (int i = 0; i < count; i++)
            placeOf[places[i]] = i;
    }

    /// <summary>
    /// Simplifies a mesh and returns the remaining triangles of each part. "tolerance" is how far the surface may move, in
    /// the mesh's own units. "blur" is a factor on how much its normals and colours may change.
    /// </summary>
    public static int[][] Thin(Mesh mesh, float tolerance, bool isTread, float blur = 1)
    {
        MeshThinner thinner = new(mesh, tolerance, blur);
        thinner.KeepSeams();
        return [.. mesh.Parts.Select(part => thinner.Thin(part, isTread))];
    }

    /// <summary>
    /// Marks positions where two parts meet. These stay, because the parts have different materials and a gap could open.
    /// </summary>
    void KeepSeams()
    {
        int[] owners = new int[isKept.Length];
        for (int part = 0; part < mesh.Parts.Length; part++)
            foreach (int corner in mesh.Parts[part])
            {
                ref int owner = ref owners[places[corner]];
                isKept[places[corner]] |= owner > 0 && owner != part + 1;
                owner = part + 1;
            }
    }

    int[] Thin(int[] part, bool isTread)
    {
        corners = part[..(part.Length / 3 * 3)];
        firstLost = new int[corners.Length / 3];
        Array.Fill(firstLost, -1);
        MeasureCoordinates();
        DropFlat();
        if (isTread)
            DropSkirts();
        foreach (float share in rounds)
        {
            int before = corners.Length;
            Drop();
            FindFans();
            Round(share);
            if (share == 1 && before - corners.Length < before / 40)
                break;
        }
        Drop();
        return corners;
    }

    /// <summary>
    /// Removes triangles with two corners at the same position. They are invisible, and would confuse the search for
    /// neighbours.
    /// </summary>
    void DropFlat()
    {
        for (int i = 0; i < corners.Length; i += 3)
        {
            (int a, int b, int c) = (
                places[corners[i]],
                places[corners[i + 1]],
                places[corners[i + 2]]
            );
            if (a == b || b == c || c == a)
                corners[i] = -1;
        }
        Drop();
    }

    /// <summary>Removes the sides of a tyre tread's blocks, which are hardly visible.</summary>
    void DropSkirts()
    {
        const int block = 80;
        int[] groups = new int[isKept.Length];
        int[] sizes = new int[isKept.Length];
        for (int i = 0; i < groups.Length; i++)
            groups[i] = i;
        int GroupOf(int place)
        {
            while (groups[place] != place)
                place = groups[place] = groups[groups[place]];
            return place;
        }
        for (int i = 0; i < corners.Length; i += 3)
        {
            groups[GroupOf(places[corners[i + 1]])] = GroupOf(places[corners[i]]);
            groups[GroupOf(places[corners[i + 2]])] = GroupOf(places[corners[i]]);
        }
        for (int i = 0; i < corners.Length; i += 3)
            sizes[GroupOf(places[corners[i]])]++;
        FindFans();
        bool[] isOpen = new bool[isKept.Length];
        for (int place = 0; place < isOpen.Length; place++)
        {
            FindEdges(place);
            isOpen[place] = edges.Count > 0 && sizes[GroupOf(place)] < block;
        }
        for (int i = 0; i < corners.Length; i += 3)
            if (
                (
                    isOpen[places[corners[i]]]
                    || isOpen[places[corners[i + 1]]]
                    || isOpen[places[corners[i + 2]]]
                ) && !IsMiddleEnd(i)
            )
                corners[i] = -1;
    }

    /// <summary>
    /// Whether this triangle belongs to the outer side of a tread block near the middle of a tyre: the side towards the
    /// tyre's nearer shoulder. Such triangles are kept, because they stop light from shining through between the blocks.
    /// </summary>
    bool IsMiddleEnd(int corner)
    {
        Vector3 a = mesh.Positions[corners[corner]];
        Vector3 n = Vector3.Cross(
            mesh.Positions[corners[corner + 1]] - a,
            mesh.Positions[corners[corner + 2]] - a
        );
        return MathF.Abs(a.Z) < mesh.Bounds.Size.Z * 0.25f
            && n.Z * a.Z > 0
            && MathF.Abs(n.Z) > 0.8f * n.Length();
    }

    void MeasureCoordinates()
    {
        double metres = 0;
        double coordinates = 0;
        for (int i = 0; i < corners.Length; i += 3)
        {
            (int a, int b) = (corners[i], corners[i + 1]);
            metres += Vector3.Distance(mesh.Positions[a], mesh.Positions[b]);
            coordinates += Vector2.Distance(CoordinatesOf(a), CoordinatesOf(b));
        }
        coordinatesPerMetre = (float)(coordinates / Math.Max(metres, 1e-6));
    }

    Vector2 CoordinatesOf(int vertex) =>
        vertex < mesh.Coordinates.Length ? mesh.Coordinates[vertex] : default;

    Vector4 ColourOf(int vertex)
    {
        uint c = vertex < mesh.Colours.Length ? mesh.Colours[vertex] : uint.MaxValue;
        return new Vector4(c & 255, c >> 8 & 255, c >> 16 & 255, c >> 24) / 255;
    }

    /// <summary>Deletes the triangles that were marked as removed.</summary>
    void Drop()
    {
        int left = 0;
        for (int i = 0; i < corners.Length; i += 3)
            if (corners[i] >= 0)
            {
                corners.AsSpan(i, 3).CopyTo(corners.AsSpan(left));
                firstLost[left / 3] = firstLost[i / 3];
                left += 3;
            }
        Array.Resize(ref corners, left);
    }

    void FindFans()
    {
        Array.Clear(starts);
        foreach (int corner in corners)
            starts[places[corner] + 1]++;
        for (int i = 1; i < starts.Length; i++)
            starts[i] += starts[i - 1];
        if (around.Length < corners.Length)
            around = new int[corners.Length];
        int[] filled = new int[starts.Length - 1];
        for (int i = 0; i < corners.Length; i++)
        {
            int place = places[corners[i]];
            around[starts[place] + filled[place]++] = i / 3;
        }
    }

    void Round(float share)
    {
        bool[] isTouched = new bool[isKept.Length];
        for (int place = 0; place < isKept.Length; place++)
        {
            if (isKept[place] || isTouched[place] || starts[place] == starts[place + 1])
                continue;
            FindEdges(place);
            if (edges.Count is not (0 or 2))
                continue;
            int best = -1;
            float least = share;
            foreach (int triangle in Fan(place))
                for (int i = triangle * 3; i < triangle * 3 + 3; i++)
                {
                    int to = places[corners[i]];
                    if (to == place || to == best || isTouched[to])
                        continue;
                    float harm = Harm(place, to, least);
                    if (harm < least)
                        (best, least) = (to, harm);
                }
            if (best < 0)
                continue;
            foreach (int triangle in Fan(place))
                for (int i = triangle * 3; i < triangle * 3 + 3; i++)
                    isTouched[places[corners[i]]] = true;
            Harm(place, best, share);
            Move(best);
        }
    }

    ReadOnlySpan<int> Fan(int place) =>
        around.AsSpan(starts[place], starts[place + 1] - starts[place]);

    int CornerAt(int triangle, int place)
    {
        for (int i = triangle * 3; i < triangle * 3 + 3; i++)
            if (places[corners[i]] == place)
                return corners[i];
        return -1;
    }

    /// <summary>
    /// Tests the merging of one position into another. Returns the resulting error, where 1 is the largest allowed, and finds
    /// which vertex replaces each removed one.
    /// </summary>
    /// <param name="most">The error from which the positions won't be merged anyway, so that the test can stop there.</param>
    float Harm(int from, int to, float most)
    {
        moved.Clear();
        fan.Clear();
        lost.Clear();
        int shared = 0;
        foreach (int triangle in Fan(from))
        {
            int vertex = CornerAt(triangle, from);
            int target = CornerAt(triangle, to);
            if (target < 0)
                fan.Add(triangle);
            else
            {
                shared++;
                if (TargetOf(vertex) < 0)
                    moved.Add((vertex, target));
            }
            if (!lost.Contains(vertex))
                lost.Add(vertex);
        }
        // Positions on an open edge may only be merged along that edge, so that it keeps its line. Neighbours along an open
        // edge share one triangle, all others two.
        if (fan.Count == 0 || shared != (edges.Count == 0 ? 2 : 1))
            return float.PositiveInfinity;
        foreach (int triangle in fan)
            if (TargetOf(CornerAt(triangle, from)) < 0 || Turns(triangle, from, to))
                return float.PositiveInfinity;
        foreach (int triangle in Fan(from))
            for (int i = firstLost[triangle]; i >= 0; i = nextLost[i])
                lost.Add(i);
        float harm = 0;
        int next =
            edges.Count == 0 ? -1
            : edges[0] == to ? edges[1]
            : edges[0];
        for (int i = 0; i < lost.Count && harm < most; i++)
        {
            harm = MathF.Max(harm, NearestOf(lost[i], from, out _));
            if (next >= 0 && (places[lost[i]] == from || isOnEdge[places[lost[i]]]))
                harm = MathF.Max(harm, FromLine(lost[i], placeOf[next], placeOf[to]) / tolerance);
        }
        return harm;
    }

    /// <summary>Finds the open edges at a position: its neighbours with which it doesn't share exactly two triangles.</summary>
    void FindEdges(int place)
    {
        edges.Clear();
        foreach (int triangle in Fan(place))
            for (int i = triangle * 3; i < triangle * 3 + 3; i++)
            {
                int other = places[corners[i]];
                if (other == place || edges.Contains(other))
                    continue;
                int shared = 0;
                foreach (int beside in Fan(place))
                    shared += CornerAt(beside, other) >= 0 ? 1 : 0;
                if (shared != 2)
                    edges.Add(other);
            }
    }

    int TargetOf(int vertex)
    {
        foreach ((int from, int to) in moved)
            if (from == vertex)
                return to;
        return -1;
    }

    (int A, int B, int C) After(int triangle, int from)
    {
        int At(int i) =>
            places[corners[triangle * 3 + i]] == from
                ? TargetOf(corners[triangle * 3 + i])
                : corners[triangle * 3 + i];
        return (At(0), At(1), At(2));
    }

    /// <summary>Whether a triangle would be flipped or tilted too much if its corner moved.</summary>
    bool Turns(int triangle, int from, int to)
    {
        Vector3[] p = mesh.Positions;
        (int a, int b, int c) = (
            corners[triangle * 3],
            corners[triangle * 3 + 1],
            corners[triangle * 3 + 2]
        );
        (int x, int y, int z) = After(triangle, from);
        Vector3 was = Vector3.Cross(p[b] - p[a], p[c] - p[a]);
        Vector3 now = Vector3.Cross(p[y] - p[x], p[z] - p[x]);
        return Vector3.Dot(was, now) <= 0.5f * was.Length() * now.Length();
    }

    /// <summary>
    /// Finds the triangle that would cover a vertex best if a position of the mesh were removed. Returns how much the
    /// surface's shape and colours would then change at the vertex; 1 is the most that is allowed.
    /// </summary>
    /// <param name="vertex">The vertex to be covered.</param>
    /// <param name="from">The position that would be removed.</param>
    /// <param name="best">The triangle found.</param>
    float NearestOf(int vertex, int from, out int best)
    {
        best = -1;
        float least = float.PositiveInfinity;
        Vector3 point = mesh.Positions[vertex];
        Vector3 normal = mesh.Normals[vertex];
        foreach (int triangle in fan)
        {
            (int a, int b, int c) = After(triangle, from);
            Vector3 w = NearestShares.Of(
                point,
                mesh.Positions[a],
                mesh.Positions[b],
                mesh.Positions[c]
            );
            Vector3 place =
                mesh.Positions[a] * w.X + mesh.Positions[b] * w.Y + mesh.Positions[c] * w.Z;
            float harm = Vector3.Distance(place, point) / tolerance;
            if (harm >= least)
                continue;
            Vector3 looks = Maths.Normal(
                mesh.Normals[a] * w.X + mesh.Normals[b] * w.Y + mesh.Normals[c] * w.Z
            );
            harm = MathF.Max(
                harm,
                Vector3.Distance(looks, normal) / (MostBent * blur * ShareOfBend(a, b, c))
            );
            Vector4 tint = ColourOf(a) * w.X + ColourOf(b) * w.Y + ColourOf(c) * w.Z;
            harm = MathF.Max(harm, Vector4.Distance(tint, ColourOf(vertex)) / (MostTinted * blur));
            Vector2 picture =
                CoordinatesOf(a) * w.X + CoordinatesOf(b) * w.Y + CoordinatesOf(c) * w.Z;
            harm = MathF.Max(
                harm,
                Vector2.Distance(picture, CoordinatesOf(vertex))
                    / MathF.Max(coordinatesPerMetre * tolerance * 2 * blur, 1e-5f)
            );
            if (harm < least)
                (least, best) = (harm, triangle);
        }
        return least;
    }

    float ShareOfBend(int a, int b, int c)
    {
        Vector3[] p = mesh.Positions;
        float longest = MathF.Max(
            Vector3.Distance(p[a], p[b]),
            MathF.Max(Vector3.Distance(p[b], p[c]), Vector3.Distance(p[c], p[a]))
        );
        return Math.Clamp(Broad * tolerance * blur / longest, Broadest, 1);
    }

    float FromLine(int vertex, int a, int b)
    {
        (Vector3 p, Vector3 from, Vector3 to) = (
            mesh.Positions[vertex],
            mesh.Positions[a],
            mesh.Positions[b]
        );
        Vector3 way = to - from;
        float at = Math.Clamp(Vector3.Dot(p - from, way) / way.LengthSquared(), 0, 1);
        return Vector3.Distance(from + way * at, p);
    }

    /// <summary>
    /// Removes a position from the mesh by merging it into a neighbouring one. <see cref="Harm"/> must have tested the same
    /// two positions just before.
    /// </summary>
    /// <param name="to">The neighbouring position, which remains.</param>
    void Move(int to)
    {
        int from = places[moved[0].From];
        isOnEdge[from] = edges.Count > 0;
        Span<int> homes = stackalloc int[lost.Count];
        for (int i = 0; i < lost.Count; i++)
            NearestOf(lost[i], from, out homes[i]);
        foreach (int triangle in Fan(from))
        {
            firstLost[triangle] = -1;
            if (CornerAt(triangle, to) >= 0)
                corners[triangle * 3] = -1;
        }
        for (int i = 0; i < lost.Count; i++)
            if (homes[i] >= 0)
                (nextLost[lost[i]], firstLost[homes[i]]) = (firstLost[homes[i]], lost[i]);
        foreach (int triangle in fan)
            for (int i = triangle * 3; i < triangle * 3 + 3; i++)
                if (places[corners[i]] == from)
                    corners[i] = TargetOf(corners[i]);
    }
}
