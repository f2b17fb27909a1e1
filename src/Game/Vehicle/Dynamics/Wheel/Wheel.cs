namespace Vostrane.Game;

/// <summary>
/// Wheel of a vehicle: its size, springs, brakes, tyre and state. In each physics step it gives its solver the inputs and
/// reads back the results; only the solver applies forces to the body.
/// </summary>
[Order(-30)]
public partial class Wheel : Component, IMassAffector
{
    /// <summary>Health of the wheel's spring, damper and hub.</summary>
    public WheelHealth Health { get; private set; }
    public WheelEffects Effects { get; private set; }

    public WheelMount Mount { get; private set; }
    public WheelGround Ground { get; private set; }
    public WheelMud Mud { get; private set; }
    public TyreGrip Grip { get; private set; }

    public Wheel()
    {
        (Health, Effects) = (new(this), new(this));
        (Mount, Ground, Mud, Grip) = (new(this), new(this), new(this), new(this));
    }

    public Contavo newContavo { get; private set; } = null!;
    public Drivetrain? drivetrain;
    public CarDynamics? cardynamics { get; private set; }
    public Axles? axles { get; private set; }
    public RigidBody? body { get; private set; }

    /// <summary>Root object of the vehicle.</summary>
    GameObject? trs;

    /// <summary>The visible wheel; it turns.</summary>
    public GameObject? model { get; private set; }
    public GameObject? caliperModel { get; private set; }
    Collider? caliperCol;
    public TireReference? tireRef { get; private set; }

    /// <summary>End of the drive shaft at the wheel's hub.</summary>
    public GameObject? myDriveshaftPos { get; private set; }

    /// <summary>Gives a new wheel its side and its visible model.</summary>
    public void PutOn(bool left, GameObject model) => (isLeft, this.model) = (left, model);

    /// <summary>Sets the model of the brake on the hub; null for none.</summary>
    public void HangBrake(GameObject? brake)
    {
        caliperModel = newContavo.wheel.nonRotatingVisual = brake;
        caliperCol = brake.Living()?.GetInChildren<Collider>();
        if (brake == null)
            myDriveshaftPos = null;
    }

    public void Wear(TireReference? tyre) => tireRef = tyre;

    /// <summary>
    /// Physics time from which the brake has a collider: shortly after the wheel has left soft mud, which would push a solid
    /// brake upwards.
    /// </summary>
    double brakeSolidFrom;

    public WheelPos wheelPos;
    public bool isLeft { get; private set; }

    /// <summary>Index among all wheels of the vehicle.</summary>
    public int thisWheelId;
    public bool isPowered;

    public bool aiCar { get; private set; }

    public bool isMenu { get; private set; }

    /// <summary>Traits of the running level, which say how its ground treats wheels.</summary>
    [field: NotCopied]
    public LevelTraits level { get; private set; } = null!;
    public bool notMyCar;

    /// <summary>
    /// Whether the wheel is fully simulated. Vehicles of other players and rivals skip details that nobody would notice.
    /// </summary>
    bool fullSim = true;
    bool partialSim = true;
    bool startDone;
    bool flaggedForDestruction;

    /// <summary>Size of rim and tyre, and the air in it.</summary>
    public WheelSpec Spec { get; private set; } = new();

    /// <summary>Axle that the wheel belongs to; it has the springs and the grip.</summary>
    public Axle axle = new();

    public float radius => Spec.radius;
    public float rimRadius => Spec.rimRadius;
    public float width => Spec.width;
    public float tireWidth => Spec.tireWidth;
    public bool dually => Spec.dually;
    public float suspensionTravel => axle.Spec.suspensionTravel;
    public float suspensionRate => axle.Spec.suspensionRate;
    public float tireRadius { get; private set; }
    float localScale = 1;

    /// <summary>Mass of the wheel in kilograms.</summary>
    public float mass { get; private set; } = 50;
    public float rotationalInertia { get; private set; }
    float radiusLoaded;
    public float maxSteeringAngle { get; private set; } = 33;
    public int upgradeLevel;

    /// <summary>Force of the anti-roll bar on this wheel, in newtons.</summary>
    public float antiRollBarForce;

    /// <summary>Drive torque and spin limit that the drivetrain gives the wheel in this step.</summary>
    WheelDrive drive;

    /// <summary>Steering angle of the wheel in degrees.</summary>
    float steerAngle;

    /// <summary>Torques in newton metres that slow the wheel: brakes and rolling resistance.</summary>
    public float BrakeTorque { get; private set; }
    public float DragTorque { get; private set; }

    /// <summary>
    /// How water and mud hold the wheel back. lostInWater is the fraction of the drive torque that is lost in water. mudHold
    /// is the force with which mud holds the wheel, in newtons per kilogram.
    /// </summary>
    public float lostInWater;
    public float mudHold;

    /// <summary>True while another vehicle carries this one; its wheels don't turn then.</summary>
    internal bool IsCarried => drivetrain!.isSlavedToAnotherVehicle;

    /// <summary>Everything that the solver needs for this physics step.</summary>
    public WheelInput Input =>
        new(
            drive,
            Grip.Hold,
            BrakeTorque,
            DragTorque,
            steerAngle,
            Mount.Lean,
            Mount.Offset,
            bumps.Depth,
            lostInWater,
            mudHold,
            drivetrain!.carController is { tankSteer: true },
            drivetrain.carController is { dragsTyres: true }
        );

    /// <summary>Sets the drive torque and spin limit for this physics step.</summary>
    public void Turn(in WheelDrive drive) => this.drive = drive;

