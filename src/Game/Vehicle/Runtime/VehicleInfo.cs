namespace Vostrane.Game;

/// <summary>A vehicle's root: where its parts find each other and its build, and what others ask about it.</summary>
[Order(-10)]
public partial class VehicleInfo : Component
{
    // Build and design data of the vehicle.
    public VehiclePreset? vehiclePreset;
    public VehicleDataContainer? vehicleDataContainer;
    public VehicleStats vehicleStats = new();

    // Looks of the vehicle: materials, paint and dirt, each with its own state.
    public VehicleMaterials Materials => field ??= new(this);
    public VehiclePaint Paint => field ??= new(this);
    public VehicleDirt Dirt => field ??= new(this);

    /// <summary>Winches of the vehicle, and the ropes of others that hold it.</summary>
    public VehicleWinches Ropes { get; private set; } = null!;

    /// <summary>Damage and repair of the vehicle.</summary>
    public VehicleHealth Health => field ??= new(this);

    public Exhausts Exhausts => field ??= new(this);

    /// <summary>Size of the vehicle, and where cameras and ropes find its ends.</summary>
    public VehicleSize Size => field ??= new(this);

    // Other components of the vehicle.
    public Drivetrain? drivetrain { get; private set; }
    public CarUpgrader? carUpgrader { get; private set; }
    public CarDamage? carDamage { get; private set; }
    public CarDynamics? carDynamics { get; private set; }
    public VariableCenterOfMass? vCom;
    public RigidBody? myBody { get; private set; }
    public Axles? axles;
    public AttachmentManager? attachmentManager { get; private set; }

    // Kind of vehicle.
    public bool aiCar;

    /// <summary>A rival's paint; set before its first frame.</summary>
    public Color? AiColor;
    public bool isBike { get; private set; }

    /// <summary>Built on another model's set-up; keeps its own mass.</summary>
    public bool isVariant { get; private set; }
    public bool variantEngineOverride { get; private set; }
    public DefaultAttachmentData.EngineTypes variantEngineType { get; private set; }
    public DefaultAttachmentData.ForcedInductionTypes variantUpgradedInductionType
    {
        get;
        private set;
    } = DefaultAttachmentData.ForcedInductionTypes.Turbo;

    // Currencies that buy a body variant of the model.
    public bool variantPurchasableForPoints { get; private set; } = true;
    public bool variantPurchasableForGold { get; private set; } = true;
    public bool variantPurchasableForRareParts { get; private set; }

    /// <summary>Rear steering from stock: the model has it without upgrades.</summary>
    bool hasStockRws => axles is { rearAxle.Spec.maxSteeringAngle: not 0 };

    /// <summary>Animated vehicle, which physics leaves alone.</summary>
    public bool animated;

    /// <summary>Noisy interior: without side windows the engine is as loud inside as outside.</summary>
    public bool hasNoisyInterior { get; private set; }
    bool inited;
    public bool active = true;
    public bool winchedOrWinching;
    public bool beingWinched;
    public bool winchingSomeone;
    public bool inNoWinchZone;
    public bool inDerbyZone;

    /// <summary>Plain black body, whatever the build's colours are.</summary>
    public bool permaBlack;

    protected override void OnCreated()
    {
        networkView = Object.GetOrAdd<NetworkView>();
        Ropes = Object.GetOrAdd<VehicleWinches>();
        hlc = GetInChildren<HeadlightController>(true);
        NameTag = GetInChildren<LookAtCameraNametag>(true);
        drivetrain = Get<Drivetrain>();
        carUpgrader = Get<CarUpgrader>();
        carDamage = Get<CarDamage>();
        carDynamics = Get<CarDynamics>();
        vCom = Get<VariableCenterOfMass>();
        myBody = Get<RigidBody>();
        axles = Get<Axles>();
        attachmentManager = GetInChildren<AttachmentManager>(true);
        SitInside(Object.Find("Body/GlassLeft") != null);
        StartVisibility();
        Size.FindCameraBounds();
        Size.SmoothUnderside();
    }

    protected override void OnFirstFrame()
    {
        Health.UpdateDamageMultiplier();
        if (aiCar)
        {
            Health.mechanicalDamageAllowed = true;
            // Rivals start with a random amount of dirt.
            if (vehiclePreset is { } build)
                build.dirtiness = Chance.Effects.Range(0f, 1f);
        }
        if (myBody != null)
            previousAngularVelo = myBody!.AngularVelocity;
        Paint.StartLooks();
        if (aiCar && AiColor is { } colour)
            Paint.Paint(colour);
        if (Membership.InRoom)
            JoinRoom();
        if (Get<SoundController>() is { } sound)
            sound.Enabled = true;
        if (GameStateManager.isMenu)
            StartRoutine(WaiterForRest());
        EnableDriver(!GameStateManager.isMenu);
        if (NotMyCar() && Figure is { } figure)
            figure.hasBody = false;
        inited = true;
    }
}
