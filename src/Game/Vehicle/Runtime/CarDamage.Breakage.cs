namespace Vostrane.Game;

/// <summary>Breaks windows and lamps where a dent bends them.</summary>
public partial class CarDamage
{
    /// <summary>Distance in metres that glass bends before it breaks.</summary>
    const float GlassGives = 0.025f;

    /// <summary>
    /// Radius in metres around a dented vertex within which glass counts as the same lamp. The material can't tell, because
    /// left and right lamps share one.
    /// </summary>
    const float LampSize = 0.3f;

    void BreakGlass(MeshRenderer renderer, in PendingHit hit, bool silent)
    {
        if (!originalMeshData.TryGetValue(renderer.Mesh!, out permaVertsColl? was))
            return;
        int slots = Math.Min(renderer.Mesh!.Parts.Length, renderer.Materials.Count);
        for (int slot = 0; slot < slots; slot++)
        {
            if (
                renderer.Materials[slot] is not { } material
                || vehicleInfo!.Materials.GetOrCreateBrokenMat(material) is not { } broken
                || MostBent(renderer.Mesh, was.permaVerts, slot) is not { } place
            )
                continue;
            bool pane = ReferenceEquals(broken, vehicleInfo.Materials.glassBrokenMat);
            BreakOut(renderer, slot, broken, place, pane ? float.MaxValue : LampSize);
            if (!pane && vehicleInfo.hlc != null)
                vehicleInfo.hlc!.BreakLamp(renderer.Object.TransformPoint(place));
            if (!silent)
                PlayBreak(renderer.Object, slot, hit.relVelocity.Length(), pane);
        }
    }

    /// <summary>
    /// Finds the point that dents have moved farthest in one part of a mesh, such as a window; null if it moved too little to
    /// break the glass. <c>whole</c> contains the undamaged positions.
    /// </summary>
    static Vector3? MostBent(Mesh mesh, Vector3[] whole, int part)
    {
        Vector3? place = null;
        float most = GlassGives * GlassGives;
        foreach (int corner in mesh.Parts[part])
        {
            float bent = Vector3.DistanceSquared(mesh.Positions[corner], whole[corner]);
            if (bent > most)
                (most, place) = (bent, whole[corner]);
        }
        return place;
    }

    /// <summary>Breaks the glass around a position: its triangles get a new material slot with the broken material.</summary>
    void BreakOut(MeshRenderer renderer, int slot, Material broken, Vector3 place, float reach)
    {
        int added = Math.Max(renderer.Materials.Count, renderer.Mesh!.Parts.Length);
        while (renderer.Materials.Count < added)
            renderer.Materials.Add(null);
        renderer.Materials.Add(broken);
        renderer.Mesh = Split(renderer.Mesh, i => i == slot, added, place, reach);
        if (renderer.MiddleMesh is not { } middle || middle == MeshRenderer.Nothing)
            return;
        int[] slots = new int[middle.Parts.Length + 1];
        for (int i = 0; i < slots.Length; i++)
            slots[i] = renderer.MiddleSlots is { } known && i < known.Length ? known[i] : i;
        slots[^1] = added;
        renderer.MiddleSlots = slots;
        renderer.MiddleMesh = Split(middle, i => slots[i] == slot, slots.Length - 1, place, reach);
    }

    /// <summary>
    /// Copies a mesh and moves its triangles near a position into a new part of the mesh, number <c>to</c>, so that they can
    /// have another material. Only triangles from the parts that <c>from</c> selects are moved.
    /// </summary>
    Mesh Split(Mesh mesh, Predicate<int> from, int to, Vector3 place, float reach)
    {
        List<int[]> parts = [.. mesh.Parts];
        while (parts.Count < to)
            parts.Add([]);
        List<int> near = [];
        for (int i = 0; i < mesh.Parts.Length; i++)
        {
            if (!from(i))
                continue;
            List<int> far = [];
            int[] part = mesh.Parts[i];
            for (int corner = 0; corner < part.Length; corner += 3)
            {
                bool isNear = Vector3.Distance(mesh.Positions[part[corner]], place) < reach;
                (isNear ? near : far).AddRange(part.AsSpan(corner, 3));
            }
            parts[i] = [.. far];
        }
        parts.Add([.. near]);
        Mesh split = mesh.Share();
        split.Parts = [.. parts];
        originalMeshData.Add(split, Was(mesh));
        return split;
    }

    static void PlayBreak(GameObject at, int slot, float speed, bool pane)
    {
        if (AudioOneShotManager.Instance is not { } sounds)
            return;
        float strength = MathF.Min(speed * 0.03f, 1) * 1.2f;
        AudioOneShotManager.PlayOneShot(
            slot % 2 == 0 ? sounds.glassBreak1 : sounds.glassBreak2,
            at,
            sounds.ImpactMixer,
            Chance.Effects.Range(0.7f, 1) * strength * (pane ? 0.45f : 0.35f),
            pane ? 1 : 1.3f,
            16,
            240,
            1,
            RollOff.Logarithmic
        );
    }
}
