namespace Vostrane.Game;

/// <summary>
/// Central component of a vehicle: gives access to its parts and its build, and answers other code's questions about it.
/// </summary>
[Order(-10)]
public partial class VehicleInfo : Component
{
    // The vehicle's build: its model, with the parts, colours and upgrades that were chosen for it.
    public VehiclePreset? vehiclePreset { get; private set; }

    /// <summary>Sets the build that the vehicle is made from. The <see cref="CarUpgrader"/> applies it.</summary>
    public void Take(VehiclePreset build) => vehiclePreset = build;

    public VehicleDataContainer? vehicleDataContainer;
    public VehicleStats vehicleStats = new();

    // Materials, paint and dirt of the vehicle.
    public VehicleMaterials Materials => field ??= new(this);
    public VehiclePaint Paint => field ??= new(this);
    public VehicleDirt Dirt => field ??= new(this);

    /// <summary>The vehicle's own winches, and other players' ropes attached to it.</summary>
    public VehicleWinches Ropes { get; private set; } = null!;

    /// <summary>Damage and repair of the vehicle.</summary>
    public VehicleHealth Health => field ??= new(this);

    public Exhausts Exhausts => field ??= new(this);

    /// <summary>The vehicle's measurements: its size, and the positions of its ends, which cameras and winch ropes need.</summary>
    public VehicleSize Size => field ??= new(this);

    public Drivetrain? drivetrain { get; private set; }
    public CarUpgrader? carUpgrader { get; private set; }
    public CarDamage? carDamage { get; private set; }
    public CarDynamics? carDynamics { get; private set; }
    public VariableCenterOfMass vCom { get; private set; } = null!;
    public RigidBody? myBody { get; private set; }
    public Axles? axles;
    public AttachmentManager? attachmentManager { get; private set; }

    // True if the computer drives the vehicle.
    public bool aiCar;

    /// <summary>Paint colour of a computer-driven rival; must be set before its first frame.</summary>
    public Color? AiColor;

    /// <summary>Whether the model's rear wheels steer without upgrades.</summary>
    bool hasStockRws => axles is { rearAxle.Spec.maxSteeringAngle: not 0 };

    /// <summary>True while an animation moves the vehicle instead of the physics.</summary>
    public bool animated;

    /// <summary>True if the engine is as loud inside as outside, because there are no side windows.</summary>
    public bool hasNoisyInterior { get; private set; }
    bool inited;
    public bool active { get; private set; } = true;
    public bool winchedOrWinching;
    public bool beingWinched => Ropes.IsHeld;
    public bool winchingSomeone;
    public bool inNoWinchZone;
    public bool inDerbyZone;

    /// <summary>True if the vehicle is shown plain black, whatever its build's colours are.</summary>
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
        vCom = Object.GetOrAdd<VariableCenterOfMass>();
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
                build.Soil(Chance.Effects.Range(0f, 1f));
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
