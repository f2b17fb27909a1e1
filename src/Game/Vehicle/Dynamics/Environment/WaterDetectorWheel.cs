namespace Vostrane.Game;

/// <summary>
/// A small sensor that water and mud volumes find. At a wheel it slows and lifts the wheel, and splashes; at an exhaust it
/// only tells what that blows into, on a thing whether it lies in the water.
/// </summary>
[Order(-25)]
public partial class WaterDetectorWheel : Component
{
    /// <summary>How deep mud holds an all-terrain tyre, in newtons for each kilogram: less than it can push while it spins.</summary>
    const float MudHold = 1.35f;

    /// <summary>
    /// Metres that the detector may be off the wheel's foot: physics has to place it anew whenever it is moved.
    /// </summary>
    const float Play = 0.01f;

    /// <summary>The detector acts on a wheel, rather than only watching for water.</summary>
    public bool IsAtWheel => ParentWheel != null;
    Action<bool>? tell;
    public bool inWater;
    public bool inDeepMud;
    int frames;
    Wheel ParentWheel = null!;
    public float waterLevel;

    /// <summary>Depth of the wheel's lowest point in wheel diameters.</summary>
    public float wheelSubmersion { get; private set; }
    float intensityMult = 1;
    bool oldInWater;
    float wheelAngularSlowMult = 1;
    public WaterParticleController? particleController { get; private set; }

    /// <summary>The wheel floats and paddles.</summary>
    bool floatyWheels;

    /// <summary>Lift in metres a second squared, and thrust for each radian a second that the wheel turns; both for a wheel all under water.</summary>
    float wheelFloatMult;
    float floatationThrottleMult;

    /// <summary>Newton metres that water takes from the wheel.</summary>
    float waterFrictionMult;

    public static WaterDetectorWheel Add(Wheel wheel)
    {
        WaterDetectorWheel made = Add(wheel.Object);
        made.ParentWheel = wheel;
        made.particleController = WaterParticleController.Add(made.Object, 0.22f, 42);
        if (wheel.drivetrain!.carController is not { tankSteer: true })
            return made;
        made.floatyWheels = true;
        made.wheelFloatMult = wheel.wheelPos is WheelPos.FRONT_LEFT or WheelPos.FRONT_RIGHT
            ? 3.9f
            : 3.6f;
        (made.floatationThrottleMult, made.waterFrictionMult) = (0.15f, 1500);
        return made;
    }

    public static WaterDetectorWheel AddToExhaust(GameObject outlet)
    {
        WaterDetectorWheel made = Add(outlet);
        return made;
    }

    /// <summary>Adds a detector to an object that only wants to know whether it lies in the water.</summary>
    public static WaterDetectorWheel AddToThing(GameObject thing, Action<bool> tell)
    {
        WaterDetectorWheel made = Add(thing);
        made.tell = tell;
        // Water is found only by parts of a body, so a detector without one gets its own.
        if (made.GetInParents<RigidBody>() == null)
            made.Object.Add<RigidBody>().Kinematic = true;
        return made;
    }

    static WaterDetectorWheel Add(GameObject parent)
    {
        GameObject holder = new("WaterDetector", parent) { Layer = Layers.AirIntake };
        SphereCollider sensor = holder.Add<SphereCollider>();
        (sensor.Radius, sensor.IsTrigger, sensor.SensesTriggers) = (0.05f, true, true);
        return holder.Add<WaterDetectorWheel>();
    }

    /// <summary>Slows the wheel by water or mud, in each step that it touches the volume.</summary>
    public void AddDragAndSlowAtParentWheel(
        float wheelDragMult,
        float wheelAngularMult,
        float wheelSpeedFloatMult,
        float submersionGrip,
        Vector3 current = default
    )
    {
        RigidBody body = ParentWheel.body!;
        Vector3 lift = new(0, wheelSpeedFloatMult * MathF.Abs(ParentWheel.wheelRoadVelo), 0);
        // Water that hardly covers the ground hardly pushes.
        float deep = inDeepMud ? 1 : MathF.Min(wheelSubmersion, 1);
        body.AddForceAt(
            (current - body.Velocity) * (wheelDragMult * deep) + lift,
            ParentWheel.modelPosition,
            ForceKind.Acceleration
        );
        wheelAngularSlowMult = wheelAngularMult;
        // Wheels far below the surface count as more than one whole wheel, but grip like one: vehicles with a snorkel
        // can wade.
        ParentWheel.submersionGripMult = 1 - MathF.Min(wheelSubmersion, 1) * submersionGrip;
    }

