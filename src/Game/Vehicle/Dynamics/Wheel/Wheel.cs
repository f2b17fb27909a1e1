namespace Vostrane.Game;

/// <summary>
/// One wheel of a vehicle: its size, springs, brakes, tyre and state. It tells its ground contact solver what to do in
/// each physics step and takes back what came of it; all forces on the body come from the solver.
/// </summary>
[Order(-30)]
public partial class Wheel : Component, IMassAffector
{
    // Links.
    public Contavo newContavo = null!;
    public Drivetrain? drivetrain;
    CarDynamics? cardynamics;
    Axles? axles;
    public RigidBody? body;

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

    /// <summary>Where the drive shaft meets the hub.</summary>
    public GameObject? myDriveshaftPos;

    /// <summary>The material that counts as mud.</summary>
    public PhysicsMaterial? mudMaterial;

    /// <summary>The wheel that lies about after this one broke off.</summary>
    public GameObject? brokenWheel;
    bool colEnabled = true;

    // What it is.
    public WheelPos wheelPos;
    public bool isLeft;

    /// <summary>Place among all wheels of the vehicle.</summary>
    public int thisWheelId;
    public bool isPowered;
    public bool isLiveAxle;
    public bool isTTB;

    /// <summary>Two tyres side by side.</summary>
    public bool dually;
    public bool hasBeadlock;
    bool aiCar;

    /// <summary>Of a rival in a race.</summary>
    CarTracker? tracker;
    bool isMenu;

    /// <summary>How the ground here treats wheels.</summary>
    [NotCopied]
    LevelTraits level = null!;
    public bool notMyCar;

    /// <summary>Vehicles of other players and rivals leave out what nobody would notice.</summary>
    bool fullSim = true;
    bool partialSim = true;
    bool startDone;
    public bool hasNewWheel;
    bool flaggedForDestruction;

    // Size in metres, mass in kilograms, springs.
    public float radius = 0.34f;
    public float rimRadius;
    public float width = 0.2f;
    public float tireWidth = 0.2f;
    float sidewallHeight;
    public float tireRadius;
    public float halfWidth;
    float localScale = 1;
    public float mass = 50;
    public float rotationalInertia;
    float radiusLoaded;
    public bool tirePuncture;
    float widthGripMult = 1;
    public float wheelSizeTorqueMult = 1;
    public float suspensionTravel = 0.2f;

    /// <summary>Twice the spring's force at full compression.</summary>
    public float suspensionRate = 20000;
    public float defaultSuspensionRate;
    public float bumpRate = 4000;
    public float reboundRate = 4000;
    public float fastBumpFactor = 0.3f;
    public float fastReboundFactor = 0.3f;
    public float camber;
    public float deltaCamber;
    public float maxSteeringAngle = 33;
    public float pressure;
    public float optimalPressure;

    /// <summary>0 flat, 1 full.</summary>
    public float fakePressureMult = 1;
    public int upgradeLevel;
    public bool antiRollEnabled = true;

    /// <summary>Newtons.</summary>
    public float antiRollBarForce;

    // Brakes, drive and spin.
    public float brake;
    public float handbrake;
    public float brakeFrictionTorque = 1500;
    public float handbrakeFrictionTorque;
    public float steering;
    float adjustedSteering;
    float steeringError;
    public float engineBrakeTorque;
    public float lockedDiffBrakeTorque;
    public float lockingTorqueImpulse;
    public float drivetrainInertia;
    float totalRotationalInertia;
    float wheelFrictionTorque = 0.5f;
    float rollingFrictionCoefficient = 0.018f;
    float rollingResistanceTorque;
    float rollingResistanceMult = 1;
    float totalFrictionTorque;
    float totalFrictionTorqueImpulse;
    float frictionAngularDelta;
    float roadTorqueImpulse;
    public float wheelImpulse;

    /// <summary>How much of the drivetrain reaches the wheel while tracks steer.</summary>
    public float clutchForTankSteer = 1;

    /// <summary>Held before a start: it gets no drive.</summary>
    public bool isSuspended;

    /// <summary>Radians per second; the solver turns the wheel.</summary>
    public float angularVelocity
    {
        get => newContavo.wheel.angularVelocity;
        set => newContavo.wheel.angularVelocity = value;
    }
    public float openBias;
    public float lockedBias;

    // Contact.
    public bool onGroundDown;
    public bool justLanded;
    bool lastIsGrounded;
    public Hit hitDown;
    public Vector3 pos;

    /// <summary>The vehicle's speed in km/h.</summary>
    float velo;
    Vector3 wheelVelo;
    public Vector3 groundNormal;

    /// <summary>Metres.</summary>
    public float compression;
    int frames;
    float lastSlowCompression;
    public float dCompression;
    public float normalForce;
    public float slipRatio;
    public float slipVelo;
    float slipVeloSmoke;
    public float wheelRoadVelo;
    public float wheelRoadVeloLat;
    public float absRoadVelo;
    public float wheelTireVelo;
    public float Fx;
    public float Fy;

    /// <summary>How hard the road turns it straight, in newton metres at the driver's hands.</summary>
    public float Mz;
    public float slipAngle;
    public float longitudinalSlip;
    public float lateralSlip;
    public float idealSlipRatio;
    public float idealSlipAngle;
    int lastSkid = -1;

    /// <summary>Where the visible wheel is in the world.</summary>
    public Vector3 modelPosition;

    // Ground and grip.
    PhysicsMaterial? physicMaterial;
    PhysicsMaterial? oldPhysMat;
    int roadForceFrames;
    int lastPhysMatId = -1;
    public CarDynamics.SurfaceType surfaceType;
    public bool isDirty;
    public bool isSkidSmoke = true;
    public bool isSkidMark = true;
    public float gripMaterial = 1;
    public float forwardGripFactor = 1;
    public float sidewaysGripFactor = 1;
    public float forwardGripMult = 1;
    public float sidewaysGripMult = 1;
    float deflationMult;

    /// <summary>What the handling help saw of the slide; only kept.</summary>
    public float gripSlip;

    public float gripVelo;
    float gripVeloMult = 1;

    /// <summary>Newton metres that water takes from a wheel that paddles in it.</summary>
    public float waterFriction;
    public float submersionGripMult = 1;

    /// <summary>Mud in the tread, 0 to 1.1.</summary>
    public float muddiness;
    public bool mudding;
    bool dragAdded;
    public float mudMult = 1;
    float dirtyMult = 1.1f;
    float tireDeflectionMult = 1;

    // Damage.
    public float springHealth = 1;
    public float damperHealth = 1;
    public float steeringHealth = 1;
    public float hubHealth = 1;
    float defaultWheelHealth = 1;
    public float defaultSuspensionHealth = 1;
    public float defaultHubHealth = 1;
    public bool isBroken;
    public bool rimScraping;

    /// <summary>How much the tyre softens a blow on the rim: nothing up to a side of 10 cm, all of it from 43 cm on.</summary>
    public float sidewallCushionFactor => Maths.Clamp01(2 * (radius - rimRadius - 0.15f));
    bool isSnowy;

    float bias;

    /// <summary>This wheel's part of the drive, 0 to 1.</summary>
    public float Bias
    {
        get => bias;
        set => bias = Maths.Clamp01(value);
    }
}
