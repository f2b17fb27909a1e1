namespace Vostrane.Game;

/// <summary>
/// Visible wheels of a vehicle: rims, tyres and beadlock rings in the sizes that the physical wheels have, dual wheels,
/// and the spare wheels that the body's parts carry.
/// </summary>
public partial class WheelManager : Component
{
    /// <summary>The vehicle's front wheels and its rear wheels. Wheels of middle axles belong to one of these two sets.</summary>
    public WheelSet Front = new();
    public WheelSet Rear = new();

    /// <summary>
    /// Whether every wheel consists of a rim and a tyre that can take any size. If false, some wheels are a single model.
    /// </summary>
    bool hasScalableWheels = true;

    /// <summary>Models of whole wheels, by the id of the rim that they replace.</summary>
    public GameObject?[] WheelPrefabs = [];

    /// <summary>Rotations in degrees of the wheel models on the left side, and of those on the right.</summary>
    Vector3 LeftWheelModelRotation = new(0, -90, 0);
    Vector3 RightWheelModelRotation = new(0, 90, 0);

    VehicleInfo? vehicleInfo;

    /// <summary>The tyre that every build owns.</summary>
    public const int defaultTireIndex = 1;

    /// <summary>
    /// Build (parts and colours) whose wheels are shown instead of those of the vehicle's own build; null for none. The shop
    /// sets it.
    /// </summary>
    public VehiclePreset? forcedPreset;
    bool inited;

    /// <summary>
    /// Callback for whoever asked for the wheels of a build (<see cref="ResetWheelsFromPreset"/>). It is called once, when
    /// the rear wheels are built.
    /// </summary>
    Action? cachedAction;

    public bool instantiatingFrontWheels => Front.Instantiating;
    public bool instantiatingRearWheels => Rear.Instantiating;

    static RimInfoContainer Rims => RimInfoContainer.All;

    VehiclePreset? Build => forcedPreset ?? vehicleInfo!.vehiclePreset;

    protected override void OnCreated()
    {
        vehicleInfo = Get<VehicleInfo>();
        Axles axles = Get<Axles>()!;
        Take(Front, [.. axles.frontAxle.wheels, .. Extra(axles, 0)]);
        Take(Rear, [.. axles.rearAxle.wheels, .. Extra(axles, 1)]);
    }

    /// <summary>
    /// Returns those wheels on the vehicle's middle axles that get the same rims and tyres as the front wheels (if end is 0)
    /// or as the rear wheels (if it is 1). Of two middle axles, the first one follows the front; a single one follows the
    /// rear.
    /// </summary>
    static Wheel[] Extra(Axles axles, int end) =>
        axles.otherAxles.Length switch
        {
            1 when end == 1 => axles.otherAxles[0].wheels,
            2 => axles.otherAxles[end].wheels,
            _ => [],
        };

    static void Take(WheelSet set, Wheel[] wheels)
    {
        set.Wheels = wheels;
        Mount(set.Left, true);
        Mount(set.Right, false);

        void Mount(WheelSet.Side side, bool left)
        {
            side.Mounts =
            [
                .. wheels.Where(wheel => wheel.isLeft == left).Select(wheel => wheel.model!),
            ];
            side.DuallyMounts = new GameObject?[side.Mounts.Length];
        }
    }

    protected override void OnEnabled() => BuildStore.Loaded += Init;

    protected override void OnDisabled() => BuildStore.Loaded -= Init;

    protected override void OnFirstFrame()
    {
        if (BuildStore.Current is not { IsLoading: true })
            Init();
    }

    /// <summary>
    /// Loads the vehicle's whole-wheel models, reads which wheel parts the build has, and adds a <see cref="ScalableTire"/>
    /// to each wheel. Does nothing when called again.
    /// </summary>
    void Init()
    {
        if (inited)
            return;
        LoadWholeWheels();
        if (Build is { } build)
        {
            build.OwnWheelParts(true, false, defaultTireIndex, 0);
            build.OwnWheelParts(false, false, defaultTireIndex, 0);
            Front.Installed = Owned(
                FittedFront(build),
                build.ownedRimsVar,
                build.ownedTires,
                build
            );
            Rear.Installed = Owned(
                FittedRear(build),
                build.ownedRearRimsVar,
                build.ownedRearTires,
                build
            );
        }
        foreach (WheelSet set in (WheelSet[])[Front, Rear])
        {
            set.Scalables = [.. set.Wheels.Select(wheel => wheel.Object.GetOrAdd<ScalableTire>())];
        }
        inited = true;
    }

    void LoadWholeWheels()
    {
        if (WheelPrefabs.Length == 0 && Build is { } build)
            WheelPrefabs = WheelCatalogue.WholeWheels(build.modelId);
        hasScalableWheels = WheelPrefabs.Length == 0;
    }

    internal static WheelParts FittedFront(VehiclePreset build) =>
        new(
            build.installedRim.Key,
            build.installedRim.Value,
            build.installedTires,
            build.installedFrontBeadlock
        );

    internal static WheelParts FittedRear(VehiclePreset build) =>
        new(
            build.installedRearRim.Key,
            build.installedRearRim.Value,
            build.installedRearTires,
            build.installedRearBeadlock
        );

    /// <summary>Replaces a fitted rim or tyre that the player doesn't own by one that he owns.</summary>
    WheelParts Owned(
        WheelParts fitted,
        Dictionary<int, List<int>> rims,
        bool[] tires,
        VehiclePreset build
    )
    {
        if (!rims.ContainsKey(fitted.Rim) && rims.Count > 0)
        {
            (int rim, List<int> variants) = rims.First();
            fitted = fitted with { Rim = rim, Variant = variants is [var first, ..] ? first : 0 };
        }
        if (fitted.Tire < 0 || fitted.Tire >= tires.Length || !tires[fitted.Tire])
            fitted.Tire = Math.Max(Array.LastIndexOf(tires, true), 0);
        return Valid(fitted, build);
    }

    /// <summary>Replaces a rim, tyre or beadlock ring that isn't in the catalogue by the model's stock one.</summary>
    WheelParts Valid(WheelParts parts, VehiclePreset? build)
    {
        int model = Math.Clamp(build?.modelId ?? 0, 0, DefaultAttachmentData.defaultRim.Length - 1);
        if (!RimExists(parts.Rim, parts.Variant))
        {
            parts.Rim = DefaultAttachmentData.defaultRim[model];
            parts.Variant = Math.Max(DefaultAttachmentData.defaultRimVariant[model], 0);
        }
        if (!RimExists(parts.Rim, parts.Variant))
            (parts.Rim, parts.Variant) = (0, 0);
        if ((uint)parts.Tire >= (uint)WheelCatalogue.TyreNames.Length)
            parts.Tire = Math.Clamp(
                DefaultAttachmentData.defaultTire[model],
                0,
                WheelCatalogue.TyreNames.Length - 1
            );
        if ((uint)parts.Bead >= (uint)WheelCatalogue.BeadlockNames.Length)
            parts.Bead = 0;
        return parts;
    }

    static bool RimExists(int rim, int variant) =>
        (uint)rim < (uint)Rims.rimInfos.Count
        && (uint)variant < (uint)Rims.rimInfos[rim].prefabPaths.Length;
}
