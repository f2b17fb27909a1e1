using System.Collections;

namespace Vostrane.Game;

/// <summary>The flat collider of a mud patch. It tells the visible mud mesh where wheels and bodies press.</summary>
public class PhysicsDeformer : BaseComponent, ITriggerStay
{
    public float collisionRadius = 0.1f;
    public DeformableMesh? deformableMesh;
    public MeshDeformer? hqDeformer;
    public float hqDeformStrength = 0.5f;

    /// <summary>Whether the patch is a snowdrift, which holds wheels as mud does.</summary>
    public bool isDrift;

    /// <summary>Whether bodies inside the patch press the mud too, and not only wheels.</summary>
    public bool forTrigger;
    Collider? bcollider;

    /// <summary>True at high quality, for mud that slowly springs back; false for mud that keeps its ruts.</summary>
    bool hq;
    IHeavy? cachedVI;
    RigidBody? lastRigidbody;

    protected override void OnFirstFrame() => StartRoutine(Begin());

    IEnumerator Begin()
    {
        // Patches start at random times, so that they don't all do so in the same frame.
        yield return Wait.Seconds(Chance.Effects.Range(0f, 1f));
        hq = SettingsDataManager.qualityLevel.Value == 2 && hqDeformer != null;
        Object.LocalPosition -= new Vector3(0, 0.025f / Object.WorldScale.Y, 0);
        bcollider = Get<Collider>();
        if (bcollider != null)
            bcollider!.Material = GroundKinds.Material(CarDynamics.SurfaceType.mud);
        if (deformableMesh != null)
            deformableMesh!.Enabled = !hq;
        if (!hq)
            yield break;
        hqDeformer!.Enabled = true;
        hqDeformer.forTrigger = forTrigger;
        if (Object.Parent.Living()?.Get<GeneratePlaneMesh>() is { } plane)
            plane.Init();
    }

    /// <summary>Presses the mud under a wheel at this position.</summary>
    public void Deform(Vector3 position)
    {
        if (hq)
            hqDeformer!.AddDeformingForce(position, hqDeformStrength);
        else if (deformableMesh != null)
            deformableMesh!.AddDepression(InPatch(position), collisionRadius);
    }

    public void AiDeform(Vector3 position)
    {
        if (hq)
            hqDeformer!.AddDeformingForce(position, hqDeformStrength);
        else if (deformableMesh != null)
            deformableMesh!.AiAddDepression(InPatch(position), collisionRadius);
    }

    Vector3 InPatch(Vector3 position) =>
        Object.InverseTransformPoint(position) + Object.LocalPosition;

    protected override void OnDestroyed()
    {
        if (bcollider != null)
            GameObject.Destroy(bcollider);
        bcollider = null;
    }

    public void OnTriggerStay(Collider other)
    {
        if (!forTrigger || !hq || other.Body is not { } body)
            return;
        if (!ReferenceEquals(body, lastRigidbody))
            (lastRigidbody, cachedVI) = (body, body.Get<IHeavy>());
        if (cachedVI is not null)
            hqDeformer!.AddDeformingForce(
                other.Position,
                Math.Clamp(hqDeformStrength * other.Bounds.Size.Length(), 0, 100)
            );
    }
}
