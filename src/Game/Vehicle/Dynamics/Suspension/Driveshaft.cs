namespace Vostrane.Game;

/// <summary>Keeps a shaft, link or spring stretched between two points, such as an axle and the gearbox.</summary>
public partial class Driveshaft : BaseComponent
{
    [LevelValue]
    public GameObject? AxleAttachment;

    [LevelValue]
    public GameObject? TransferboxAttachment;

    /// <summary>Model of the shaft, which is stretched to the right length. Unscaled, it is 2 m long.</summary>
    [LevelValue]
    public GameObject? meshTransform;

    /// <summary>Thickness of the shaft: the scale of its model across its length.</summary>
    [LevelValue]
    float XZscale = 1;

    [LevelValue]
    bool controlLength = true;

    /// <summary>Whether the shaft starts at the gearbox instead of the axle.</summary>
    [LevelValue]
    public bool inversed;
    bool updating = true;
    VehicleInfo? vehicleInfo;

    /// <summary>Metres by which the shaft's start is raised, as for portal axles.</summary>
    public float verticalOffset;
    bool isCoil;

    protected override void OnCreated()
    {
        isCoil = Object.Tree(false).Any(static o => o.Name.Contains("coilspring"));
        GetVehicleInfo();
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
        // The shaft's upward direction is that of the vehicle, so that arms and leaf springs don't roll about their own
        // length.
        Quaternion turn = Angles.LookRotation(to - from, above.Up);
        Object.SetPose(from + above.Up * verticalOffset, turn);
        if (controlLength)
            SetLength();
    }

    void SetLength()
    {
        if (meshTransform == null || TransferboxAttachment == null)
            return;
        float length = Vector3.Distance(AxleAttachment!.Position, TransferboxAttachment!.Position);
        meshTransform!.LocalScale = new Vector3(
            XZscale,
            length * 0.5f / Object.WorldScale.X,
            XZscale
        );
    }
}