    /// <summary>Sets the steering angle in degrees at full steering; below 0 the wheel steers against the front wheels.</summary>
    /// <param name="degrees">The angle.</param>
    /// <param name="fades">Whether the wheel steers less the faster the vehicle drives, and straight on at speed.</param>
    public void SteerUpTo(float degrees, bool fades = false) =>
        (maxSteeringAngle, steeringFades) = (degrees, fades);

    bool steeringFades;

    /// <summary>
    /// Speeds in metres a second between which rear wheels that steer against the front ones go back to straight ahead. With
    /// them a tall vehicle turns on the spot, but at speed its tail would overtake its nose.
    /// </summary>
    static readonly (float From, float To) fading = (4, 11);

    /// <summary>The steering angle in degrees at full steering and the present speed.</summary>
    public float SteeringLock =>
        steeringFades
            ? maxSteeringAngle
                * Maths.Clamp01((fading.To - cardynamics!.velo) / (fading.To - fading.From))
            : maxSteeringAngle;

    public float brake;
    public float handbrake;
    public float brakeFrictionTorque = 1500;
    public float handbrakeFrictionTorque;
    public float steering;
    float adjustedSteering;
    public float engineBrakeTorque { get; private set; }
    float lockingTorqueImpulse;
    float drivetrainInertia;

    /// <summary>Sets the torque in newton metres with which the engine brakes the wheel while the throttle is closed.</summary>
    public void BrakeByEngine(float torque) => engineBrakeTorque = torque;

    /// <summary>
    /// Sets how the drivetrain affects the wheel's spin: the impulse by which a locking differential pulls it towards the
    /// speed of the other wheels, and the inertia of the drivetrain's parts that turn with it.
    /// </summary>
    public void Couple(float lockingImpulse, float inertia) =>
        (lockingTorqueImpulse, drivetrainInertia) = (lockingImpulse, inertia);

    float totalRotationalInertia;
    float wheelFrictionTorque = 0.5f;
    float rollingResistanceTorque;
    float totalFrictionTorque;
    float totalFrictionTorqueImpulse;
    float frictionAngularDelta;
    float roadTorqueImpulse;
    public float wheelImpulse;

    /// <summary>
    /// Fraction of the drive torque that reaches this wheel, 0 to 1. It is below 1 only while a tracked vehicle steers by
    /// slowing one side.
    /// </summary>
    public float clutchForTankSteer = 1;

    /// <summary>True while the wheel gets no drive torque, so that nobody can drive off before a mission starts.</summary>
    public bool isSuspended;

    /// <summary>Spin of the wheel in radians per second, which the solver keeps.</summary>
    public float angularVelocity => newContavo.wheel.angularVelocity;

    /// <summary>Sets the wheel's spin at once, in radians per second.</summary>
    public void Spin(float radians) => newContavo.Spin(radians);

    public float openBias;
    public float lockedBias;

    // The wheel's contact with the ground in the last physics step: whether it touched the ground (onGroundDown), whether it
    // had just landed (justLanded), and where it touched (hitDown).
    public bool onGroundDown { get; private set; }
    public bool justLanded { get; private set; }
    bool lastIsGrounded;
    public Hit hitDown;
    public Vector3 pos { get; private set; }

    /// <summary>The vehicle's speed in km/h.</summary>
    public float velo;
    public Vector3 wheelVelo { get; private set; }
    public Vector3 groundNormal { get; private set; }

    /// <summary>Compression of the spring in metres.</summary>
    public float compression { get; private set; }
    int frames;
    float lastSlowCompression;
    public float dCompression { get; private set; }
    public float normalForce { get; private set; }
    public float slipRatio;
    public float slipVelo { get; private set; }
    public float wheelRoadVelo { get; private set; }
    public float wheelRoadVeloLat { get; private set; }
    public float absRoadVelo { get; private set; }
    public float wheelTireVelo { get; private set; }

    /// <summary>
    /// Self-aligning torque: how hard the road turns the wheel straight, in newton metres at the driver's hands.
    /// </summary>
    public float Mz;
    public float lateralSlip { get; private set; }
    public float idealSlipRatio;

    /// <summary>Position of the visible wheel in the world.</summary>
    public Vector3 modelPosition { get; private set; }

    public CarDynamics.SurfaceType surfaceType => Ground.Surface;
    public bool isDirty => Ground.IsDirty;
    public bool mudding => Mud.IsDeep;
    readonly GroundBumps bumps = new();

    /// <summary>Torque in newton metres with which water slows a wheel that turns in it.</summary>
    public float waterFriction;

    /// <summary>
    /// How much the tyre's side wall softens an impact on the rim, from 0 (a wall of 15 cm or less) to 1 (65 cm or more).
    /// </summary>
    public float sidewallCushionFactor => Maths.Clamp01(2 * (radius - rimRadius - 0.15f));

    float bias;

    /// <summary>Fraction of the drive torque that this wheel gets, 0 to 1.</summary>
    public float Bias
    {
        get => bias;
        set => bias = Maths.Clamp01(value);
    }

    public WaterDetectorWheel? waterDetector;

    /// <summary>
    /// Offset in metres from the wheel's hub to the end of the solid axle's beam. With portal axles the beam lies higher than
    /// the hubs, so the offset points upwards; otherwise it is zero.
    /// </summary>
    public Vector3 liveAxleOffset;
    public ScalableTire? myScalableTire;

    /// <summary>End of the axle's beam, in the space of the wheel's parent.</summary>
    public Vector3 Hub =>
        liveAxleOffset
        + (
            myDriveshaftPos != null
                ? Object.Parent!.InverseTransformPoint(myDriveshaftPos!.Position)
                : Object.LocalPosition + model!.LocalPosition / localScale
        );

    protected override void OnFrame() => Effects.CalcSkidSmoke();
}