    public void HydroPlaneParentWheel(float mult)
    {
        RigidBody body = ParentWheel.body!;
        if (body.Velocity.Length() <= 10)
            return;
        Vector3 nose = Maths.Normal(body.Object.Forward with { Y = 0 });
        float along = MathF.Abs(Vector3.Dot(body.Velocity, nose));
        float speed = along >= 10 ? MathF.Min(along, 30) - 10 : 0;
        float push =
            Math.Clamp(wheelSubmersion, 0.1f, 0.2f)
            * ParentWheel.width
            * mult
            * MathF.Min(MathF.Abs(ParentWheel.angularVelocity) * 0.25f, 10)
            * speed
            * 15;
        body.AddForceAt(
            push
                * (
                    Vector3.UnitY
                    + nose
                        * ParentWheel.drivetrain!.throttle
                        * MathF.Sign(ParentWheel.angularVelocity)
                ),
            ParentWheel.modelPosition,
            ForceKind.Acceleration
        );
    }

    protected override void OnPhysicsStep()
    {
        tell?.Invoke(inWater);
        // Listeners are told before the flags are cleared below, or they would see the wheel surface each time.
        if (!IsAtWheel)
            return;
        frames++;
        Vector3 foot = ParentWheel.newContavo.foot;
        if (Vector3.DistanceSquared(Object.LocalPosition, foot) > Play * Play)
            Object.LocalPosition = foot;
        if (floatyWheels || frames % 10 == 0)
            Work();
        // A volume that still holds the wheel says so again in the same step.
        if (frames >= 50)
            (inWater, inDeepMud, frames) = (false, false, 0);
    }

    /// <summary>
    /// Holding force of mud on this tyre: lugs clear themselves, while a road tyre fills up and sits fast. Balloons
    /// never sink in.
    /// </summary>
    float HoldOfMud()
    {
        if (floatyWheels)
            return 0;
        float lugs = ParentWheel.tireRef == null ? 1 : ParentWheel.tireRef!.myFrictions.mudGripMult;
        // A rope lifts the wheel out of its hole, so the mud holds it less.
        bool pulled = ParentWheel.drivetrain!.vehicleInfo!.winchedOrWinching;
        return (pulled ? 0.25f : 1) * MudHold / (lugs * lugs * lugs);
    }

    void Paddle()
    {
        ParentWheel.body!.AddForceAt(
            new Vector3(0, wheelFloatMult * wheelSubmersion, 0)
                + ParentWheel.body.Object.Forward
                    * (ParentWheel.angularVelocity * floatationThrottleMult * wheelSubmersion),
            Position,
            ForceKind.Acceleration
        );
        ParentWheel.waterFriction = waterFrictionMult * wheelSubmersion;
        ParentWheel.drivetrain!.floating = true;
    }

    void Work()
    {
        Wheel wheel = ParentWheel;
        float strength = 0;
        if (inWater)
        {
            intensityMult = !oldInWater ? 2 : MathF.Max(1, intensityMult - 0.03f);
            wheelSubmersion =
                MathF.Max(waterLevel - (wheel.modelPosition.Y - wheel.radius), 0)
                / (2 * wheel.radius);
            // Speed of the wheel's surface; a paddling wheel has no road below it.
            float speed = floatyWheels ? wheel.angularVelocity * wheel.radius : wheel.absRoadVelo;
            float spin =
                MathF.Min(MathF.Abs(wheel.angularVelocity * speed) / 50, 1) * intensityMult;
            strength =
                wheelSubmersion <= 1
                    ? (wheelSubmersion + 0.35f) * spin
                    : spin / MathF.Pow(wheelSubmersion, 3);
            wheel.lostInWater = Math.Clamp(
                wheelSubmersion * wheelAngularSlowMult,
                0,
                inDeepMud ? 0.6f : 0.5f
            );
            if (floatyWheels)
                Paddle();
        }
        else
        {
            wheel.submersionGripMult = 1;
            wheel.lostInWater = wheelSubmersion = wheel.waterFriction = 0;
        }
        float mired = inDeepMud ? 1 : wheel.Effects.Mired;
        wheel.mudHold = mired > 0 ? mired * HoldOfMud() : 0;
        oldInWater = inWater;
        if (particleController == null)
            return;
        particleController!.intensity = strength;
        particleController.waterLevel = inWater ? waterLevel : Position.Y;
        particleController.system.ShapeRadius = Maths.Lerp(
            0.22f,
            wheel.radius,
            Maths.Clamp01(wheelSubmersion)
        );
        particleController.SetInMud(inDeepMud && !wheel.Effects.IsSnowy);
        particleController.SetParticles();
    }
}
