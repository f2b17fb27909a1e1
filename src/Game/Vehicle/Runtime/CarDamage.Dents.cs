using System.Collections;

namespace Vostrane.Game;

/// <summary>Hits dent the meshes they reach, a few in each physics step, and are kept in the build to be played back.</summary>
public partial class CarDamage
{
    const int MostWaiting = 12;
    const int MostSaved = 10;

    /// <summary>Metres, of a dent that is neither light nor heavy.</summary>
    const float deformRadius = 0.25f;
    const float maxDeform = 0.15f;

    /// <summary>Metres per second towards each other, after all factors, below which nothing gives way.</summary>
    const float minForce = 5;

    /// <summary>Newton seconds that make the largest dent.</summary>
    const float maxForce = 50000;

    [NotCopied]
    readonly Queue<PendingHit> pendingHitQueue = new();

    [NotCopied]
    readonly Queue<PendingHit> replayHitQueue = new();

    /// <summary>The meshes as they were made, by this vehicle's dented copies of them.</summary>
    [NotCopied]
    readonly Dictionary<Mesh, Mesh> originalMeshData = [];

    public bool isReplayingHits => replayHitQueue.Count > 0;

    int MeshesPerStep => vehicleInfo!.NotMyCar() ? 2 : 5;

    /// <summary>Dropped if too many wait.</summary>
    public void EnqueueHit(in PendingHit hit)
    {
        if (pendingHitQueue.Count >= MostWaiting)
            return;
        pendingHitQueue.Enqueue(hit);
        if (!recalcQueued)
            StartRoutine(WorkOffHits());
    }

    /// <summary>Plays back what the build remembers, oldest first.</summary>
    public void LoadSavedHits()
    {
        replayHitQueue.Clear();
        if (vehicleInfo!.vehiclePreset?.savedHits is not { Count: > 0 } saved)
            return;
        foreach (SavedHitInfo hit in saved.OrderBy(hit => hit.timeStamp))
            replayHitQueue.Enqueue(hit.ToPendingHit(Object));
        if (!recalcQueued)
            StartRoutine(WorkOffHits());
    }

    public void EraseSavedHits()
    {
        replayHitQueue.Clear();
        vehicleInfo!.vehiclePreset?.savedHits.Clear();
    }

    IEnumerator WorkOffHits()
    {
        recalcQueued = true;
        try
        {
            while (replayHitQueue.Count + pendingHitQueue.Count > 0)
            {
                bool known = replayHitQueue.TryDequeue(out PendingHit hit);
                if (!known)
                    TrySaveHit(hit = pendingHitQueue.Dequeue());
                yield return Wait.PhysicsStep;
                int pressed = 0;
                foreach (
                    MeshRenderer renderer in Near(
                        Object.TransformPoint(hit.localPoint),
                        RadiusOf(hit)
                    )
                )
                {
                    if (renderer != null)
                    {
                        Press(renderer, hit);
                        BreakGlass(renderer, hit, known);
                    }
                    if (++pressed % MeshesPerStep == 0)
                        yield return Wait.PhysicsStep;
                }
            }
        }
        finally
        {
            recalcQueued = false;
        }
    }

    /// <summary>The build keeps the ten strongest.</summary>
    void TrySaveHit(in PendingHit hit)
    {
        if (vehicleInfo!.vehiclePreset is not { } build)
            return;
        SavedHitInfo record = new(hit, Object) { timeStamp = build.kilometrage };
        List<SavedHitInfo> saved = build.savedHits;
        if (saved.Count < MostSaved)
        {
            saved.Add(record);
            return;
        }
        int weakest = 0;
        for (int i = 1; i < saved.Count; i++)
            if (saved[i].impulseMagnitude < saved[weakest].impulseMagnitude)
                weakest = i;
        if (record.impulseMagnitude > saved[weakest].impulseMagnitude)
            saved[weakest] = record;
    }

