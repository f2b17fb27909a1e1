using System.Collections;
using System.Runtime.CompilerServices;

namespace Vostrane.Game;

/// <summary>
/// Dents the meshes that an impact reaches, one impact at a time. Impacts are saved with the vehicle's build, to restore the
/// dents later.
/// </summary>
public partial class CarDamage
{
    /// <summary>
    /// The undamaged mesh from which a dented copy was made, and the positions that the copy's vertices would have without
    /// any dent.
    /// </summary>
    sealed record permaVertsColl(Mesh mesh, Vector3[] permaVerts);

    /// <summary>
    /// The meshes of one renderer while a new dent is pressed into copies of them. This happens on another thread, so that a
    /// crash doesn't delay the frame.
    /// </summary>
    sealed record Dented(MeshRenderer renderer, BodyDent dent)
    {
        public required (Mesh Now, permaVertsColl Was, Mesh? Own)[] Meshes;

        public void Press()
        {
            for (int i = 0; i < Meshes.Length; i++)
            {
                if (!dent.Reaches(Meshes[i].Now.Bounds))
                    continue;
                Mesh own = Meshes[i].Now.Copy();
                own.IsDented = true;
                Vector3[] whole = Meshes[i].Was.permaVerts;
                // The second mesh is only shown at a distance from the camera, so its dents may be coarser.
                if (!dent.DeformMesh(own, ref whole, i == 0 ? 1 : 2))
                    continue;
                Meshes[i].Own = own;
                Meshes[i].Was = new permaVertsColl(Meshes[i].Was.mesh, whole);
            }
        }
    }

    const int MostWaiting = 12;

    /// <summary>Least number of physics steps that making a dent takes.</summary>
    const int LeastSteps = 4;

    /// <summary>Basic radius and depth of a dent in metres, which grow with the damage factor.</summary>
    const float deformRadius = 0.25f;
    const float maxDeform = 0.15f;

    /// <summary>Deepest dent in metres. Wheels stay in place, so the body must not be pushed behind them.</summary>
    const float Deepest = 0.3f;

    /// <summary>Distance in metres behind a contact point in which the visible body is searched for.</summary>
    const float maxMeshSearchDistance = 0.8f;

    /// <summary>
    /// Largest radius of a dent in metres, half a vehicle's width. A wider dent would just push the whole nose back.
    /// </summary>
    const float Widest = 1.1f;

    /// <summary>
    /// Lowest impact speed in metres per second that leaves a dent. The impact's speed is multiplied by the damage factors
    /// before it is compared with this.
    /// </summary>
    const float minForce = 5;

    /// <summary>Impulse in newton seconds that makes the largest dent.</summary>
    const float maxForce = 50000;

    /// <summary>True while dents are being made; until they are done, only stronger impacts leave a new one.</summary>
    public bool recalcQueued { get; private set; }

    /// <summary>Number of repairs so far. A dent that was begun before a repair is dropped when it is ready.</summary>
    int repairs;

    [NotCopied]
    readonly Queue<PendingHit> pendingHitQueue = new();

    [NotCopied]
    readonly Queue<PendingHit> replayHitQueue = new();

    /// <summary>
    /// The original mesh for each dented copy. An entry lasts as long as its copy is used anywhere, because a part that came
    /// loose may share the copy with the part still on the vehicle.
    /// </summary>
    [NotCopied]
    readonly ConditionalWeakTable<Mesh, permaVertsColl> originalMeshData = [];

    bool isReplayingHits => replayHitQueue.Count > 0;

    /// <summary>
    /// True if metal doesn't bulge out around a dent, as on the two models whose body consists of tubes instead of panels.
    /// </summary>
    bool noBulging => vehicleInfo!.vehiclePreset is { modelId: 24 or 25 };

    /// <summary>Number of meshes that an impact dents in a physics step.</summary>
    int meshesPerFrame => isReplayingHits ? replayMeshesPerFrame : normalMeshesPerFrame;
    const int replayMeshesPerFrame = 5;
    int normalMeshesPerFrame => vehicleInfo!.NotMyCar() ? 2 : 5;

    /// <summary>Queues an impact, or drops it if too many are waiting.</summary>
    public void EnqueueHit(in PendingHit hit)
    {
        if (pendingHitQueue.Count >= MostWaiting)
            return;
        pendingHitQueue.Enqueue(hit);
        Log.Detail(
            $"Enqueueing hit {hit.impulseMagnitude}, queue count {pendingHitQueue.Count}, mine = {vehicleInfo!.MyCarMp()}"
        );
        if (!recalcQueued)
            StartRoutine(WorkOffHits());
    }

    /// <summary>Restores the dents saved with the vehicle's build, oldest impact first.</summary>
    void LoadSavedHits()
    {
        vehicleInfo!.DebugLog("DamageLoad LoadSavedHits");
        replayHitQueue.Clear();
        if (vehicleInfo.vehiclePreset?.savedHits is not { Count: > 0 } saved)
            return;
        foreach (SavedHitInfo hit in saved.OrderBy(hit => hit.timeStamp))
            replayHitQueue.Enqueue(hit.ToPendingHit(Object));
        if (!recalcQueued)
            StartRoutine(WorkOffHits());
    }

    public void EraseSavedHits()
    {
        replayHitQueue.Clear();
        vehicleInfo!.vehiclePreset?.ForgetHits();
    }

