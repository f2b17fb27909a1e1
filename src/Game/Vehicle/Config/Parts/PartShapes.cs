namespace Vostrane.Game;

/// <summary>
/// Creates separate collision boxes for the pieces of parts such as mudguards and steps, which lie on several sides of a
/// vehicle. A single box around all of them would reach under the vehicle, which would get stuck on it.
/// </summary>
static class PartShapes
{
    /// <summary>Least gap in metres between two pieces that get separate boxes.</summary>
    const float Gap = 0.3f;

    /// <summary>Height in metres above the ground below which mudguards are made of rubber and give way.</summary>
    const float SoftBelow = 0.5f;

    // Collision boxes that were already worked out, by the part's resource path.
    static readonly Dictionary<string, Bounds[]> known = [];

    /// <summary>Replaces the part's single collision box by one for each of its pieces.</summary>
    public static void Fit(GameObject part, string path, bool isWing)
    {
        if (part.GetInChildren<BoxCollider>(true) is not { } slab)
            return;
        GameObject holder = slab.Object;
        if (!known.TryGetValue(path, out Bounds[]? boxes))
            known[path] = boxes = [.. Pieces(TrianglesOf(holder))];
        if (boxes.Length < 2 && !isWing)
            return;
        GameObject.Destroy(slab);
        foreach (Bounds piece in boxes)
        {
            Bounds box = isWing
                ? piece with
                {
                    Min = piece.Min with { Y = MathF.Max(piece.Min.Y, SoftBelow) },
                }
                : piece;
            if (box.Min.Y >= box.Max.Y)
                continue;
            BoxCollider collider = holder.Add<BoxCollider>();
            (collider.Centre, collider.Size) = (box.Centre, box.Size);
        }
    }

    static List<Bounds> TrianglesOf(GameObject holder)
    {
        List<Bounds> triangles = [];
        foreach (MeshRenderer renderer in holder.GetAllInChildren<MeshRenderer>(true))
        {
            Matrix4x4 place = renderer.Object.ToWorld * holder.ToLocal;
            Vector3[] corners =
            [
                .. renderer.Mesh!.Positions.Select(p => Vector3.Transform(p, place)),
            ];
            foreach (int[] slot in renderer.Mesh.Parts)
                for (int i = 0; i + 2 < slot.Length; i += 3)
                {
                    Bounds box = Bounds.Empty;
                    for (int corner = 0; corner < 3; corner++)
                        box.Include(corners[slot[i + corner]]);
                    triangles.Add(box);
                }
        }
        return triangles;
    }

    /// <summary>
    /// Splits a part into pieces that are separated by a gap across or along the vehicle, and returns the bounding box of
    /// each piece.
    /// </summary>
    static IEnumerable<Bounds> Pieces(List<Bounds> triangles)
    {
        foreach (int axis in (int[])[0, 2])
        {
            triangles.Sort((a, b) => a.Min[axis].CompareTo(b.Min[axis]));
            float end = float.MaxValue;
            for (int i = 0; i < triangles.Count; i++)
            {
                if (triangles[i].Min[axis] > end + Gap)
                    return Pieces(triangles[..i]).Concat(Pieces(triangles[i..]));
                end = MathF.Max(i == 0 ? float.MinValue : end, triangles[i].Max[axis]);
            }
        }
        Bounds all = Bounds.Empty;
        foreach (Bounds triangle in triangles)
            all.Include(triangle);
        return [all];
    }
}