    /// <summary>
    /// Where on the visible body a blow lands. The solid shapes stand out a little, so this looks from the middle of the
    /// touch along the blow for the nearest corner of a mesh.
    /// </summary>
    Vector3 FindMeshContactPoint(Contact contact)
    {
        Vector3 from = Vector3.Zero;
        foreach (ContactPoint point in contact.Points)
            from += point.Point / contact.Points.Length;
        Vector3 way = Maths.Normal(contact.RelativeVelocity);
        Vector3 found = from;
        float best = float.MaxValue;
        foreach (MeshRenderer renderer in Near(from, 0.5f))
        {
            GameObject at = renderer.Object;
            Vector3 start = at.InverseTransformPoint(from);
            Vector3 along = Maths.Normal(at.InverseTransformDirection(way));
            foreach (Vector3 corner in renderer.Mesh!.Positions)
            {
                float ahead = Vector3.Dot(corner - start, along);
                // What lies deeper must lie much nearer to the line.
                float off =
                    Vector3.DistanceSquared(corner, start + along * ahead) + ahead * ahead / 4;
                if (ahead is >= 0 and <= 0.8f && off < best)
                    (best, found) = (off, at.TransformPoint(corner));
            }
        }
        return found;
    }

    static float RadiusOf(in PendingHit hit)
    {
        float strength = Maths.Clamp01((hit.impulseMagnitude - minForce) / (maxForce - minForce));
        return hit.derbyMult * 0.6f * deformRadius * (0.35f + 2.65f * MathF.Pow(strength, 1.5f));
    }

    /// <summary>Body and parts in reach; wheels, axles and the steering wheel keep their shape.</summary>
    List<MeshRenderer> Near(Vector3 place, float reach)
    {
        List<MeshRenderer> near = [];
        Look(Object.Find("Body"));
        Look(Object.Find("VisualAttachments"));
        foreach (Attachment part in DetachedAttachments)
            if (part != null)
                Look(part.clone);
        return near;

        void Look(GameObject? holder)
        {
            if (holder == null)
                return;
            foreach (MeshRenderer renderer in holder!.GetAllInChildren<MeshRenderer>())
            {
                Bounds box = renderer.Bounds;
                Vector3 nearest = Vector3.Clamp(place, box.Min, box.Max);
                if (renderer.Visible && Vector3.Distance(nearest, place) < reach)
                    near.Add(renderer);
            }
        }
    }

    void Press(MeshRenderer renderer, in PendingHit hit)
    {
        float radius = RadiusOf(hit);
        BodyDent dent = new(
            renderer.Object,
            Object.TransformPoint(hit.localPoint),
            hit.relVelocity * -hit.sign,
            radius,
            MathF.Min(maxDeform * 0.6f * hit.derbyMult, radius / 2),
            hit.cos
        );
        renderer.Mesh = Pressed(renderer.Mesh!, dent, renderer);
        if (renderer.MiddleMesh is { } middle && middle != MeshRenderer.Nothing)
            renderer.MiddleMesh = Pressed(middle, dent, renderer);
    }

    Mesh Pressed(Mesh mesh, in BodyDent dent, MeshRenderer renderer)
    {
        bool isOwn = originalMeshData.TryGetValue(mesh, out Mesh? undamaged);
        Mesh own = isOwn ? mesh : mesh.Copy();
        if (!dent.Press(own, undamaged ?? mesh, renderer.Materials))
            return mesh;
        if (!isOwn)
            originalMeshData[own] = mesh;
        return own;
    }

    /// <summary>Gives the renderers below an object back the meshes they were made with, and whole glass.</summary>
    public void TakeOutDents(GameObject from)
    {
        foreach (MeshRenderer renderer in from.GetAllInChildren<MeshRenderer>(true))
        {
            if (renderer.Mesh is { } near && originalMeshData.Remove(near, out Mesh? whole))
                renderer.Mesh = whole;
            if (renderer.MiddleMesh is { } middle && originalMeshData.Remove(middle, out whole))
                renderer.MiddleMesh = whole;
            // They have slots of their own, behind the others.
            renderer.Materials.RemoveAll(VehicleInfo.IsBroken);
        }
    }
}
