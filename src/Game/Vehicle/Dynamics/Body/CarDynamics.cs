namespace Vostrane.Game;

/// <summary>A vehicle's body: brings the set-up to its wheels, says who drives, and keeps the readouts.</summary>
[Order(-20)]
public partial class CarDynamics : Component
{
    // Other components of the vehicle.
    VehicleInfo? vehicleInfo;
    public RigidBody? body;
    Drivetrain? drivetrain;
    public Axles? axles;

    /// <summary>Controller that drives the vehicle.</summary>
    public CarController? carController { get; private set; }
    MobileCarController? mobileCarController;

    /// <summary>Marks the centre of mass; the body follows it.</summary>
    public GameObject? centerOfMass;

    // Settings of the vehicle's physics.
    public Controller controller;
    public float inertiaFactor = 1;

    /// <summary>Share of the load at the front.</summary>
    public float frontRearWeightRepartition = 0.5f;
    public float frontRearBrakeBalance = 0.65f;
    public float frontRearHandBrakeBalance;
    public bool enableForceFeedback;

    /// <summary>Kilograms per cubic metre.</summary>
    public float airDensity { get; private set; } = 1.2041f;
    public float camDistance = 4;
    public float camHeight = 4;
    public float camYaw { get; private set; }
    public float camPitch;
    float maxArbRate = 10000;
    float arbCoef = 1;

    /// <summary>The vehicle's own table of ground kinds.</summary>
    public MyPhysicMaterial[] physicMaterials { get; private set; } = new MyPhysicMaterial[4];

    /// <summary>The last centre of mass given explicitly; zero is none.</summary>
    public Vector3 wantedCOG;

    /// <summary>How much shorter than a fiftieth of a second a physics step is.</summary>
    public float fixedTimeStepScalar { get; private set; } = 1;
    float defaultDrag;
    float defaultAngularDrag;

    // Readouts.
    /// <summary>Metres per second along the nose, without its sign.</summary>
    public float velo { get; private set; }

    /// <summary>
    /// Speed along the nose with its sign, for cameras: it is set once all vehicles have had their frame.
    /// </summary>
    public float velcam { get; private set; }

    /// <summary>Metres since the last booking.</summary>
    float mileage;
    int frames;

    /// <summary>Seconds that the vehicle has been slow or in the air.</summary>
    public float timeWithoutMotion { get; private set; }
    Vector3 prevVelo;

    /// <summary>Acceleration in g, positive where the vehicle slows.</summary>
    Vector3 localAcceleration;
    public Vector3 smoothAcceleration { get; private set; }
    float normalForceF;
    float normalForceR;
    public float forceFeedback { get; private set; }
    float driftValue;

    /// <summary>Radians between the nose and the way the vehicle goes.</summary>
    public float driftAngle { get; private set; }
    public float driftDirection { get; private set; }
}
