namespace Vostrane.Game;

/// <summary>The shape that a hit presses into a mesh, in that mesh's own space.</summary>
readonly struct BodyDent
{
    /// <summary>
    /// Depth of the creases in a dent: a fraction of the dent's depth (deformNoise), but at most DeepestFold metres, because
    /// folds in sheet metal don't grow with the dent.
    /// </summary>
    const float deformNoise = 0.2f;
    const float DeepestFold = 0.035f;

    /// <summary>
    /// normalBulgeStrength: metal around a dent is pushed sideways by this fraction of the dent's depth. minBulgeFalloff:
    /// strength of the dent (0 at its rim, 1 in its middle) at which this bulge begins.
    /// </summary>
    const float normalBulgeStrength = 0.9f;
    const float minBulgeFalloff = 0.1f;

    /// <summary>
    /// Greatest length in metres of a triangle's edges in dented sheet metal: FinestSheet for small dents, CoarsestSheet for
    /// large ones.
    /// </summary>
    const float FinestSheet = 0.04f;
    const float CoarsestSheet = 0.06f;

    /// <summary>Distance in metres that parts behind the sheet metal keep from it in a dent.</summary>
    const float InnerGap = 0.03f;

    readonly Vector3 centre;
    readonly Vector3 way;
    readonly float radius;
    readonly float depth;
    readonly float cos;
    readonly bool noBulging;

    /// <summary>Creates a dent from world positions and a world direction; radius and depth in metres.</summary>
    public BodyDent(
        GameObject at,
        Vector3 centre,
        Vector3 way,
        float radius,
        float depth,
        float cos,
        bool noBulging = false
    )
    {
        float scale = at.WorldScale.X;
        this.centre = at.InverseTransformPoint(centre);
        this.way = Maths.Normal(at.InverseTransformDirection(way));
        (this.radius, this.depth) = (radius / scale, depth / scale);
        this.cos = Maths.Clamp01(cos);
        this.noBulging = noBulging;
    }

    /// <summary>
    /// Presses the dent into a mesh. <c>whole</c> holds the undamaged positions of its vertices; none is moved farther away
    /// from there than the dent is deep. Large triangles in the dent's area are split first; with a higher <c>coarseness</c>,
    /// larger ones are left. Returns false if the dent reaches no vertex.
    /// </summary>
    public bool DeformMesh(Mesh mesh, ref Vector3[] whole, float coarseness)
    {
        if (!Reaches(mesh.Bounds))
            return false;
        float longest = coarseness * Math.Clamp(radius / 9, FinestSheet, CoarsestSheet);
        FinerMesh.Split(mesh, ref whole, centre, radius, longest);
        Vector3[] places = mesh.Positions;
        List<int> reached = [];
        for (int i = 0; i < places.Length; i++)
            if (Vector3.DistanceSquared(places[i], centre) < radius * radius)
                reached.Add(i);
        if (reached.Count == 0)
            return false;
        int[] firsts = MeshWeldUtility.GetWeldMap(places, reached);
        bool[] moved = new bool[places.Length];
        for (int n = 0; n < firsts.Length; n++)
        {
            int i = reached[n];
            moved[i] = true;
            if (firsts[n] < n)
            {
                places[i] = places[reached[firsts[n]]];
                continue;
            }
            Vector3 all = places[i] + Give(places[i]) - whole[i];
            float length = all.Length();
            float most = depth + Behind(whole[i]);
            places[i] = whole[i] + (length > most ? all * (most / length) : all);
        }
        Smooth(mesh, moved);
        mesh.RecalculateBounds();
        return true;
    }

    public bool Reaches(Bounds box) =>
        Vector3.DistanceSquared(Vector3.Clamp(centre, box.Min, box.Max), centre) < radius * radius;

    /// <summary>
    /// Returns how far, and in which direction, the dent moves a point of the vehicle: inwards in the middle of the dent,
    /// sideways around it. Neighbouring points move in nearly the same way. So tubes keep their shape, and a part that covers
    /// another one still covers it afterwards.
    /// </summary>
    Vector3 Give(Vector3 place)
    {
        Vector3 from = place - centre;
        float along = Vector3.Dot(from, way);
        Vector3 across = from - way * along;
        // Points behind the surface count as closer to the dent's centre than they are. So parts there move in with the sheet
        // metal and don't poke through it.
        float deep = along > 0 ? along * along / radius : along;
        float near = 1 - MathF.Min(MathF.Sqrt(across.LengthSquared() + deep * deep) / radius, 1);
        float soft = near * near * (3 - 2 * near);
        float ring = noBulging
            ? 0
            : MathF.Sin(Maths.Clamp01((soft - minBulgeFalloff) / (1 - minBulgeFalloff)) * MathF.PI);
        float fold = MathF.Min(deformNoise * depth, DeepestFold) * Creases(centre + across);
        return (
                way * (soft * (depth + fold + Behind(place)))
                + across * (ring * cos * normalBulgeStrength * depth / radius)
            ) * cos;
    }

    /// <summary>
    /// Extra distance in metres by which parts behind the sheet metal are moved. Otherwise they would poke through it,
    /// because their triangles bend a little differently.
    /// </summary>
    float Behind(Vector3 place) =>
        InnerGap * Maths.Clamp01(Vector3.Dot(place - centre, way) / InnerGap);

    /// <summary>Pattern of creases, -1 to 1, about a hand's width apart; always the same at the same position.</summary>
    static float Creases(Vector3 place)
    {
        return (Fold(new Vector3(13, 5, 7)) + Fold(new Vector3(-6, 15, -8))) / 2;

        float Fold(Vector3 across) => MathF.Sin(1.2f * Vector3.Dot(place, across));
    }

    /// <summary>Recalculates the normals of moved vertices; all others keep their original ones.</summary>
    static void Smooth(Mesh mesh, bool[] moved)
    {
        Vector3[] places = mesh.Positions;
        Vector3[] normals = mesh.Normals;
        for (int i = 0; i < moved.Length; i++)
            if (moved[i])
                normals[i] = Vector3.Zero;
        foreach (int[] part in mesh.Parts)
            for (int i = 0; i + 2 < part.Length; i += 3)
            {
                (int a, int b, int c) = (part[i], part[i + 1], part[i + 2]);
                if (!moved[a] && !moved[b] && !moved[c])
                    continue;
                Vector3 n = Vector3.Cross(places[b] - places[a], places[c] - places[a]);
                if (moved[a])
                    normals[a] += n;
                if (moved[b])
                    normals[b] += n;
                if (moved[c])
                    normals[c] += n;
            }
        for (int i = 0; i < moved.Length; i++)
            if (moved[i])
                normals[i] = Maths.Normal(normals[i]);
    }
}
