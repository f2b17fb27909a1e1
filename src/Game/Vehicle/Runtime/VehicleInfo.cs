namespace Vostrane.Game;

/// <summary>A vehicle's root: where its parts find each other and its build, and what others ask about it.</summary>
[Order(-10)]
public partial class VehicleInfo : Component
{
    // Build data.
    public VehiclePreset? vehiclePreset;
    public VehicleDataContainer? vehicleDataContainer;
    public VehicleStats vehicleStats = new();

    public int aiId = -1;
    public string netGuid = "";

    // Links.
    public StartGame? startGame;
    public Drivetrain? drivetrain;
    public CarUpgrader? carUpgrader;
    public CarDamage? carDamage;
    public CarDynamics? carDynamics;
    public VariableCenterOfMass? vCom;
    public RigidBody? myBody;
    public Axles? axles;
    public AttachmentManager? attachmentManager;

    // Kind.
    public bool aiCar;
    public bool isBike;

    /// <summary>Built on another model's set-up; keeps its own mass.</summary>
    public bool isVariant;
    public bool variantEngineOverride;
    public DefaultAttachmentData.EngineTypes variantEngineType;
    public DefaultAttachmentData.ForcedInductionTypes variantUpgradedInductionType =
        DefaultAttachmentData.ForcedInductionTypes.Turbo;

    /// <summary>The model steers its rear wheels by itself.</summary>
    public bool hasStockRws;

    /// <summary>Moved by an animation; physics stays away.</summary>
    public bool animated;
    public bool hasDriver;
    GameObject? driver;

    /// <summary>Driven by someone else in a room.</summary>
    public bool otherPlayersCar;

    /// <summary>The copy in a room has received its build.</summary>
    public bool mpInited;
    public bool inited;
    public bool active = true;
    public bool winchedOrWinching;
    public bool beingWinched;
    public bool winchingSomeone;
    public bool inNoWinchZone;

    /// <summary>The body is one plain black.</summary>
    public bool permaBlack;

    // Work of other files, which may not be there.
    partial void CreateLooks();

    partial void StartLooks();

    partial void StartInRoom();

    protected override void OnCreated()
    {
        drivetrain = Get<Drivetrain>();
        carUpgrader = Get<CarUpgrader>();
        carDamage = Get<CarDamage>();
        carDynamics = Get<CarDynamics>();
        vCom = Get<VariableCenterOfMass>();
        myBody = Get<RigidBody>();
        axles = Get<Axles>();
        hlc = GetInChildren<HeadlightController>(true);
        attachmentManager = GetInChildren<AttachmentManager>(true);
        startGame = GameObject.FindByTag("CarCol")?.Get<StartGame>();
        StartVisibility();
        RememberBounds();
        SmoothUnderside();
        CreateLooks();
    }

    protected override void OnFirstFrame()
    {
        UpdateDamageMultiplier();
        if (aiCar)
            mechanicalDamageAllowed = true;
        if (myBody != null)
            previousAngularVelo = myBody!.AngularVelocity;
        StartLooks();
        if (Get<SoundController>() is { } sound)
            sound.Enabled = true;
        StartInRoom();
        if (GameStateManager.isMenu)
            StartRoutine(WaiterForRest());
        inited = true;
    }

    /// <summary>Somebody or something else drives it.</summary>
    public bool NotMyCar() => aiCar || MultiplayerManager.InRoom && otherPlayersCar;

    /// <summary>Its physics runs here.</summary>
    public bool MySim() => !MultiplayerManager.InRoom || !otherPlayersCar;

    /// <summary>The player drives it and did not just take it over.</summary>
    public bool MyCarMp() => !MultiplayerManager.InRoom || !otherPlayersCar;

    public bool MyCarMpOnlineOnly() => MultiplayerManager.InRoom && MyCarMp();

    public bool HasStartGame => startGame != null;

    /// <summary>Keys what is stored for this vehicle alone, such as its wraps.</summary>
    public int GetUniqueId()
    {
        if (!aiCar)
            return garageId;
        if (aiId < 0)
            aiId = Chance.Effects.Range(200, 1000);
        return aiId;
    }

    public void EnableDriver(bool enab)
    {
        if (!hasDriver)
            return;
        if (driver == null)
            driver = Object.Find("Driver Rig");
        if (driver != null)
            driver!.Active = enab;
    }

    protected override void OnDestroyed() => startGame = null;
}
