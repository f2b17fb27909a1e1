namespace Vostrane.Game;

/// <summary>A box of water or deep mud: it slows, lifts and calms what is in it.</summary>
public partial class WaterPhysicsManager : Component, ITriggerStay, ITriggerExit
{
    Collider? thisCol;

    // Per second, but for the lift in metres per second squared.
    float liquidDragMult = 0.2f;
    float liquidAngularDragMult = 0.1f;
    float liquidBuyoancyMult = 0.1f;
    float liquidWheelStrainMult = 0.3f;

    [LevelValue]
    public float liquidWheelDragMult = 0.3f;

    /// <summary>Grip that a wheel loses when all of it is under.</summary>
    [LevelValue]
    public float submersionGripMult = 0.6f;
    float hydroplaneWheelMult = 0.01f;
    public bool isMud;

    /// <summary>Current in metres a second, which takes along what is in the water.</summary>
    [LevelValue]
    public Vector3 current { get; private set; }

    /// <summary>Spray colour: white from a clear river, brown from a puddle.</summary>
    Color spray = GroundEffects.Water;

    /// <summary>Brightness of the drops, compared with the water.</summary>
    const float FoamLight = 1.7f;

    /// <summary>Vehicles that touch the water in this step, and in the one before.</summary>
    HashSet<VehicleInfo> holds = [];
    HashSet<VehicleInfo> held = [];

    protected override void OnCreated() => thisCol = Get<Collider>();

    protected override void OnFirstFrame()
    {
        if (Get<WaterSurface>() is not { } surface)
            return;
        Color murky = (surface.Shallow * FoamLight).WithAlpha(0.85f);
        spray = Color.Lerp(murky, spray, surface.Clarity);
    }

    /// <summary>Whether a place is in the water, or deep mud reaches near it.</summary>
    public bool Holds(Vector3 place) =>
        thisCol is { } volume
        && volume.Bounds is var b
        && Vector3.Clamp(place, b.Min, b.Max) == place;

    /// <summary>Share of a box that lies inside another one, 0 to 1.</summary>
    static float BoundsContainedPercentage(Bounds obj, Bounds region)
    {
        if (!obj.Overlaps(region))
            return 0;
        return Along(obj.Min.X, obj.Max.X, region.Min.X, region.Max.X)
            * Along(obj.Min.Y, obj.Max.Y, region.Min.Y, region.Max.Y)
            * Along(obj.Min.Z, obj.Max.Z, region.Min.Z, region.Max.Z);

        static float Along(float min, float max, float from, float to)
        {
            float outside = min > (from + to) / 2 ? max - to : from - min;
            return max <= min ? 1 : Math.Clamp(1 - outside / (max - min), 0, 1);
        }
    }

    public void OnTriggerStay(Collider other)
    {
        if (other.Object.Get<WaterDetectorWheel>() is { } detector)
        {
            // Puddles stand on mud, so the wheel is in deep mud all the same.
            detector.inDeepMud |= isMud;
            (detector.inWater, detector.waterLevel) = (true, Position.Y);
            if (!detector.IsAtWheel)
                return;
            if (!isMud && detector.particleController != null)
                detector.particleController!.water = spray;
            detector.AddDragAndSlowAtParentWheel(
                liquidWheelDragMult,
                liquidWheelStrainMult,
                liquidBuyoancyMult,
                submersionGripMult,
                current
            );
            detector.HydroPlaneParentWheel(hydroplaneWheelMult);
            return;
        }
        if (other.Object.Get<AirIntake>() is { } intake)
            intake.efficiency -= 0.02f;
        if (other.Object.Get<ISubmersible>() is { } camera)
            camera.cameraUnderwater = true;
        if (
            !other.IsTrigger
            && other.Body is { } body
            && body.Get<VehicleInfo>() is { } vehicle
            && holds.Add(vehicle)
        )
            Hold(vehicle, body);
    }

    /// <summary>Water level reported by a sloping volume, whose surface has none.</summary>
    const float NoLevel = -1000;

    bool IsLevel => Object.LocalEulerAngles is { X: <= 0.5f or >= 359.5f, Z: <= 0.5f or >= 359.5f };

    /// <summary>Slows, lifts and calms a vehicle: once a step, however many of its parts are in the water.</summary>
    void Hold(VehicleInfo vehicle, RigidBody body)
    {
        float submersion =
            Object.Up.Y >= 0.9999f ? BoundsContainedPercentage(BoxOf(vehicle), thisCol!.Bounds) : 0;
        bool swims = isMud && vehicle.drivetrain is { floatable: true };
        body.AddForce(
            (current - body.Velocity) * (liquidDragMult * submersion * (swims ? 0.25f : 1)),
            ForceKind.Acceleration
        );
        body.AddForce(new Vector3(0, submersion * liquidBuyoancyMult, 0), ForceKind.Acceleration);
        body.AddTorque(-body.AngularVelocity * liquidAngularDragMult, ForceKind.Acceleration);
        if (vehicle.drivetrain is not { } drive)
            return;
        drive.cleaning |= !isMud;
        drive.megaMud |= isMud;
        (drive.submersion, drive.waterLevel) = (submersion, IsLevel ? Position.Y : NoLevel);
        if (drive.waterTrail == null)
            drive.waterTrail = WaterTrailManager.Add(drive);
        if (!isMud)
            drive.waterTrail!.childController.water = spray;
    }

    static Bounds BoxOf(VehicleInfo vehicle)
    {
        Bounds box = Bounds.Empty;
        foreach (Vector3 corner in vehicle.Size.BodyCorners)
            box.Include(vehicle.Object.TransformPoint(corner));
        return box;
    }

    /// <summary>Lets go of vehicles that no longer touch.</summary>
    protected override void OnPhysicsStep()
    {
        foreach (VehicleInfo vehicle in held)
            if (!holds.Contains(vehicle) && vehicle.drivetrain is { } drive && drive != null)
                drive.submersion = 0;
        (held, holds) = (holds, held);
        holds.Clear();
    }

    public void OnTriggerExit(Collider other)
    {
        if (other.Object.Get<WaterDetectorWheel>() is { } detector)
            (detector.inWater, detector.inDeepMud) = (false, detector.inDeepMud && !isMud);
        else if (other.Object.Get<ISubmersible>() is { } camera)
            camera.cameraUnderwater = false;
    }
}
