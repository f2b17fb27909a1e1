namespace Vostrane.Game;

/// <summary>A vehicle's root: links to its parts, and what others ask about it.</summary>
[Order(-10)]
public partial class VehicleInfo : Component
{
    /// <summary>The live build.</summary>
    public VehiclePreset? vehiclePreset;
    public VehicleDataContainer? vehicleDataContainer;
    public StartGame? startGame;
    public Drivetrain? drivetrain;
    public CarUpgrader? carUpgrader;
    public CarDamage? carDamage;
    public VariableCenterOfMass? vCom;
    public RigidBody? myBody;

    public bool aiCar;
    public bool isBike;

    /// <summary>Built on another model's set-up; keeps its own mass.</summary>
    public bool isVariant;

    /// <summary>Moved by an animation; physics stays away.</summary>
    public bool animated;

    /// <summary>Driven by someone else in a room.</summary>
    public bool otherPlayersCar;

    /// <summary>The copy in a room has received its build.</summary>
    public bool mpInited;
    public bool spawning;
    public bool painting;
    public bool addingTempCols;
    public bool visible = true;
    public bool active = true;
    public bool winchedOrWinching;
    public bool beingWinched;
    public bool winchingSomeone;
    public bool inNoWinchZone;

    /// <summary>Metres per second.</summary>
    public float velocityMagnitude;

    /// <summary>Metres to the camera.</summary>
    public float camDistance;

    protected override void OnCreated()
    {
        drivetrain = Get<Drivetrain>();
        carUpgrader = Get<CarUpgrader>();
        carDamage = Get<CarDamage>();
        vCom = Get<VariableCenterOfMass>();
        myBody = Get<RigidBody>();
        startGame = GameObject.FindByTag("CarCol")?.Get<StartGame>();
    }

    protected override void OnPhysicsStep()
    {
        if (myBody != null)
            velocityMagnitude = myBody!.Velocity.Length();
    }

    /// <summary>Whether this player drives it.</summary>
    public bool MyCarMp() => !MultiplayerManager.InRoom || !otherPlayersCar;

    public bool NotMyCar() => aiCar || MultiplayerManager.InRoom && otherPlayersCar;
}
