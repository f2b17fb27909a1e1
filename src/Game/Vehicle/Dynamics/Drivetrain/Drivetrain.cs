namespace Vostrane.Game;

/// <summary>Engine, clutch, gearbox and differentials of a vehicle.</summary>
[Order(-40)]
public partial class Drivetrain : Component
{
    public StartGame? startGame;
    public CarUpgrader? carUpgrader;
    public VehicleInfo? vehicleInfo;
    public RigidBody? body;
    public CarController? carController;
    public Setup? setup;
    public Axles? axles;
    public Clutch? clutch;

    // Read by the wheels and their solvers.
    public Transmissions transmission;
    public Wheel[] poweredWheels = [];

    /// <summary>Torque for each driven wheel, written by the wheels.</summary>
    public float[] rollingResistances = [];
    public float throttle;
    public float ratio;
    public bool lowGearEngaged;

    /// <summary>Metres per second along the nose, and its size.</summary>
    public float signedVelo;
    public float velo;

    /// <summary>Mean of the driven wheels, radians per second.</summary>
    public float averageWheelsAngularVelo;
    public float avgPoweredWheelForwardSpeed;
    public float avgPoweredWheelDragTorque;
    public float avgPoweredWheelBrakeTorque;

    /// <summary>The part of all wheels that touch ground.</summary>
    public float onGroundFraction = 1;
    public float aiPerfMult = 1;

    /// <summary>Carried by another vehicle.</summary>
    public bool isSlavedToAnotherVehicle;

    /// <summary>Clears what a broken number may have reached.</summary>
    public void ResetDrivetrain() { }

    public bool AnyOnGround() => false;
}
