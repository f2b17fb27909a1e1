namespace Vostrane.Game;

/// <summary>
/// Wheel of a vehicle: its size, springs, brakes, tyre and state. It tells its ground contact solver what to do in each
/// physics step and takes back what came of it; all forces on the body come from the solver.
/// </summary>
[Order(-30)]
public partial class Wheel : Component, IMassAffector
{
    /// <summary>Damage to the wheel.</summary>
    public WheelHealth Health { get; private set; }
    public WheelEffects Effects { get; private set; }

    public Wheel() => (Health, Effects) = (new(this), new(this));

    // Other parts of the vehicle that the wheel works with.
    public Contavo newContavo { get; private set; } = null!;
    public Drivetrain? drivetrain;
    CarDynamics? cardynamics;
    public Axles? axles { get; private set; }
    public RigidBody? body { get; private set; }

    /// <summary>The vehicle's root.</summary>
    GameObject? trs;

    /// <summary>The visible wheel; it turns.</summary>
    public GameObject? model;
    public GameObject? caliperModel;
    public Collider? caliperCol;
    public TireReference? tireRef;

    /// <summary>The arm of a beam axle that the wheel hangs on.</summary>
    public GameObject? TTBArmRef;
    public bool reverseTTBRot;
    public float ttbAngleOffset;

    /// <summary>Hub end of the drive shaft.</summary>
    public GameObject? myDriveshaftPos;

    /// <summary>The material that counts as mud.</summary>
    public PhysicsMaterial? mudMaterial;

    /// <summary>Physics time from which on the brake is solid: soft mud would push it out of the ground.</summary>
    double brakeSolidFrom;

    // Place and role on the vehicle.
    public WheelPos wheelPos;
    public bool isLeft;

    /// <summary>Index among all wheels of the vehicle.</summary>
    public int thisWheelId;
    public bool isPowered;
    public bool isLiveAxle;
    public bool isTTB;

    public bool aiCar { get; private set; }

    /// <summary>Race tracker of a rival.</summary>
    CarTracker? tracker;
    public bool isMenu { get; private set; }

    /// <summary>Traits of the running level, which say how its ground treats wheels.</summary>
    [field: NotCopied]
    public LevelTraits level { get; private set; } = null!;
    public bool notMyCar;

    /// <summary>Full simulation; vehicles of other players and rivals leave out what nobody would notice.</summary>
    bool fullSim = true;
    bool partialSim = true;
    bool startDone;
    bool flaggedForDestruction;

    /// <summary>Size of rim and tyre, and the air in it.</summary>
    public WheelSpec Spec { get; private set; } = new();

    /// <summary>Axle that the wheel is on, whose springs and grip it has.</summary>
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

    /// <summary>Kilograms.</summary>
    public float mass { get; private set; } = 50;
    public float rotationalInertia { get; private set; }
    float radiusLoaded;
    public bool tirePuncture { get; private set; }
    float widthGripMult = 1;
    public float maxSteeringAngle { get; private set; } = 33;
    public int upgradeLevel;

    /// <summary>Newtons.</summary>
    public float antiRollBarForce;

    /// <summary>Drive torque and spin limit that the drivetrain gives the wheel in this step.</summary>
    WheelDrive drive;

    /// <summary>How the tyre holds where it stands.</summary>
    public TyreHold Hold { get; private set; } = TyreHold.Usual;

    // Angles in degrees, as the axle and the steering hold the wheel; metres that it stands aside.
    float steerAngle;
    float lean;
    float rimOffset;

    /// <summary>Brake and rolling resistance in newton metres, as the wheel feels them.</summary>
    public float BrakeTorque { get; private set; }
    public float DragTorque { get; private set; }

    /// <summary>Share of the drive that water takes, and the mud's hold in newtons for each kilogram.</summary>
    public float lostInWater;
    public float mudHold;

    /// <summary>Another vehicle carries this one, and nothing turns.</summary>
    internal bool IsCarried => drivetrain!.isSlavedToAnotherVehicle;

    /// <summary>All that the solver has to know for this step.</summary>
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

    /// <summary>Takes what the drivetrain does to the wheel in this step.</summary>
    public void Turn(in WheelDrive drive) => this.drive = drive;

    /// <summary>Sets how far the wheel turns at full steering, in degrees; below 0 it turns against the front wheels.</summary>
    public void SteerUpTo(float degrees) => maxSteeringAngle = degrees;

    // Brakes, drive and spin.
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

    /// <summary>Share of the drivetrain that reaches the wheel while tracks steer.</summary>
    public float clutchForTankSteer = 1;

    /// <summary>The wheel is held before a start, and gets no drive.</summary>
    public bool isSuspended;

    /// <summary>Radians per second; the solver turns the wheel.</summary>
    public float angularVelocity
    {
        get => newContavo.wheel.angularVelocity;
        set => newContavo.wheel.angularVelocity = value;
    }
    public float openBias;
    public float lockedBias;

    // Contact with the ground in the last step.
    public bool onGroundDown { get; private set; }
    public bool justLanded { get; private set; }
    bool lastIsGrounded;
    public Hit hitDown;
    public Vector3 pos { get; private set; }

    /// <summary>The vehicle's speed in km/h.</summary>
    public float velo;
    public Vector3 wheelVelo { get; private set; }
    public Vector3 groundNormal { get; private set; }

    /// <summary>Metres.</summary>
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

    // Ground and grip.
    PhysicsMaterial? physicMaterial;
    PhysicsMaterial? oldPhysMat;
    int roadForceFrames;
    int lastPhysMatId = -1;
    public CarDynamics.SurfaceType surfaceType { get; private set; }
    public bool isDirty { get; private set; }
    public bool isSkidSmoke { get; private set; } = true;
    public bool isSkidMark { get; private set; } = true;

    /// <summary>Forward grip that a stuck rival is lent; null for the axle's own.</summary>
    public float? lentGrip;
    public float forwardGripFactor => lentGrip ?? axle.Spec.forwardGripFactor;
    TyreAir air = new(1, 1, 1);
    readonly GroundBumps bumps = new();

    public float gripVelo;
    float gripVeloMult = 1;

    /// <summary>Newton metres that water takes from a wheel that paddles in it.</summary>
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
    /// Softening of a blow on the rim by the tyre: nothing up to a side of 10 cm, all of it from 43 cm on.
    /// </summary>
    public float sidewallCushionFactor => Maths.Clamp01(2 * (radius - rimRadius - 0.15f));

    float bias;

    /// <summary>Share of the drive that this wheel gets, 0 to 1.</summary>
    public float Bias
    {
        get => bias;
        set => bias = Maths.Clamp01(value);
    }

    public WaterDetectorWheel? waterDetector;

    protected override void OnFrame() => Effects.CalcSkidSmoke();
}
