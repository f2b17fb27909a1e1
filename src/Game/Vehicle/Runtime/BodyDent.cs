namespace Vostrane.Game;

/// <summary>The shape that a hit presses into a mesh, in that mesh's own space.</summary>
readonly struct BodyDent
{
    // Metres, but for the last, a part of the dent's depth.
    const float Push = 0.33f;
    const float Crumple = 0.013f;
    const float Bulge = 0.9f;

    /// <summary>How far the sheet follows the blow rather than yields to the sides.</summary>
    const float Bias = 0.9f;

    readonly Vector3 centre;
    readonly Vector3 way;
    readonly float radius;
    readonly float depth;
    readonly float cos;

    /// <summary>From places and a direction in the world; radius and depth in metres.</summary>
    public BodyDent(
        GameObject at,
        Vector3 centre,
        Vector3 way,
        float radius,
        float depth,
        float cos
    )
    {
        float scale = at.WorldScale.X;
        this.centre = at.InverseTransformPoint(centre);
        this.way = Maths.Normal(at.InverseTransformDirection(way));
        (this.radius, this.depth) = (radius / scale, depth / scale);
        this.cos = Maths.Clamp01(cos);
    }

    /// <summary>
    /// Moves the corners in reach, none further than the depth from its undamaged place. Painted sheet folds, all else only
    /// gives way.
    /// </summary>
    public bool Press(Mesh mesh, Mesh undamaged, List<Material?> materials)
    {
        Vector3[] places = mesh.Positions;
        int[] firsts = MeshWeldUtility.GetWeldMap(undamaged);
        bool[]? moved = null;
        bool[]? sheet = null;
        for (int i = 0; i < places.Length; i++)
        {
            int first = firsts[i];
            if (first < i)
            {
                // It lies on a corner that was moved already, or was not.
                if (moved is not null && moved[first])
                    (places[i], moved[i]) = (places[first], true);
                continue;
            }
            Vector3 from = places[i] - centre;
            float distance = from.LengthSquared();
            if (distance >= radius * radius)
                continue;
            moved ??= new bool[places.Length];
            sheet ??= SheetOf(mesh, materials);
            moved[i] = true;
            Vector3 whole = undamaged.Positions[i];
            Vector3 give = Give(from, MathF.Sqrt(distance), out float soft);
            if (sheet[i])
                give += Fold(soft, mesh.Normals[i]) + Unevenness(i) * (soft * Crumple);
            Vector3 all = places[i] + give - whole;
            float length = all.Length();
            places[i] = whole + (length > depth ? all * (depth / length) : all);
        }
        if (moved is null)
            return false;
        Smooth(mesh, moved);
        mesh.RecalculateBounds();
        mesh.Changed();
        return true;
    }

    static bool[] SheetOf(Mesh mesh, List<Material?> materials)
    {
        bool[] sheet = new bool[mesh.Positions.Length];
        for (int i = 0; i < mesh.Parts.Length && i < materials.Count; i++)
            if (materials[i]?.Name.Contains("aintable") == true)
                foreach (int corner in mesh.Parts[i])
                    sheet[corner] = true;
        return sheet;
    }

    Vector3 Give(Vector3 from, float distance, out float soft)
    {
        float near = 1 - distance / radius;
        soft = near * near * (3 - 2 * near);
        float along = (Bias - 0.1f) * MathF.Sqrt(near) + 0.1f;
        Vector3 aside = distance > 0.00001f ? from / distance : Vector3.Zero;
        return Maths.Normal(Vector3.Lerp(aside, way, along)) * (soft * Push * cos);
    }

    /// <summary>Sheet that lies along the blow folds up around the dent.</summary>
    Vector3 Fold(float soft, Vector3 normal)
    {
        float facing = Vector3.Dot(way, normal);
        float ring = MathF.Sin(Maths.Clamp01((soft - 0.3f) / 0.7f) * MathF.PI);
        float height =
            soft
            * Push
            * cos
            * cos
            * Bulge
            * MathF.Pow(MathF.Max(ring, 0), 2.5f)
            * Maths.Clamp01(1 - 2 * MathF.Abs(facing));
        return Maths.Normal(normal - way * facing) * height;
    }

    /// <summary>A direction that is always the same for a corner, so that a hit played back leaves the same dent.</summary>
    static Vector3 Unevenness(int corner)
    {
        uint k = (uint)corner * 73856093;
        k = (k ^ k >> 13) * 1540483477;
        k ^= k >> 15;
        float height = 2 * (k >> 16) / 65535f - 1;
        (float sin, float cos) = MathF.SinCos((k & 0xFFFF) / 65535f * 2 * MathF.PI);
        float across = MathF.Sqrt(1 - height * height);
        return new Vector3(cos * across, sin * across, height);
    }

    /// <summary>New normals for what was moved; the rest keeps those it was made with.</summary>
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
