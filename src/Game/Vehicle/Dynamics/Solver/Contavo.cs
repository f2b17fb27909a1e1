namespace Vostrane.Game;

/// <summary>
/// Ground contact of one wheel: finds the ground, springs and damps, pushes a sunken wheel out, places the wheel and
/// lets the tyre push the body. It runs last in a physics step, so that all inputs of the step act in it.
/// </summary>
[Order(100)]
public partial class Contavo : WheelInterface
{
    // Records.
    public Spring spring = new();
    public Damper damper = new();
    public ContavoWheel wheel = new();
    public Friction sideFriction = new();
    public Friction forwardFriction = new();
    public WheelHit wheelHit;
    public FrictionPreset activeFrictionPreset = null!;

    // Links.
    public RigidBody? targetRigidbody;
    public Wheel? oldWheel;
    GroundDetectionBase? _groundDetection;
    ContavoManager? _contavoManager;

    // Written by others before the step. Torques in newton metres, angles in degrees.
    public float motorTorque;
    public float brakeTorque;
    public float dragTorque;
    public float steerAngle;
    public float camber;

    /// <summary>Radians per second that the gear allows.</summary>
    public float maxAngularVeloInGear;
    public bool asphalt;
    public float terrainHardness = 1;
    public float mudLerpFactor = 0.2f;

    /// <summary>The part of the drive that is lost in water.</summary>
    public float submersionTorqueEffect;

    /// <summary>What deep mud holds back, in newtons for each kilogram on the wheel; a stronger push gets through.</summary>
    public float mudHold;

    /// <summary>Metres that the wheel stands to the side of the solver.</summary>
    public float rimOffset;
    public float pressureDeflationMult;
    public float sideWallHeight;

    /// <summary>The wheel is fixed in the middle of its travel.</summary>
    public bool noSprings;
    float _damage;

    // Kept here for the game's wheel and others.
    public bool lowGear;
    public float forcedAngularVelocity;
    public bool axleBeached;
    public float distanceThresholdMult;
    public float mudLerpFactorSlowest = 0.33f;
    float rollingResistanceTorque = 30;
    float forceApplicationPointDistance = 0.05f;

    // Settings.
    /// <summary>Newtons.</summary>
    float loadRating = 5400;

    /// <summary>The part of the drive force that lifts or squats the body.</summary>
    public float antiSquat;
    public float frictionCircleStrength = 1;
    public float frictionCircleShape = 1.4f;

    /// <summary>Spring lengths per second by which a wheel may drop.</summary>
    public float suspensionExtensionSpeedCoeff = 1.5f;
    float damageMaxWobbleAngle = 9;

    /// <summary>The part of the wheel's forces that a body under it feels.</summary>
    float otherBodyForceScale = 1;
    float loadContribution = 0.25f;
    public uint layerMask = 1;
    public int meshColliderLayer = Layers.Vehicle;
    bool _autoSimulate = true;
    public float depenetrationSpring = 1;
    public float depenetrationDamping = 1;
    float leanForceMult = 1.7f;

    // Results.
    public bool _isGrounded;
    public float load;
    public float counterTorque;

    /// <summary>Newtons that the tyre can pass on along its way.</summary>
    public float traction;
    float _motorForce;
    public float _combinedWheelForce;
    public float _inertia;
    Vector3 _hitLocalPoint;
    Vector3 _hitContactVelocity;
    Vector3 _hitSurfaceVelocity;
    public Vector3 _hitForwardDirection;
    Vector3 _hitSidewaysDirection;
    public RigidBody? _hitRigidbody;
    public bool _hasHitARigidbody;
    Vector3 _frictionForce;
    Vector3 _suspensionForce;
    bool _initialized;
    float _dt;
    Vector3 _transformPosition;
    Quaternion _transformRotation = Quaternion.Identity;
    Vector3 _transformUp = Vector3.UnitY;
    float _smoothedLocalGroundedY;

    /// <summary>How far the wheel's centre has risen past the top of its travel.</summary>
    float _bottomOutDistance;
    float _penetration;

    /// <summary>Physics time of the last damage.</summary>
    double lastDamageTime;
    float depenetrationF;
    float normalMult;
    float sideNormalMult;
    bool _lowSpeedReferenceIsSet;
    Vector3 _lowSpeedReferencePosition;
    float absForwardSpeed;
    float leanForce;
    float distanceFromGround;

    /// <summary>Where the tyre's force acts on the body.</summary>
    public Vector3 forcePosition;

    protected override void OnCreated()
    {
        if (targetRigidbody == null)
            targetRigidbody = GetInParents<RigidBody>();
        oldWheel = Get<Wheel>();
    }

    protected override void OnEnabled() => RegisterWithContavoManager();

    protected override void OnDisabled() => DeregisterWithContavoManager();

    protected override void OnPhysicsStep()
    {
        if (_autoSimulate)
            Step();
    }

    void FindOrAddContavoManager()
    {
        if (_contavoManager != null)
            return;
        _contavoManager =
            GetInParents<ContavoManager>(true)
            ?? targetRigidbody.Living()?.Object.Add<ContavoManager>();
    }

    void RegisterWithContavoManager()
    {
        FindOrAddContavoManager();
        if (_contavoManager != null)
            _contavoManager!.Register(this);
    }

    void DeregisterWithContavoManager()
    {
        FindOrAddContavoManager();
        if (_contavoManager != null)
            _contavoManager!.Deregister(this);
    }

    /// <summary>Once, after the game's wheel has set the values; until then the solver does nothing.</summary>
    public void Initialize()
    {
        if (_initialized)
            return;
        FindOrAddContavoManager();
        _dt = Clock.FixedStep;
        SetRuntimeDefaults(false);
        wheel.Initialize(this);
        if (spring.maxLength > 0)
            spring.length = -Object.InverseTransformPoint(wheel.visual!.Position).Y;
        _groundDetection = Get<GroundDetectionBase>() ?? Object.Add<StandardGroundDetection>();
        wheelHit = default;
        loadRating = targetRigidbody!.Mass * 30 / Math.Max(1, _contavoManager!._wheelCount);
        wheel.angularVelocity = 0;
        _initialized = true;
    }

    /// <summary>Creates what is missing; with reset, everything anew.</summary>
    void SetRuntimeDefaults(bool reset)
    {
        if (targetRigidbody == null)
            targetRigidbody = GetInParents<RigidBody>();
        if (reset)
        {
            (wheel, spring, damper) = (new(), new(), new());
            (forwardFriction, sideFriction) = (new(), new());
        }
        if (activeFrictionPreset is null || reset)
            activeFrictionPreset = FrictionPresets.Default;
        if (spring.forceCurve is not { Keys.Length: > 0 } || reset)
            spring.forceCurve = Curve.Linear(0, 0, 1, 1);
    }
}
