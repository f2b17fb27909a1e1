using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// A solid axle's beam between two wheels. In each physics step both wheels report where their hubs are; the beam is placed
/// between them, and its slope gives the wheels' lean.
/// </summary>
public partial class LiveAxle : BaseComponent, IMassAffector
{
    /// <summary>Mass in kilograms before <see cref="massMult"/>.</summary>
    [LevelValue]
    float defaultMass = 200;
    public float massMult = 1;
    public Wheel? leftWheel;
    public Wheel? rightWheel;

    // Whether the left wheel (didSubmitLeft) and the right wheel (didSubmitRight) have reported the positions of their hubs
    // in this physics step.
    bool didSubmitLeft;
    bool didSubmitRight;

    /// <summary>
    /// Direction from the right wheel's hub to the left one's when the axle's beam was last placed. The beam lies along it.
    /// </summary>
    Vector3 templook;
    int lastUpdatedFrame = -1;

    /// <summary>
    /// Angle in degrees by which the beam is turned about its own length. It is taken over when the beam is first placed, and
    /// kept from then on; -1 means that this hasn't happened yet.
    /// </summary>
    float zRot = -1;

    public Collider? thisCol { get; private set; }
    VehicleInfo? vehInfo;
    SuspensionManager? suspensionManager;
    bool inited;
    bool flaggedForDestruction;

    protected override void OnCreated() => vehInfo = GetInParents<VehicleInfo>(true);

    protected override void OnFirstFrame() => StartRoutine(InitWhenLinked());

    IEnumerator InitWhenLinked()
    {
        while (leftWheel == null)
            yield return null;
        Init();
    }

    void Init()
    {
        if (inited)
            return;
        suspensionManager = GetInParents<SuspensionManager>(true);
        if (thisCol == null)
            thisCol = GetInChildren<Collider>();
        if (thisCol != null)
            thisCol!.Material = SharedMaterials.Skidplate;
        inited = true;
    }

    protected override void OnPhysicsStep()
    {
        if (
            inited
            && (!float.IsFinite(Object.LocalPosition.X) || !float.IsFinite(Object.LocalScale.X))
        )
            GameObject.Destroy(Object);
    }

    /// <summary>Notes that a wheel has moved. The beam is placed once in each step, as soon as both have reported.</summary>
    public void TryUpdateAxle(bool byLeft)
    {
        didSubmitLeft |= byLeft;
        didSubmitRight |= !byLeft;
        if (lastUpdatedFrame == Clock.Step || !didSubmitLeft || !didSubmitRight)
            return;
        if (leftWheel != null && rightWheel != null)
            CalcPosRot();
        didSubmitLeft = didSubmitRight = false;
        lastUpdatedFrame = Clock.Step;
    }

    void CalcPosRot()
    {
        Matrix4x4? toAbove =
            suspensionManager != null && Object.Parent is { } above ? above.ToLocal : null;
        Vector3 left = HubOf(leftWheel!, toAbove);
        Vector3 right = HubOf(rightWheel!, toAbove);
        if (!float.IsFinite(left.X) || !float.IsFinite(right.X))
        {
            GameObject.Destroy(Object);
            return;
        }
        Vector3 d = left - right;
        templook = d.Length() > 0.00001f ? Vector3.Normalize(d) : Vector3.Zero;
        Quaternion turn = Angles.LookRotation(templook, Vector3.UnitY);
        Vector3 angles = Angles.FromRotation(turn);
        if (zRot == -1)
            zRot = angles.Z;
        angles.Z = zRot;
        Object.SetLocalPose(
            new Vector3(0, (left.Y + right.Y) / 2, (left.Z + right.Z) / 2),
            Angles.ToRotation(angles)
        );
    }

    /// <summary>
    /// Position of a wheel's hub in the space of the beam's parent, or of the wheel's parent if there is no suspension model.
    /// </summary>
    static Vector3 HubOf(Wheel wheel, in Matrix4x4? toAbove) =>
        toAbove is { } seen && wheel.myDriveshaftPos is { } joint && joint != null
            ? Vector3.Transform(joint.Position, seen) + wheel.liveAxleOffset
            : wheel.Hub;

    public float GetMass() => massMult * defaultMass;

    /// <summary>
    /// World position at which the beam's mass counts. Only its height is the beam's own; otherwise it is the vehicle's
    /// centre of mass, so that the beam changes only the height of that centre.
    /// </summary>
    public Vector3 GetWorldCenterOfMass()
    {
        if (vehInfo == null)
            return Position;
        GameObject vehicle = vehInfo.Object;
        Vector3 centre = vehInfo!.vCom.centerOfMass;
        return vehicle.TransformPoint(
            centre with
            {
                Y = vehicle.InverseTransformPoint(Position).Y,
            }
        );
    }

    public GameObject? GetTransform() => flaggedForDestruction ? null : Object;

    protected override void OnDestroyed() => flaggedForDestruction = true;
}
