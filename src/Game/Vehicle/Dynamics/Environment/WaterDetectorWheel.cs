namespace Vostrane.Game;

/// <summary>
/// A small sensor that detects water and mud. On a wheel it slows and lifts the wheel and makes splashes; on an exhaust or
/// another object it only reports whether that is in water.
/// </summary>
[Order(-25)]
public partial class WaterDetectorWheel : Component
{
    /// <summary>
    /// Force in newtons per kilogram with which deep mud holds an all-terrain tyre. It is less than the tyre can push while
    /// spinning.
    /// </summary>
    const float MudHold = 1.35f;

    /// <summary>
    /// Part of that force which is left while a winch pulls the vehicle, and in low range, where slow wheels tread the mud down
    /// instead of digging themselves in.
    /// </summary>
    const float HoldWithHelp = 0.25f;

    /// <summary>
    /// The sensor follows the point where the tyre touches the ground, but it is only moved when it is more than this many
    /// metres away, because each move costs time in the physics.
    /// </summary>
    const float Play = 0.01f;

    /// <summary>Whether the sensor belongs to a wheel; others only watch for water.</summary>
    public bool IsAtWheel => ParentWheel != null;
    Action<bool>? tell;
    public bool inWater { get; private set; }
    public bool inDeepMud { get; private set; }
    int frames;
    Wheel ParentWheel = null!;
    public float waterLevel { get; private set; }

    /// <summary>
    /// Notes that the wheel is in water or mud with this surface. The mud flag stays set, because a wheel can be in a puddle
    /// and in the mud below it at the same time.
    /// </summary>
    public void Enter(float surface, bool isMud)
    {
        (inWater, waterLevel) = (true, surface);
        inDeepMud |= isMud;
    }

    public void Leave(bool isMud)
    {
        inWater = false;
        inDeepMud &= !isMud;
    }

    /// <summary>Depth of the wheel's lowest point under water, in wheel diameters.</summary>
    public float wheelSubmersion { get; private set; }
    float intensityMult = 1;

    /// <summary>
    /// Height of the surface of the open water that the wheel touched last (openLevel), and the physics time at which it did
    /// (lastTouch).
    /// </summary>
    float openLevel;
    double lastTouch = double.MinValue;

    /// <summary>Time in seconds for which a wheel and the ground under it stay wet outside of the water.</summary>
    const float Dripping = 1.2f;

    /// <summary>Whether the wheel is in open water; a puddle with mud at its bottom counts too.</summary>
    bool IsInOpenWater => Clock.StepTime - lastTouch < 0.1;

    /// <summary>Whether the wheel is too wet to raise dust or clods.</summary>
    public bool IsWet => isOnShore || Clock.StepTime - lastTouch < Dripping;

    /// <summary>Whether the ground under the wheel is soaked by water beside it.</summary>
    bool isOnShore;

    bool oldInWater;
    float wheelAngularSlowMult = 1;
    public WaterParticleController? particleController { get; private set; }

    /// <summary>Whether the wheel floats and paddles, as on amphibious vehicles.</summary>
    bool floatyWheels;

    /// <summary>
    /// Effects of water on a fully submerged wheel that floats. wheelFloatMult is the lift in metres per second squared.
    /// floatationThrottleMult is the thrust for each radian per second at which the wheel turns.
    /// </summary>
    float wheelFloatMult;
    float floatationThrottleMult;

    /// <summary>Torque in newton metres by which water slows the wheel.</summary>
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

    public void TouchWater(float level) => (openLevel, lastTouch) = (level, Clock.StepTime);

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
        // Water only detects objects that belong to a physics body, so add one if there is none.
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

    /// <summary>Slows the wheel in water or mud; called in each step in which it touches some.</summary>
    public void AddDragAndSlowAtParentWheel(
        float wheelDragMult,
        float wheelAngularMult,
        float wheelSpeedFloatMult,
        float submersionGrip
    )
    {
        RigidBody body = ParentWheel.body!;
        Vector3 lift = new(0, wheelSpeedFloatMult * MathF.Abs(ParentWheel.wheelRoadVelo), 0);
        // Shallow water slows the vehicle less than deep water.
        float deep = inDeepMud ? 1 : MathF.Min(wheelSubmersion, 1);
        body.AddForceAt(
            -body.Velocity * (wheelDragMult * deep) + lift,
            ParentWheel.modelPosition,
            ForceKind.Acceleration
        );
        wheelAngularSlowMult = wheelAngularMult;
        // Water deeper than one wheel diameter doesn't reduce the grip any further, so that vehicles with a snorkel can wade
        // through it. The paddles of floating wheels dig into a bank under water as well as above it.
        ParentWheel.Grip.submersionGripMult = floatyWheels
            ? 1
            : 1 - MathF.Min(wheelSubmersion, 1) * submersionGrip;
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
        // Sensors on other objects only report whether these are in water.
        if (!IsAtWheel)
            return;
        frames++;
        Vector3 foot = ParentWheel.newContavo.foot;
        if (Vector3.DistanceSquared(Object.LocalPosition, foot) > Play * Play)
            Object.LocalPosition = foot;
        if (floatyWheels || frames % 10 == 0)
            Work();
        // Every 50 steps, clear the flags for water and mud, so that they don't stay set after the wheel has left. If the
        // wheel is still in it, they are set again in the same step.
        if (frames >= 50)
            (inWater, inDeepMud, frames) = (false, false, 0);
    }