    IEnumerator WorkOffHits()
    {
        recalcQueued = true;
        try
        {
            while (true)
            {
                while (vehicleInfo!.painting || vehicleInfo.spawning)
                    yield return null;
                bool known = replayHitQueue.TryDequeue(out PendingHit hit);
                if (!known && !pendingHitQueue.TryDequeue(out hit))
                    yield break;
                if (!known)
                    TrySaveHit(hit);
                int before = repairs;
                Vector3 place = Object.TransformPoint(hit.localPoint);
                List<Dented> near = [.. Near(place, RadiusOf(hit)).Select(r => Reached(r, hit))];
                Task work = Task.Run(() => near.ForEach(static dented => dented.Press()));
                // In runs with fixed frame times, a dent takes a number of physics steps that doesn't depend on the
                // computer's speed, so that a recorded drive can be repeated exactly.
                for (
                    int done = -LeastSteps * meshesPerFrame;
                    done < near.Count;
                    done += meshesPerFrame
                )
                    yield return Wait.PhysicsStep;
                while (!Clock.IsStepped && !work.IsCompleted)
                    yield return Wait.PhysicsStep;
                work.Wait();
                if (repairs != before)
                    continue;
                foreach (Dented dented in near)
                    if (Show(dented))
                        BreakGlass(dented.renderer, hit, known);
            }
        }
        finally
        {
            recalcQueued = false;
        }
    }

    void TrySaveHit(in PendingHit hit)
    {
        if (vehicleInfo!.vehiclePreset is { } build)
            build.KeepHit(new(hit, Object) { timeStamp = build.kilometrage });
    }

    /// <summary>
    /// Finds the impact point on the visible body. Colliders stick out a little, so this searches from the middle of the
    /// contact, in the direction of the impact, for the nearest vertex. Set <c>reverse</c> if the other vehicle recorded the
    /// impact, because its direction is opposite.
    /// </summary>
    Vector3 FindMeshContactPoint(in Blow blow, bool reverse)
    {
        Vector3 from = Vector3.Zero;
        foreach (ContactPoint point in blow.Points)
            from += point.Point / blow.Points.Length;
        Vector3 way = Maths.Normal(blow.Velocity) * (reverse ? -1 : 1);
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
                // The vertex with the smallest value of "off" is chosen. Its distance from the line of the impact matters
                // most, and its distance along that line less.
                float off =
                    Vector3.DistanceSquared(corner, start + along * ahead) + ahead * ahead / 4;
                // Only the distance along the impact's line is limited. The nearest vertex may lie far to the side of the
                // line, because sheet metal has few vertices.
                if (ahead is >= 0 and <= maxMeshSearchDistance && off < best)
                    (best, found) = (off, at.TransformPoint(start + along * ahead));
            }
        }
        return found;
    }

    static float RadiusOf(in PendingHit hit)
    {
        float impactStrength = Maths.Clamp01(
            (hit.impulseMagnitude - minForce) / (maxForce - minForce)
        );
        float radius = deformRadius * (0.35f + 2.65f * MathF.Pow(impactStrength, 1.5f));
        return MathF.Min(hit.derbyMult * 0.6f * radius, Widest);
    }

    /// <summary>
    /// Finds the meshes of the body and its parts that a dent at this place can reach. Wheels, axles and the steering wheel
    /// are left out, because they keep their shape.
    /// </summary>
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
                if (
                    renderer.Visible
                    && Vector3.Distance(nearest, place) < reach
                    && renderer.Get<NoDamage>() is not { marker: true }
                )
                    near.Add(renderer);
            }
        }
    }

    Dented Reached(MeshRenderer renderer, in PendingHit hit)
    {
        float radius = RadiusOf(hit);
        BodyDent dent = new(
            renderer.Object,
            Object.TransformPoint(hit.localPoint),
            hit.relVelocity * -hit.sign,
            radius,
            MathF.Min(MathF.Min(maxDeform * 0.6f * hit.derbyMult, radius / 2), Deepest),
            hit.cos,
            noBulging
        );
        List<(Mesh, permaVertsColl, Mesh?)> meshes = [(renderer.Mesh!, Was(renderer.Mesh!), null)];
        if (renderer.MiddleMesh is { } middle && middle != MeshRenderer.Nothing)
            meshes.Add((middle, Was(middle), null));
        return new Dented(renderer, dent) { Meshes = [.. meshes] };
    }

    permaVertsColl Was(Mesh mesh) =>
        originalMeshData.TryGetValue(mesh, out permaVertsColl? known)
            ? known
            : new permaVertsColl(mesh, mesh.Positions);

    /// <summary>
    /// Shows the dented copies in place of the meshes from which they were made. A mesh that was replaced while its copy was
    /// being dented is left as it is.
    /// </summary>
    bool Show(Dented dented)
    {
        MeshRenderer renderer = dented.renderer;
        if (renderer == null)
            return false;
        bool any = false;
        foreach ((Mesh now, permaVertsColl was, Mesh? own) in dented.Meshes)
        {
            if (own is null)
                continue;
            if (renderer.Mesh == now)
                renderer.Mesh = own;
            else if (renderer.MiddleMesh == now)
                renderer.MiddleMesh = own;
            else
                continue;
            originalMeshData.Add(own, was);
            any = true;
        }
        return any;
    }

    /// <summary>Removes all dents and broken glass below an object by restoring the original meshes.</summary>
    public void TakeOutDents(GameObject from)
    {
        repairs++;
        foreach (MeshRenderer renderer in from.GetAllInChildren<MeshRenderer>(true))
        {
            if (renderer.Mesh is { } near)
                renderer.Mesh = Was(near).mesh;
            if (renderer.MiddleMesh is { } middle)
                renderer.MiddleMesh = Was(middle).mesh;
            // Broken glass has material slots of its own, which come after all the original ones. So removing them doesn't
            // change the numbers of the others.
            renderer.Materials.RemoveAll(VehicleMaterials.IsBroken);
        }
    }
}
