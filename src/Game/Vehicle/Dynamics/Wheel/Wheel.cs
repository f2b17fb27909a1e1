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

    public Wheel() => (Health, Effects) = (new(this), new(this));

    public Contavo newContavo { get; private set; } = null!;
    public Drivetrain? drivetrain;
    CarDynamics? cardynamics;
    public Axles? axles { get; private set; }
    public RigidBody? body { get; private set; }

    /// <summary>Root object of the vehicle.</summary>
    GameObject? trs;

    /// <summary>The visible wheel; it turns.</summary>
    public GameObject? model;
    public GameObject? caliperModel;
    public Collider? caliperCol;
    public TireReference? tireRef;

    /// <summary>Arm of the split-beam axle that the wheel is attached to.</summary>
    public GameObject? TTBArmRef;
    public bool reverseTTBRot;
    public float ttbAngleOffset;

    /// <summary>End of the drive shaft at the wheel's hub.</summary>
    public GameObject? myDriveshaftPos;

    /// <summary>The material that counts as mud.</summary>
    public PhysicsMaterial? mudMaterial;

    /// <summary>Physics time from which the brake has a collider. Before that, soft mud would push it out of the ground.</summary>
    double brakeSolidFrom;

    public WheelPos wheelPos;
    public bool isLeft;

    /// <summary>Index among all wheels of the vehicle.</summary>
    public int thisWheelId;
    public bool isPowered;
    public bool isLiveAxle;
    public bool isTTB;

    public bool aiCar { get; private set; }

    /// <summary>Race tracker of the computer-driven rival that the wheel belongs to; null on other vehicles.</summary>
    CarTracker? tracker;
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
    float camber => isLeft ? axle.Spec.camber : -axle.Spec.camber;
    public float tireRadius { get; private set; }
    float localScale = 1;

    /// <summary>Mass of the wheel in kilograms.</summary>
    public float mass { get; private set; } = 50;
    public float rotationalInertia { get; private set; }
    float radiusLoaded;
    float widthGripMult = 1;
    public float maxSteeringAngle { get; private set; } = 33;
    public int upgradeLevel;

    /// <summary>Force of the anti-roll bar on this wheel, in newtons.</summary>
    public float antiRollBarForce;

    /// <summary>Drive torque and spin limit that the drivetrain gives the wheel in this step.</summary>
    WheelDrive drive;

    /// <summary>How the tyre grips the ground that it stands on now.</summary>
    public TyreHold Hold { get; private set; } = TyreHold.Usual;

    // Angles of the wheel in degrees, set by axle and steering, and its sideways offset in metres.
    float steerAngle;
    float lean;
    float rimOffset;

    /// <summary>Torques in newton metres that slow the wheel: brakes and rolling resistance.</summary>
    public float BrakeTorque { get; private set; }
    public float DragTorque { get; private set; }

    /// <summary>
    /// Effects of water and mud: the fraction of the drive torque that is lost in water, and the holding force of mud in
    /// newtons per kilogram.
    /// </summary>
    public float lostInWater;
    public float mudHold;

    /// <summary>True while another vehicle carries this one; its wheels don't turn then.</summary>
    internal bool IsCarried => drivetrain!.isSlavedToAnotherVehicle;

    /// <summary>Everything that the solver needs for this physics step.</summary>
    public WheelInput Input =>
        new(
            drive,
            Hold,
            BrakeTorque,
            DragTorque,
            steerAngle,
            lean,
            rimOffset,
            bumps.Depth,
            lostInWater,
            mudHold,
            drivetrain!.carController is { tankSteer: true }
        );

    /// <summary>Sets the drive torque and spin limit for this physics step.</summary>
    public void Turn(in WheelDrive drive) => this.drive = drive;

    /// <summary>Sets the steering angle in degrees at full steering; below 0 the wheel steers against the front wheels.</summary>
    public void SteerUpTo(float degrees) => maxSteeringAngle = degrees;

    public float brake;
    public float handbrake;
    public float brakeFrictionTorque = 1500;
    public float handbrakeFrictionTorque;
    public float steering;
    float adjustedSteering;
    public float engineBrakeTorque;
    public float lockingTorqueImpulse;
    public float drivetrainInertia;
    float totalRotationalInertia;
    float wheelFrictionTorque = 0.5f;
    float rollingFrictionCoefficient = 0.018f;
    float rollingResistanceTorque;
    float totalFrictionTorque;
    float totalFrictionTorqueImpulse;
    float frictionAngularDelta;
    float roadTorqueImpulse;
    public float wheelImpulse;

    /// <summary>Fraction of the drive torque that reaches the wheel while a tracked vehicle steers.</summary>
    public float clutchForTankSteer = 1;

    /// <summary>True while the wheel gets no drive torque, so that nobody can drive off before a mission starts.</summary>
    public bool isSuspended;

    /// <summary>Spin of the wheel in radians per second, which the solver keeps.</summary>
    public float angularVelocity
    {
        get => newContavo.wheel.angularVelocity;
        set => newContavo.wheel.angularVelocity = value;
    }
    public float openBias;
    public float lockedBias;

    // Contact with the ground in the last physics step: whether there was any, whether the wheel has just landed, and where.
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

    PhysicsMaterial? physicMaterial;
    PhysicsMaterial? oldPhysMat;
    int roadForceFrames;
    int lastPhysMatId = -1;
    public CarDynamics.SurfaceType surfaceType { get; private set; }
    public bool isDirty { get; private set; }
    public bool isSkidSmoke { get; private set; } = true;
    public bool isSkidMark { get; private set; } = true;

    /// <summary>Forward grip that replaces the axle's own while a rival is stuck, to free it; null otherwise.</summary>
    public float? lentGrip;
    public float forwardGripFactor => lentGrip ?? axle.Spec.forwardGripFactor;
    TyreAir air = new(1, 1, 1);
    readonly GroundBumps bumps = new();

    public float gripVelo;
    float gripVeloMult = 1;

    /// <summary>Torque in newton metres with which water slows a wheel that turns in it.</summary>
    public float waterFriction;
    public float submersionGripMult = 1;

    /// <summary>Mud in the tread, 0 to 1.1.</summary>
    public float muddiness;
    public bool mudding { get; private set; }
    bool dragAdded;
    public float mudMult = 1;
    float dirtyMult = 1.1f;
    float tireDeflectionMult = 1;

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

    protected override void OnFrame() => Effects.CalcSkidSmoke();
}
