namespace Vostrane.Game;

/// <summary>Grip of a wheel's tyre: it follows from ground, tyre, air, mud and how the vehicle drives.</summary>
public sealed class TyreGrip(Wheel wheel)
{
    /// <summary>How one kind of ground changes a tyre's grip, how deep the tyre sinks in, and how much mud it picks up.</summary>
    readonly record struct Feel(
        float Hardness,
        float GripVelo,
        float Side,
        float Circle,
        float Sink,
        float Mud,
        float MudRate
    );

    /// <summary>
    /// How each kind of ground changes a tyre's grip and how deep it sinks in, indexed by <see
    /// cref="CarDynamics.SurfaceType"/>.
    /// </summary>
    static readonly Feel[] grounds =
    [
        new(1, 0.25f, 1.1f, 1.1f, 0, 0, 1),
        new(0.8f, 1, 1.25f, 0.85f, 0.35f, 0.35f, 1),
        new(0.65f, 1, 1.25f, 0.9f, 0.75f, 0, 1),
        new(0.75f, 1, 1.35f, 0.85f, 0.35f, 0.35f, 1),
        new(1, 1, 1, 1, 0, 0, 1),
        new(1, 0, 1.15f, 1, 0, 0, 1.2f),
        new(0.45f, 1, 1.25f, 1, 1, 1.1f, 1),
        new(0.35f, 0.5f, 1.25f, 1, 1, 1.1f, 2),
        new(1, 0.65f, 1.35f, 0.65f, 0, 0, 1),
    ];

    /// <summary>
    /// Fraction of the remaining height difference to the ground that a wheel covers in each physics step on the softest
    /// ground, where it sinks in slowly; 1 on hard ground.
    /// </summary>
    const float SlowestSinking = 0.33f;

    /// <summary>
    /// Factor on the forward grip while nitrous pushes the vehicle. Without it, a strong engine would only spin its wheels, and
    /// the player would feel nothing of the push.
    /// </summary>
    const float GripInPush = 1.35f;

    /// <summary>
    /// Factor on the forward grip in mud while the vehicle is in low range: treads that turn slowly bite, where fast ones would only
    /// fling the mud away.
    /// </summary>
    const float MudGripInLowRange = 3.5f;

    /// <summary>How the tyre grips the ground that it stands on now.</summary>
    public TyreHold Hold { get; private set; } = TyreHold.Usual;
    public TyreAir Air { get; private set; } = new(1, 1, 1);

    /// <summary>Factor for the tyre's grip that results from its width.</summary>
    float width = 1;

    /// <summary>
    /// Factor on the tyre's forward grip that helps a computer-driven rival who is stuck to get free. It takes the place of
    /// the axle's usual factor; null means that the usual one applies.
    /// </summary>
    public float? lentGrip;
    float Ahead => lentGrip ?? wheel.axle.Spec.forwardGripFactor;

    /// <summary>Added to the tyre's factor of sideways grip by the driving aid that prevents skids; 0 adds nothing.</summary>
    public float gripVelo;

    /// <summary>Grip factor of a wheel under water.</summary>
    public float submersionGripMult = 1;

    /// <summary>Sets the width of the tyres in metres; for twin wheels, that of both together.</summary>
    public void FitWidth(float metres) => width = FrictionPresets.WidthGrip.Evaluate(metres);

    /// <summary>Updates how the tyre's pressure changes grip and rolling resistance on the present ground.</summary>
    public void UpdateAir() =>
        Air = TyreAir
            .On(
                wheel.Spec.fakePressureMult,
                wheel.mudding,
                wheel.isDirty,
                wheel.surfaceType == CarDynamics.SurfaceType.sand
            )
            .Helped(wheel.drivetrain!.aiPerfMult);

    /// <summary>
    /// Called when the wheel leaves the ground. On soft ground a wheel sinks in slowly, but in the air it moves down at its
    /// normal speed again.
    /// </summary>
    public void LeaveGround() => Hold = Hold with { Settling = 1 };

    static (float Forward, float Side) TyreOn(CarDynamics.SurfaceType surface, WheelFrictions f) =>
        surface switch
        {
            CarDynamics.SurfaceType.grass or CarDynamics.SurfaceType.offroad => (
                f.offroadGripMult,
                f.offroadGripMultSide
            ),
            CarDynamics.SurfaceType.sand => (f.sandGripMult, f.sandGripMultSide),
            CarDynamics.SurfaceType.oil or CarDynamics.SurfaceType.ice => (
                f.iceGripMult,
                f.iceGripMultSide
            ),
            CarDynamics.SurfaceType.mud => (f.mudGripMult, f.mudGripMultSide),
            CarDynamics.SurfaceType.snow => (f.snowGripMult, f.snowGripMultSide),
            CarDynamics.SurfaceType.stone => (f.rockGripMult, f.rockGripMultSide),
            _ => (f.asphaltGripMult, f.asphaltGripMultSide),
        };

