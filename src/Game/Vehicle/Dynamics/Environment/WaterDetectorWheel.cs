namespace Vostrane.Game;

/// <summary>A small sensor at a wheel that water and mud volumes find: it slows and lifts the wheel, and splashes.</summary>
[Order(-25)]
public partial class WaterDetectorWheel : Component
{
    public bool inWater;
    public bool inDeepMud;
    public int frames;
    public Wheel ParentWheel = null!;
    public float waterLevel;

    /// <summary>Depth of the wheel's lowest point in wheel diameters.</summary>
    public float wheelSubmersion;
    public float intensityMult = 1;
    public bool oldInWater;
    public float wheelAngularSlowMult = 1;
    public WaterParticleController? particleController;

    public static WaterDetectorWheel Add(Wheel wheel)
    {
        GameObject holder = new("WaterDetector", wheel.Object) { Layer = Layers.AirIntake };
        WaterDetectorWheel made = holder.Add<WaterDetectorWheel>();
        made.ParentWheel = wheel;
        SphereCollider sensor = holder.Add<SphereCollider>();
        (sensor.Radius, sensor.IsTrigger, sensor.SensesTriggers) = (0.05f, true, true);
        made.particleController = WaterParticleController.Add(holder, 0.22f, 42);
        return made;
    }

    /// <summary>What a volume does to the wheel in each step that it touches it.</summary>
    public void AddDragAndSlowAtParentWheel(
        float wheelDragMult,
        float wheelAngularMult,
        float wheelSpeedFloatMult,
        float submersionGrip
    )
    {
        RigidBody body = ParentWheel.body!;
        Vector3 lift = new(0, wheelSpeedFloatMult * MathF.Abs(ParentWheel.wheelRoadVelo), 0);
        body.AddForceAt(
            -body.Velocity * wheelDragMult + lift,
            ParentWheel.modelPosition,
            ForceKind.Acceleration
        );
        wheelAngularSlowMult = wheelAngularMult;
        // A wheel far below the surface counts as more than one whole wheel.
        ParentWheel.submersionGripMult = MathF.Max(0, 1 - wheelSubmersion * submersionGrip);
    }

    public void HydroPlaneParentWheel(float mult)
    {
        RigidBody body = ParentWheel.body!;
        if (body.Velocity.Length() <= 10)
            return;
        float along = MathF.Abs(body.Velocity.Z);
        float speed = along >= 10 ? MathF.Min(along, 30) - 10 : 0;
        float push =
            Math.Clamp(wheelSubmersion, 0.1f, 0.2f)
            * ParentWheel.width
            * mult
            * MathF.Min(MathF.Abs(ParentWheel.angularVelocity) * 0.25f, 10)
            * speed
            * 15;
        body.AddForceAt(
            push * new Vector3(0, 1, ParentWheel.drivetrain!.throttle),
            ParentWheel.modelPosition,
            ForceKind.Acceleration
        );
    }

    protected override void OnPhysicsStep()
    {
        frames++;
        Object.Position = ParentWheel.newContavo.isGrounded
            ? ParentWheel.newContavo.wheelHit.point
            : ParentWheel.modelPosition;
        if (frames % 10 == 0)
            Work();
        // A volume that still holds it says so again in the same step.
        if (frames >= 50)
            (inWater, inDeepMud, frames) = (false, false, 0);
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
            float spin =
                MathF.Min(MathF.Abs(wheel.angularVelocity * wheel.absRoadVelo) / 50, 1)
                * intensityMult;
            strength =
                wheelSubmersion <= 1
                    ? (wheelSubmersion + 0.35f) * spin
                    : spin / MathF.Pow(wheelSubmersion, 3);
            wheel.newContavo.submersionTorqueEffect = Math.Clamp(
                wheelSubmersion * wheelAngularSlowMult,
                0,
                inDeepMud ? 0.6f : 0.5f
            );
        }
        else
        {
            wheel.submersionGripMult = 1;
            wheel.newContavo.submersionTorqueEffect = wheelSubmersion = 0;
        }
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
        particleController.SetInMud(inDeepMud);
        particleController.SetParticles();
    }
}
