using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// Builds the axles for the build's suspension types: loads their models, links them to the wheels and chooses how the
/// dampers respond. This happens only when <see cref="Refresh"/> is called.
/// </summary>
public partial class SuspensionManager : BaseComponent
{
    const int Types = 16;

    // The vehicle's wheels, sorted into front and rear, left and right. Wheels with the same index in the left and the right
    // list are on the same axle.
    Wheel[] FrontLeftWheels = [];
    Wheel[] FrontRightWheels = [];
    Wheel[] RearLeftWheels = [];
    Wheel[] RearRightWheels = [];

    /// <summary>The frame below a monster truck's body.</summary>
    public GameObject? DropChassis;
    MassAffector? DropChassisMassAffector;
    CarUpgrader? carUpgrader;
    VehicleInfo? vehicleInfo;
    AxleRefs[] AxleRefsArray = [];

    /// <summary>
    /// Models of the front axle (FrontAxleParents) and of the rear axle (RearAxleParents). The index is the suspension type;
    /// only the type that is fitted has a model.
    /// </summary>
    GameObject?[] FrontAxleParents = new GameObject?[Types];
    GameObject?[] RearAxleParents = new GameObject?[Types];
    public SuspensionTypes FrontSuspensionType { get; private set; }
    SuspensionTypes RearSuspensionType;

    // What each suspension type adds to the vehicle, in metres: to its width (widthOffsets), its wheelbase (stretchOffsets)
    // and its height (liftOffsets). It also adds mass, in kilograms (additionalMass). The index is the suspension type.
    public float[] widthOffsets { get; private set; } = new float[Types];
    public float[] stretchOffsets { get; private set; } = new float[Types];
    public float[] liftOffsets { get; private set; } = new float[Types];
    public float[] additionalMass { get; private set; } =
    [0, 0, 20, 60, 0, 20, 40, 60, 120, 250, 0, 25, 15, 0, 20, 25];
    public float rearStretchMult { get; private set; } = 1;
    SuspensionTypes[] AvailableFrontSuspensions = [];
    SuspensionTypes[] AvailableRearSuspensions = [];
    List<Driveshaft> axleDriveshafts = [];
    List<Driveshaft> axleDriveshaftsRear = [];

    /// <summary>True while axles are being built; other components wait for the end.</summary>
    public bool isRunning { get; private set; }
    bool pendingRefresh;

    /// <summary>True once the axles are built and can take new values.</summary>
    bool readyToRefresh;

    protected override void OnCreated()
    {
        carUpgrader = GetInParents<CarUpgrader>(true);
        vehicleInfo = GetInParents<VehicleInfo>(true);
        FindWheels();
        if (AvailableFrontSuspensions.Length == 0)
            AvailableFrontSuspensions = GetAvailableSuspensions(true);
        if (AvailableRearSuspensions.Length == 0)
            AvailableRearSuspensions = GetAvailableSuspensions(false);
    }

    /// <summary>Finds the suspension types for which there is a 3D model, either the vehicle's own or a general one.</summary>
    SuspensionTypes[] GetAvailableSuspensions(bool front) =>
        [
            .. Enum.GetValues<SuspensionTypes>()
                .Where(type =>
                    type != SuspensionTypes.None
                    && (HasModel(front, type, true) || HasModel(front, type, false))
                ),
        ];

    void FindWheels()
    {
        Axles axles = GetInParents<Axles>(true)!;
        Wheel[] front = [.. axles.allWheels.Where(wheel => !wheel.isRear())];
        Wheel[] rear = [.. axles.allWheels.Where(wheel => wheel.isRear())];
        FrontLeftWheels = [.. front.Where(wheel => wheel.isLeft)];
        FrontRightWheels = [.. front.Where(wheel => !wheel.isLeft)];
        RearLeftWheels = [.. rear.Where(wheel => wheel.isLeft)];
        RearRightWheels = [.. rear.Where(wheel => !wheel.isLeft)];
    }

    SuspensionTypes TypeOf(bool front) => front ? FrontSuspensionType : RearSuspensionType;

    public int GetTier(bool front) => TierOf(TypeOf(front));

    /// <summary>Quality level of a suspension type: 0 stock, 1 professional, 2 competition.</summary>
    static int TierOf(SuspensionTypes type) =>
        Is(type, "Pro") ? 1
        : Is(type, "Comp") ? 2
        : 0;

    public float GetSuspensionTypeMult(bool front) => StrengthOf(TypeOf(front));

    /// <summary>Factor on the damage that a suspension type withstands; 1 is standard.</summary>
    static float StrengthOf(SuspensionTypes type)
    {
        float strength =
            Is(type, "Leaf") ? 1.5f
            : Is(type, "Independent") ? 0.9f
            : 1;
        return Is(type, "HD") ? 2.25f * strength : strength;
    }

    /// <summary>Whether the name of a suspension type contains this word, such as "HD" or "Leaf".</summary>
    internal static bool Is(SuspensionTypes type, string part) =>
        type.ToString().Contains(part, StringComparison.Ordinal);

    /// <summary>Returns the suspension types that the player can choose for the front or the rear of this vehicle.</summary>
    public SuspensionTypes[] GetAvailableSuspensionTypes(bool front) =>
        front ? AvailableFrontSuspensions : AvailableRearSuspensions;
}
