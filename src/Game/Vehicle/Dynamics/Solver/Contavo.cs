namespace Vostrane.Game;

/// <summary>
/// Ground contact of one wheel: finds the ground, springs and damps, pushes a sunken wheel out, places the wheel and
/// lets the tyre push the body. It runs last in a physics step, so that all inputs of the step act in it. Spin and torque
/// of the wheel are here and nowhere else.
/// </summary>
[Order(100)]
public partial class Contavo : Component
{
    public Spring spring = new();
    public Damper damper = new();
    public ContavoWheel wheel = new();
    public Friction sideFriction = new();
    public Friction forwardFriction = new();
    public WheelHit wheelHit;

    /// <summary>Game wheel on the same object, which is told of blows.</summary>
    public Wheel? oldWheel;
    public RigidBody? targetRigidbody;
    VehicleInfo vehicle = null!;
    GroundDetectionBase? _groundDetection;
    ContavoManager? _contavoManager;

    /// <summary>Torques, angles and friction that the wheel hands over in this step.</summary>
    WheelInput input;
    public float steerAngle => input.SteerAngle;
    public float pressureDeflationMult;
    public float sideWallHeight;

    float _damage;

    /// <summary>0 whole, 1 ruined.</summary>
    public float Damage
    {
        get => _damage;
        set => _damage = Maths.Clamp01(value);
    }

    // Settings.
    /// <summary>Newtons.</summary>
    float loadRating = 5400;

    /// <summary>Share of the drive force that lifts or squats the body.</summary>
    public float antiSquat;

    /// <summary>Spring lengths per second by which a wheel may drop.</summary>
    public float suspensionExtensionSpeedCoeff = 1.5f;

    /// <summary>Reaction force: a body under the wheel feels half of the wheel's forces.</summary>
    public bool applyForceToOthers = true;
    public uint layerMask = 1;
    public float depenetrationSpring = 1;
    public float depenetrationDamping = 1;

    // Results of the last physics step.
    public bool isGrounded { get; private set; }

    /// <summary>Newtons on spring and damper.</summary>
    public float load { get; private set; }

    /// <summary>Newtons that the tyre can pass on along its way.</summary>
    public float traction { get; private set; }

    /// <summary>Velocity of the body at the contact, relative to what lies there.</summary>
    public Vector3 pointVelocity { get; private set; }
    public Vector3 hitForwardDirection { get; private set; }

    /// <summary>The body under the wheel.</summary>
    public RigidBody? hitRigidbody { get; private set; }

    /// <summary>Point of the body at which the tyre's force acts.</summary>
    public Vector3 forcePosition { get; private set; }

    /// <summary>The contact, or the wheel's middle in the air, in the space of the wheel's object.</summary>
    public Vector3 foot => isGrounded ? _hitLocalPoint : wheel.visualLocalPosition;

    Vector3 _hitLocalPoint;
    Vector3 _hitSidewaysDirection;
    Vector3 _frictionForce;
    Vector3 _suspensionForce;
    bool _initialized;
    float _dt;
    int _lookedInStep = -1;
    Vector3 _transformPosition;
    Quaternion _transformRotation = Quaternion.Identity;
    Vector3 _transformUp = Vector3.UnitY;
    float _smoothedLocalGroundedY;

    /// <summary>Metres that the wheel's centre has risen past the top of its travel.</summary>
    float _bottomOutDistance;
    float _penetration;

    /// <summary>Physics time of the last damage.</summary>
    double lastDamageTime;
    float depenetrationF;

    /// <summary>Resting place of a standing wheel, which holds it against creeping.</summary>
    Vector3? _lowSpeedReferencePosition;

    protected override void OnCreated()
    {
        if (targetRigidbody == null)
            targetRigidbody = GetInParents<RigidBody>();
        oldWheel = Get<Wheel>();
    }

    protected override void OnEnabled()
    {
        FindOrAddContavoManager();
        if (_contavoManager != null)
            _contavoManager!.Register(this);
    }

    protected override void OnDisabled()
    {
        if (_contavoManager != null)
            _contavoManager!.Deregister(this);
    }

    void FindOrAddContavoManager()
    {
        if (_contavoManager == null)
            _contavoManager =
                GetInParents<ContavoManager>(true)
                ?? targetRigidbody.Living()?.Object.Add<ContavoManager>();
    }

    /// <summary>Takes the springs of the wheel's axle, and the size and air of the wheel.</summary>
    public void Fit(AxleSpec axle, WheelSpec size, float mass)
    {
        float bodyMass = targetRigidbody!.Mass;
        float heavy = bodyMass / 5000;
        depenetrationDamping = 0.95f - Math.Clamp(heavy, 0.25f, 0.66f);
        depenetrationSpring = 0.65f - Math.Clamp(heavy, 0.25f, 0.6f);
        antiSquat = 0.25f;
        sideWallHeight = size.radius - size.rimRadius;
        // Clamped to its rim, a tyre can do with less air, and gives way more.
        pressureDeflationMult = Maths.Clamp01(
            (1 - size.fakePressureMult) * sideWallHeight * (size.hasBeadlock ? 1.4f : 1) / 0.2f
        );
        damper.bumpRate = Math.Clamp(2 * axle.bumpRate, 0.25f * bodyMass, 4 * bodyMass);
        damper.reboundRate = Math.Clamp(2 * axle.reboundRate, 0.25f * bodyMass, 4 * bodyMass);
        damper.progressiveness = axle.damperProgressiveness;
        spring.maxLength = axle.suspensionTravel;
        spring.maxForce = 0.5f * axle.suspensionRate;
        spring.progressiveness = axle.springProgressiveness;
        suspensionExtensionSpeedCoeff = axle.dropSpeed;
        float scale = Object.Parent is { } above ? above.WorldScale.Y : 1;
        wheel.Resize(
            size.radius,
            MathF.Max(size.width, size.tireWidth) / scale * (size.dually ? 2 : 1),
            mass
        );
    }

    /// <summary>Stops the wheel after a value that was no number.</summary>
    public void Clear() => wheel.angularVelocity = forwardFriction.force = 0;

    /// <summary>
    /// Starts the solver, once, after the game's wheel has set the values; until then it does nothing.
    /// </summary>
    public void Initialize()
    {
        if (_initialized)
            return;
        if (targetRigidbody == null)
            targetRigidbody = GetInParents<RigidBody>();
        vehicle = GetInParents<VehicleInfo>(true)!;
        FindOrAddContavoManager();
        wheel.Initialize(Object, spring.maxLength);
        if (spring.maxLength > 0)
            spring.length = -Object.InverseTransformPoint(wheel.visual!.Position).Y;
        _groundDetection = Get<GroundDetectionBase>() ?? Object.Add<StandardGroundDetection>();
        wheelHit = default;
        loadRating = targetRigidbody!.Mass * 30 / Math.Max(1, _contavoManager!._wheelCount);
        wheel.angularVelocity = 0;
        _initialized = true;
    }
}
