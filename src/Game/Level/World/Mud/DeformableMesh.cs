using System.Collections;

namespace Vostrane.Game;

/// <summary>Mud that keeps its ruts: each wheel presses a hollow with a raised rim into the mesh.</summary>
public class DeformableMesh : BaseComponent
{
    // To save time, wheels press ruts only once in several physics steps: the player's wheels at this interval, and rivals'
    // wheels at the next one.
    const int StepsBetweenContacts = 5;
    const int StepsBetweenAiContacts = 13;

    /// <summary>Depth of the ruts in the mesh's local units, where 1 is the width of the mud patch.</summary>
    public float maximumDepression;
    Vector3[] originalVertices = [];
    Vector3[] modifiedVertices = [];
    public bool deformationAllowed;
    bool aiDeformationAllowed;
    public GeneratePlaneMesh? plane { get; private set; }
    bool initDone;

    /// <summary>Random delay in seconds before the patch creates its mesh, so that not all patches do so in the same frame.</summary>
    float initWait = 1;
    bool changed;
    public int count;
    int aiCount;

    protected override void OnFirstFrame() => Init();

    void Init()
    {
        if (initDone || !IsActiveAndEnabled)
            return;
        initWait = Chance.Effects.Range(0f, 2f);
        StartRoutine(TakeVertices());
        initDone = true;
    }

    IEnumerator TakeVertices()
    {
        yield return Wait.RealSeconds(initWait);
        plane = Get<GeneratePlaneMesh>();
        if (plane == null)
            yield break;
        plane!.Init();
        originalVertices = [.. plane.mesh!.Positions];
        modifiedVertices = [.. originalVertices];
    }

    protected override void OnPhysicsStep()
    {
        deformationAllowed = ++count >= StepsBetweenContacts;
        if (deformationAllowed)
            count = 0;
        aiDeformationAllowed = ++aiCount >= StepsBetweenAiContacts;
        if (aiDeformationAllowed)
            aiCount = 0;
        if (changed)
            ChangeVerts();
    }

    /// <summary>Updates the visible mesh after its vertices have been moved.</summary>
    public void ChangeVerts()
    {
        modifiedVertices.CopyTo(plane!.mesh!.Positions, 0);
        plane.mesh.RecalculateNormals();
        plane.mesh.Changed();
        changed = false;
    }

    /// <summary>
    /// Presses a rut under one of the player's wheels, at a point in the patch's local space. The larger the patch, the lower
    /// the rut's raised rim; under rivals' wheels, the rim always has full height.
    /// </summary>
    public void AddDepression(Vector3 depressionPoint, float radius)
    {
        if (deformationAllowed)
            Press(depressionPoint, radius, maximumDepression / Object.WorldScale.X);
    }

    public void AiAddDepression(Vector3 depressionPoint, float radius)
    {
        if (aiDeformationAllowed)
            Press(depressionPoint, radius, maximumDepression);
    }

    void Press(Vector3 point, float radius, float rim)
    {
        for (int i = 0; i < modifiedVertices.Length; i++)
        {
            // Vertices below zero were pressed down by a wheel before, and stay as they are.
            if (modifiedVertices[i].Y < 0)
                continue;
            float away = Vector3.Distance(modifiedVertices[i] - new Vector3(0, rim, 0), point);
            if (away >= 2 * radius)
                continue;
            float height =
                away < radius ? -maximumDepression
                : away < 1.5f * radius ? rim
                : 0.05f * rim;
            modifiedVertices[i] = originalVertices[i] + new Vector3(0, height, 0);
            changed = true;
        }
    }
}
