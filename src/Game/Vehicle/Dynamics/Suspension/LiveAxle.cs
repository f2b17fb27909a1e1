using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// The solid beam between two wheels. In each physics step both wheels say where their hubs are; the beam lies down
/// between them, and they read its slope back as their lean.
/// </summary>
public partial class LiveAxle : BaseComponent, IMassAffector
{
    /// <summary>Kilograms.</summary>
    [LevelValue]
    float defaultMass = 200;
    public float massMult = 1;
    public Wheel? leftWheel;
    public Wheel? rightWheel;

    // Whether the wheels have reported in this step.
    public bool didSubmitLeft;
    public bool didSubmitRight;

    /// <summary>The last direction from the right hub to the left one.</summary>
    Vector3 templook;
    int lastUpdatedFrame = -1;

    /// <summary>Sideways place of the beam, kept from the first placement; -1 is not yet taken.</summary>
    float xPos = -1;
    float zRot = -1;

    public Collider? thisCol { get; private set; }
    public bool hasLiveAxleMounts { get; private set; }
    GameObject[] LiveAxleMounts = [];
    GameObject[] LiveAxleBones = [];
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
        if (hasLiveAxleMounts && LiveAxleMounts.Length == LiveAxleBones.Length)
            for (int i = 0; i < LiveAxleMounts.Length; i++)
            {
                LiveAxleBones[i].SetParent(LiveAxleMounts[i], true);
                LiveAxleBones[i].LocalPosition = Vector3.Zero;
            }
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

    /// <summary>Places the beam once in each step, as soon as both wheels have reported.</summary>
    public void TryUpdateAxle()
    {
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
            (zRot, xPos) = (angles.Z, 0);
        angles.Z = zRot;
        Object.SetLocalPose(
            new Vector3(xPos, (left.Y + right.Y) / 2, (left.Z + right.Z) / 2),
            Angles.ToRotation(angles)
        );
    }

    /// <summary>
    /// Hub position: below a suspension seen from the beam's own parent; without one from the wheel's.
    /// </summary>
    static Vector3 HubOf(Wheel wheel, in Matrix4x4? toAbove) =>
        toAbove is { } seen && wheel.myDriveshaftPos is { } joint && joint != null
            ? Vector3.Transform(joint.Position, seen) + wheel.liveAxleOffset
            : wheel.Hub;

    public float GetMass() => massMult * defaultMass;

    /// <summary>
    /// Centre of mass of the beam: on the vehicle's centre line and as far along it as the vehicle's own, at the beam's
    /// height.
    /// </summary>
    public Vector3 GetWorldCenterOfMass()
    {
        if (vehInfo == null || vehInfo!.vCom == null)
            return Position;
        GameObject vehicle = vehInfo.Object;
        Vector3 centre = vehInfo.vCom!.centerOfMass;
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
