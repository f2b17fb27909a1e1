using System.Collections;

namespace Vostrane.Game;

/// <summary>Mud that gives way and creeps back: every vertex hangs on a damped spring, and contacts push it.</summary>
public class MeshDeformer : Component
{
    const int MostContacts = 16;

    /// <summary>
    /// When wheels or bodies push the mud, the points of contact wait in a queue. A new one is ignored if it is less than
    /// this many metres from one in the queue.
    /// </summary>
    const float SameContact = 0.4f;
    const double SecondsToSleep = 4;

    public float springForce = 1;

    /// <summary>Damping of the springs: the rate per second at which a vertex loses its speed.</summary>
    float damping = 5;

    /// <summary>Radius in metres around a contact in which vertices are pushed.</summary>
    public float deformSize = 0.035f;

    /// <summary>
    /// True if contacts push vertices up or down, as strongly as <see cref="DeformCurve"/> sets for their distance from the
    /// contact; false if they push them away from the contact in all directions.
    /// </summary>
    public bool useCurve;
    public Curve DeformCurve = Curve.Linear(0, 1, 1, 0);
    Mesh? deformingMesh;
    Vector3[] originalVertices = [];
    Vector3[] displacedVertices = [];
    Vector3[] vertexVelocities = [];
    float uniformScale = 1;
    public float maxDisplacementUp = 0.1f;
    public float maxDisplacementDown = 0.1f;
    bool inited;
    bool activated = true;
    Vector3 localUp;

    // The mud is updated in a cycle of frameLim2 frames. In frame number frameLim1 the springs move the vertices; in the last
    // frame the waiting contacts push them.
    int frameLim1 = 2;
    int frameLim2 = 4;
    public int frame;
    List<Vector3> PointQueue = [];
    List<float> ForceQueue = [];

    /// <summary>
    /// Whether the mud is also pushed by low parts of vehicles, such as axles, and not only by wheels. If so, the mesh is
    /// updated every 2 frames instead of every 4.
    /// </summary>
    public bool forTrigger;
    double lastActivationTime;

    public void Init()
    {
        if (Get<MeshRenderer>() is not { Mesh: { } mesh })
            return;
        deformingMesh = mesh;
        originalVertices = [.. mesh.Positions];
        displacedVertices = [.. originalVertices];
        vertexVelocities = new Vector3[originalVertices.Length];
        localUp = Vector3.Transform(Vector3.UnitY, Quaternion.Inverse(Object.Rotation));
        PointQueue.Clear();
        ForceQueue.Clear();
        frame = Chance.Effects.Range(-2, 2);
        if (forTrigger)
            (frameLim1, frameLim2) = (1, 2);
        inited = true;
    }

    protected override void OnFrame()
    {
        if (!inited || !activated || ++frame < frameLim1)
            return;
        uniformScale = Object.LocalScale.X;
        if (frame == frameLim1)
        {
            for (int i = 0; i < displacedVertices.Length; i++)
                UpdateVertex(i);
            displacedVertices.CopyTo(deformingMesh!.Positions, 0);
            deformingMesh.RecalculateNormals();
            deformingMesh.Changed();
        }
        if (frame < frameLim2)
            return;
        if (PointQueue.Count > 0)
            ProcessQueue();
        frame = 0;
        if (Clock.Time - lastActivationTime > SecondsToSleep)
            activated = false;
    }

    /// <summary>Moves one vertex by the force of its spring.</summary>
    void UpdateVertex(int i)
    {
        float delta = Clock.Delta;
        Vector3 away = displacedVertices[i] - originalVertices[i];
        vertexVelocities[i] =
            (vertexVelocities[i] - away * (uniformScale * springForce * delta))
            * MathF.Max(0, 1 - damping * delta);
        displacedVertices[i] += vertexVelocities[i] * (delta / uniformScale);
    }

    /// <summary>
    /// Queues a push on the mud at a point in world space. The larger the force, the faster the mud gives way there.
    /// </summary>
    public void AddDeformingForce(Vector3 point, float force)
    {
        activated = true;
        lastActivationTime = Clock.Time;
        Vector3 local = Object.InverseTransformPoint(point);
        foreach (Vector3 known in PointQueue)
            if (Vector3.Distance(known, local) * uniformScale < SameContact)
                return;
        if (PointQueue.Count >= MostContacts)
            return;
        PointQueue.Add(local);
        ForceQueue.Add(force);
    }

    void ProcessQueue() => StartRoutine(TakeContacts());

    /// <summary>
    /// Pushes the vertices near the points of contact in the queue. To spread the work, half of the vertices are handled in
    /// this frame and the others in the next.
    /// </summary>
    IEnumerator TakeContacts()
    {
        int all = displacedVertices.Length;
        int most = Math.Clamp(10000 / Math.Max(all, 1) * 10, 1, 10);
        if (!forTrigger)
            most = (int)(most * 1.5f);
        for (int i = 0; i < all; i++)
        {
            for (int k = 0; k < Math.Min(PointQueue.Count, most); k++)
                AddForceToVertex(i, PointQueue[k], ForceQueue[k]);
            if (i == all / 2)
                yield return null;
        }
        PointQueue.Clear();
        ForceQueue.Clear();
    }

    void AddForceToVertex(int i, Vector3 point, float force)
    {
        float delta = Clock.Delta;
        Vector3 away = (displacedVertices[i] - point) * (uniformScale / (deformSize + 0.000001f));
        float far = away.Length();
        if (!useCurve)
        {
            Vector3 way = far > 0.00001f ? away / far : Vector3.Zero;
            vertexVelocities[i] += way * (force / (MathF.Pow(far, 6) + 1) * delta);
            return;
        }
        if (far > 1)
            return;
        float push = DeformCurve.Evaluate(far);
        Vector3 displaced =
            displacedVertices[i]
            + vertexVelocities[i] * (delta / uniformScale)
            - originalVertices[i];
        float limit = push > 0 ? maxDisplacementDown : maxDisplacementUp;
        float left = Maths.Clamp01(1 - displaced.Length() * uniformScale / (limit + 0.0001f));
        vertexVelocities[i] -= localUp * (delta * push * force * left);
    }
}
