namespace Vostrane.Game;

/// <summary>
/// Connects a vehicle's physics body with its set-up file and with its driver (the player or the computer), and measures
/// speed, drift and similar values.
/// </summary>
[Order(-20)]
public partial class CarDynamics : Component
{
    VehicleInfo? vehicleInfo;
    public RigidBody? body;
    Drivetrain? drivetrain;
    public Axles? axles;

    /// <summary>The driver, either the player or the computer: the component that works the vehicle's pedals and steering.</summary>
    public CarController? carController { get; private set; }
    MobileCarController? mobileCarController;

    /// <summary>Object whose position is the vehicle's centre of mass.</summary>
    public GameObject? centerOfMass { get; private set; }

    public Controller controller { get; private set; }
    public float inertiaFactor { get; private set; } = 1;

    /// <summary>Fraction of the weight that the front axle carries, 0 to 1.</summary>
    public float frontRearWeightRepartition { get; private set; } = 0.5f;
    float frontRearBrakeBalance = 0.65f;
    float frontRearHandBrakeBalance;
    public bool enableForceFeedback { get; private set; }

    /// <summary>Density of the air in kilograms per cubic metre.</summary>
    public float airDensity { get; private set; } = 1.2041f;

    // Distance in metres of the chase camera behind the vehicle, and its height in metres. The third value, camPitch, is the
    // height in metres of the point that the camera looks at, relative to the camera's own.
    public float camDistance { get; private set; } = 4;
    public float camHeight { get; private set; } = 4;
    public float camPitch { get; private set; }
    float maxArbRate = 10000;
    float arbCoef = 1;

    /// <summary>Friction and other properties of each type of ground, for this vehicle.</summary>
    public MyPhysicMaterial[] physicMaterials { get; private set; } = new MyPhysicMaterial[4];

    /// <summary>
    /// Centre of mass that was last given to <see cref="SetCenterOfMass"/> or <see cref="PlanCenterOfMass"/>, in the body's
    /// space. Zero means that none was given yet.
    /// </summary>
    Vector3 wantedCOG;

    /// <summary>
    /// Factor that adapts values tuned for physics steps of a fiftieth of a second to the present length of a step.
    /// </summary>
    public float fixedTimeStepScalar { get; private set; } = 1;
    float defaultDrag;
    float defaultAngularDrag;

    /// <summary>Forward speed in metres per second, always positive.</summary>
    public float velo { get; private set; }

    /// <summary>
    /// Forward speed in metres per second, negative when reversing. It is updated after all vehicles have moved in a frame,
    /// for use by cameras.
    /// </summary>
    public float velcam { get; private set; }

    /// <summary>Metres driven since they were last added to the odometer.</summary>
    float mileage;
    int frames;

    /// <summary>
    /// Seconds for which the vehicle has been slower than 2 m/s or had no wheel on the ground. Missions use this to find out
    /// whether it is stuck.
    /// </summary>
    public float timeWithoutMotion { get; private set; }

    /// <summary>The places over which the vehicle has lately driven.</summary>
    [field: NotCopied]
    public DrivenWay Way { get; } = new();
    Vector3 prevVelo;

    /// <summary>Acceleration in g along the vehicle's axes, with reversed signs: z is positive while the vehicle brakes.</summary>
    Vector3 localAcceleration;
    public Vector3 smoothAcceleration { get; private set; }
    float normalForceF;
    float normalForceR;
    public float forceFeedback { get; private set; }
    float driftValue;

    /// <summary>Angle in radians between the vehicle's nose and its direction of movement.</summary>
    public float driftAngle { get; private set; }
    public float driftDirection { get; private set; }
}