    /// <summary>
    /// Returns how strongly mud holds this tyre: coarse treads clean themselves, while road tyres clog and get stuck.
    /// Floating wheels never sink in.
    /// </summary>
    float HoldOfMud()
    {
        if (floatyWheels)
            return 0;
        float lugs = ParentWheel.tireRef == null ? 1 : ParentWheel.tireRef!.myFrictions.mudGripMult;
        Drivetrain drivetrain = ParentWheel.drivetrain!;
        bool isHelped =
            drivetrain.vehicleInfo!.winchedOrWinching || drivetrain.Gearbox.lowGearEngaged;
        return (isHelped ? HoldWithHelp : 1) * MudHold / (lugs * lugs * lugs);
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
        ParentWheel.drivetrain!.Float();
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
            // Speed that makes the spray: for a paddling wheel that of its surface, because there is no road below it.
            float speed = floatyWheels ? wheel.angularVelocity * wheel.radius : wheel.absRoadVelo;
            // A wheel that spins in water throws up spray even if the vehicle stands still.
            if (IsInOpenWater)
                speed = MathF.Max(speed, MathF.Abs(wheel.angularVelocity * wheel.radius) * 0.5f);
            float spin =
                MathF.Min(MathF.Abs(wheel.angularVelocity * speed) / 50, 1) * intensityMult;
            strength =
                wheelSubmersion <= 1
                    ? (wheelSubmersion + 0.35f) * spin
                    : spin / MathF.Pow(wheelSubmersion, 3);
            // Even a shallow puddle splashes high where a wheel goes through it fast.
            if (IsInOpenWater && wheelSubmersion <= 1)
                strength = MathF.Max(strength, 0.9f * Maths.Clamp01(speed / 8));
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
            wheel.Grip.submersionGripMult = 1;
            wheel.lostInWater = wheelSubmersion = wheel.waterFriction = 0;
        }
        isOnShore = !IsInOpenWater && wheel.onGroundDown && WaterSurface.IsShore(Position);
        // A wheel that has just left the water takes some along. One that only rolls beside it throws up none.
        if (isOnShore)
            strength =
                0.5f
                * Maths.Clamp01(1 - (float)(Clock.StepTime - lastTouch) / Dripping)
                * Maths.Clamp01(MathF.Abs(wheel.angularVelocity * wheel.radius) / 8);
        float mired = inDeepMud ? 1 : wheel.Effects.Mired;
        wheel.mudHold = mired > 0 ? mired * HoldOfMud() : 0;
        oldInWater = inWater;
        if (particleController == null)
            return;
        particleController!.intensity = strength;
        particleController.pace = MathF.Max(
            wheel.absRoadVelo,
            MathF.Abs(wheel.angularVelocity * wheel.radius) * 0.5f
        );
        particleController.waterLevel =
            IsInOpenWater ? openLevel
            : inWater && !isOnShore ? waterLevel
            : Position.Y;
        GameObject vehicle = wheel.drivetrain!.Object;
        // The spray flies outwards and along with the vehicle. Otherwise it would only be seen far behind.
        particleController.lean =
            vehicle.Right * (wheel.isLeft ? -0.8f : 0.8f)
            + vehicle.Forward * Math.Clamp(wheel.drivetrain.velo * 0.12f, -1.2f, 1.2f);
        // In open water the spray flies in wide sheets; on the wet ground beside it, only in small drops.
        particleController.system.SizeMultiplier = IsInOpenWater ? 1.7f : 1;
        particleController.system.ShapeRadius = Maths.Lerp(
            0.22f,
            wheel.radius,
            Maths.Clamp01(wheelSubmersion)
        );
        particleController.SetInMud(
            inDeepMud && !IsInOpenWater && !isOnShore && !wheel.Effects.IsSnowy
        );
        particleController.SetParticles();
    }
}