    /// <summary>Works out how the tyre grips the ground that it stands on now.</summary>
    public void Update()
    {
        Contavo solver = wheel.newContavo;
        Drivetrain drivetrain = wheel.drivetrain!;
        CarDynamics.SurfaceType surface = wheel.surfaceType;
        bool rearDrive = drivetrain.Differentials.transmission == Differentials.Transmissions.RWD;
        float tractive = 1;
        float sideFactor = 1;
        if (rearDrive && wheel.isPowered && !wheel.mudding)
            tractive = Math.Clamp(2 - wheel.absRoadVelo / 10, 1, 1.15f);
        else if (rearDrive && !wheel.isPowered && !wheel.mudding)
            sideFactor = 1.35f;
        if (drivetrain.Engine.nitrousMult > 1)
            tractive *= GripInPush;
        Vector3 normal = solver.isGrounded ? solver.wheelHit.normal : Vector3.UnitY;
        float upright = Vector3.Dot(normal, wheel.body!.Object.Up);
        if (upright is > 0 and < 1)
            sideFactor *= Math.Clamp(upright * upright * upright * upright, 0.25f, 1);

        Feel ground =
            (int)surface < grounds.Length ? grounds[(int)surface] : new Feel(1, 1, 1, 1, 0, 0, 1);
        bool asphalt = surface == CarDynamics.SurfaceType.track;
        if (asphalt && rearDrive && wheel.isPowered || surface == CarDynamics.SurfaceType.sand)
            sideFactor *= 1.125f;
        wheel.Effects.SetSnowy(
            surface is CarDynamics.SurfaceType.ice or CarDynamics.SurfaceType.snow
                || LevelList.Current.IsSnowy && surface != CarDynamics.SurfaceType.mud
        );

        float forward = 1;
        float side = 1;
        float sideways = 1;
        (float circle, float shape) = (1, 1.4f);
        if (wheel.tireRef != null)
            (forward, side) = TyreOn(surface, wheel.tireRef!.myFrictions);
        if (wheel.Health.isBroken)
            (forward, side) = (forward * 0.1f, side * 0.1f);
        if (wheel.tireRef != null)
        {
            sideways = wheel.tireRef!.myFrictions.sidewaysMult;
            float k = ground.Circle * side * sideways;
            (circle, shape) = (Math.Clamp(0.85f / k, 0.35f, 1), Math.Clamp(1.2f / k, 0, 2));
        }
        wheel.Mud.Gather(ground.Mud, ground.MudRate);

        float onWidth = Maths.Lerp(width, 1, 1 - 10 * solver.forwardFriction.slip);
        // At speed, tyres grip forwards a little better than the axle's factor says; upgrades add to that.
        float least =
            wheel.wheelRoadVelo > 4
                ? Math.Clamp(0.5f + 0.05f * wheel.wheelRoadVelo, 0.5f, 0.9f)
                : 0.5f;
        float grip =
            onWidth
            * (forward + 0.05f)
            * Math.Clamp(Ahead + MathF.Max(least - CarUpgrader.ForwardGrip, 0), least, 1.6f)
            * Math.Clamp(Air.Ahead, 0.75f, 2)
            * tractive
            * submersionGripMult;
        float all = sideFactor * side * ground.Side * sideways;
        float sideGrip =
            width
            * all
            * Math.Clamp(
                wheel.axle.Spec.sidewaysGripFactor * Air.Aside + gripVelo * ground.GripVelo,
                0.5f,
                2.2f
            );
        // When driving straight ahead, sideways grip is softer, which makes the vehicle run more calmly.
        if (MathF.Abs(solver.sideFriction.slip) < 0.1f && MathF.Abs(wheel.steering) < 0.1f)
            sideGrip = Math.Clamp(sideGrip, 0, 0.8f);
        // Raise the grip by up to a tenth while a slow vehicle accelerates hard, so that it starts more easily.
        if (
            (drivetrain.Gearbox.lowGearEngaged || drivetrain.velo < 10)
            && wheel.velo < 10
            && wheel.brake < 0.2f
            && drivetrain.throttle > 0.75f
        )
            grip *= 1 + Math.Clamp(0.1f - 0.02f * wheel.velo, 0, 0.1f);
        if (drivetrain.Gearbox.lowGearEngaged && surface == CarDynamics.SurfaceType.mud)
            grip *= MudGripInLowRange;
        if (wheel.isMenu)
            grip = sideGrip = 0.3f;
        Hold = new(
            FrictionPresets.Of(surface),
            grip,
            sideGrip,
            1 / (all + 0.000001f),
            circle,
            shape,
            ground.Hardness,
            1 + MathF.Min(ground.Sink * ground.Sink, 1) * (SlowestSinking - 1),
            asphalt
        );
    }
}
