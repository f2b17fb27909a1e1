namespace Vostrane.Game;

/// <summary>Keeps a shaft, link or spring stretched between two points of an axle.</summary>
public partial class Driveshaft : BaseComponent
{
    [LevelValue]
    public GameObject? AxleAttachment;

    [LevelValue]
    public GameObject? TransferboxAttachment;

    /// <summary>The model that is stretched; it is two units long.</summary>
    [LevelValue]
    public GameObject? meshTransform;

    /// <summary>Thickness of the shaft; the second value is only used if it has an attachment in its middle.</summary>
    [LevelValue]
    float XZscale = 1;

    [LevelValue]
    float Zscale = 1;
    float lengthMultiplier = 1;

    [LevelValue]
    bool controlLength = true;
    public bool setLengthAtStartup { get; private set; }

    /// <summary>Whether the shaft starts at the gearbox instead of the axle.</summary>
    [LevelValue]
    public bool inversed;
    public bool zLocked { get; private set; }
    public bool zReversed { get; private set; }
    public bool hasMidArmAttachment { get; private set; }
    public GameObject? MidArmAttachment { get; private set; }
    Vector3 midArmPoint;
    public Vector3 midArmOffset { get; private set; }
    bool updating = true;
    VehicleInfo? vehicleInfo;

    // Offsets in metres: along the parent's up and right directions, and along the part's own up direction.
    public float verticalOffset;
    public float lengthOffset { get; private set; }
    public float zOffset { get; private set; }
    bool isCoil;

    protected override void OnCreated()
    {
        isCoil = Object.Tree(false).Any(static o => o.Name.Contains("coilspring"));
        GetVehicleInfo();
        if (setLengthAtStartup && controlLength && AxleAttachment != null)
            SetLength();
    }

    void GetVehicleInfo()
    {
        if (vehicleInfo == null)
            vehicleInfo = GetInParents<VehicleInfo>(true);
    }

    protected override void OnAfterFrame()
    {
        if (AxleAttachment == null || TransferboxAttachment == null)
            return;
        GetVehicleInfo();
        updating = vehicleInfo == null || vehicleInfo!.visible;
        if (updating)
            Place();
    }

    void Place()
    {
        Vector3 axle = AxleAttachment!.Position;
        Vector3 box = TransferboxAttachment!.Position;
        if (!Maths.IsFinite(axle) || !Maths.IsFinite(box))
        {
            GameObject.Destroy(Object);
            return;
        }
        GameObject above = Object.Parent!;
        Vector3 from = inversed ? box : axle;
        Vector3 to =
            inversed ? axle
            : isCoil ? axle + above.Up
            : box;
        Vector3 offset = above.Up * verticalOffset + above.Right * lengthOffset;
        if (zOffset != 0 && meshTransform != null)
            offset += meshTransform!.Up * zOffset;
        // The rotation follows the vehicle's up direction, so that arms and leaf springs don't roll over with the part.
        Quaternion turn = Angles.LookRotation(to - from, above.Up);
        Object.SetPose(from + offset, turn);
        if (zLocked || zReversed)
            Object.LocalEulerAngles = Object.LocalEulerAngles with { Z = zLocked ? 0 : 180 };
        if (controlLength && !setLengthAtStartup)
            SetLength();
        if (!hasMidArmAttachment)
            return;
        midArmPoint = (axle + box) / 2;
        if (MidArmAttachment != null)
            MidArmAttachment!.Position = midArmPoint + midArmOffset;
    }

    void SetLength()
    {
        if (meshTransform == null || TransferboxAttachment == null)
            return;
        float length = Vector3.Distance(AxleAttachment!.Position, TransferboxAttachment!.Position);
        meshTransform!.LocalScale = new Vector3(
            XZscale,
            length * 0.5f * lengthMultiplier / Object.WorldScale.X,
            hasMidArmAttachment ? Zscale : XZscale
        );
    }
}
