namespace Vostrane.Game;

/// <summary>
/// Wheel physics: finds the ground, applies spring and damper, pushes a sunken wheel out, positions the wheel and lets the
/// tyre push the body. It runs last in a physics step, when all inputs are set. Only this class changes a wheel's spin.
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

    /// <summary>
    /// The <see cref="Wheel"/> component on the same object. It gives this solver its inputs, and the solver reports hard
    /// impacts to it.
    /// </summary>
    public Wheel? oldWheel { get; private set; }
    public RigidBody? targetRigidbody;
    VehicleInfo vehicle = null!;
    GroundDetectionBase? _groundDetection;
    ContavoManager? _contavoManager;

    /// <summary>Torques, angles and friction that the wheel component sets for this physics step.</summary>
    WheelInput input;
    public float steerAngle => input.SteerAngle;
    float pressureDeflationMult;
    public float sideWallHeight;

    float _damage;

    /// <summary>Damage to the wheel: 0 undamaged, 1 destroyed.</summary>
    public float Damage
    {
        get => _damage;
        private set => _damage = Maths.Clamp01(value);
    }

    /// <summary>Bends the wheel, so that it wobbles: 0 is straight, 1 destroyed.</summary>
    public void Bend(float damage) => Damage = damage;

    /// <summary>Load in newtons above which the tyre's grip no longer grows.</summary>
    float loadRating = 5400;

    /// <summary>
    /// Fraction of the torque from the wheel's drive force that acts on the vehicle's body and tilts it forwards or
    /// backwards.
    /// </summary>
    public float antiSquat { get; private set; }

    public void SquatBy(float share) => antiSquat = share;

    /// <summary>Sets the curve that tells how strongly the damper acts, depending on how fast the spring moves.</summary>
    public void DampBy(Curve curve) => damper.curve = curve;

    /// <summary>How fast a wheel may drop, in spring lengths per second.</summary>
    public float suspensionExtensionSpeedCoeff = 1.5f;

    /// <summary>Whether a movable body under the wheel is pushed back, with half of the wheel's force.</summary>
    public bool applyForceToOthers = true;
    public uint layerMask = 1;

    /// <summary>Whether the wheel also stands on other vehicles, and metres by which it presses their metal in.</summary>
    public bool standsOnVehicles;
    const float Yield = 0.3f;

    public float depenetrationSpring = 1;
    public float depenetrationDamping = 1;

    // Whether the wheel touched the ground in the last physics step.
    public bool isGrounded { get; private set; }

    /// <summary>Force in newtons that spring and damper carry.</summary>
    public float load { get; private set; }

    /// <summary>Greatest force in newtons that the tyre can pass on in its rolling direction.</summary>
    public float traction { get; private set; }

    /// <summary>Velocity of the body at the contact point, relative to what the wheel stands on.</summary>
    public Vector3 pointVelocity { get; private set; }
    public Vector3 hitForwardDirection { get; private set; }

    /// <summary>The movable body that the wheel stands on; null on fixed ground.</summary>
    public RigidBody? hitRigidbody { get; private set; }

    /// <summary>World position at which the tyre's force acts on the body.</summary>
    public Vector3 forcePosition { get; private set; }

    /// <summary>
    /// Contact point with the ground, or the wheel's centre while it is in the air, in the space of the wheel's object.
    /// </summary>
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

    /// <summary>
    /// Distance in metres by which the visible wheel is drawn below the physical one, because it sinks into soft ground.
    /// </summary>
    float _sunk;

    /// <summary>
    /// How far the wheel's centre was last pushed above the top of the spring's travel, in metres. The further it is, the
    /// harder the body is pushed away from the ground.
    /// </summary>
    float _bottomOutDistance;
    float _penetration;

    /// <summary>Physics time at which the wheel was last damaged.</summary>
    double lastDamageTime;
    float depenetrationF;

    /// <summary>Position at which a standing wheel is held, so that it doesn't creep; null while it rolls.</summary>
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

    /// <summary>Sets springs and dampers from the axle, and size and air pressure from the wheel.</summary>
    public void Fit(AxleSpec axle, WheelSpec size, float mass)
    {
        float bodyMass = targetRigidbody!.Mass;
        float heavy = bodyMass / 5000;
        depenetrationDamping = 0.95f - Math.Clamp(heavy, 0.25f, 0.66f);
        depenetrationSpring = 0.65f - Math.Clamp(heavy, 0.25f, 0.6f);
        antiSquat = 0.25f;
        sideWallHeight = size.radius - size.rimRadius;
        // A tyre clamped to its rim (beadlock) can run at lower pressure, so it deflects more.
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

    /// <summary>Weakens a worn spring, so that it gives only this force, in newtons, when it is fully compressed.</summary>
    public void WearOutSpring(float force) => spring.maxForce = force;

    /// <summary>
    /// Wears the damper out: it hardly slows the spring any more when that extends and, if <c>both</c> is true, when it is
    /// compressed.
    /// </summary>
    public void WearOutDamper(bool both)
    {
        damper.reboundRate = 50;
        if (both)
            damper.bumpRate = 50;
    }

    /// <summary>Shrinks the wheel to its hub, after the wheel has broken off.</summary>
    public void StandOnHub()
    {
        wheel.Resize(0.15f, 0.2f, 3);
        (pressureDeflationMult, Damage) = (1, 0);
    }

    /// <summary>Sets the wheel's spin at once, in radians per second.</summary>
    public void Spin(float radians) => wheel.angularVelocity = radians;

    /// <summary>Stops the wheel after a calculation gave an invalid number (NaN).</summary>
    public void Clear() => wheel.angularVelocity = forwardFriction.force = 0;

    /// <summary>
    /// Starts the solver, once, after the <see cref="Wheel"/> component has set its values. Until then it does nothing.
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
