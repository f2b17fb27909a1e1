namespace Vostrane.Game;

/// <summary>A box of water or deep mud: it slows and lifts vehicles inside, and damps their rotation.</summary>
public partial class WaterPhysicsManager : Component, ITriggerStay, ITriggerExit
{
    Collider? thisCol;

    // How the water or mud acts on vehicles inside. It slows their movement (liquidDragMult) and their rotation
    // (liquidAngularDragMult), both per second. It lifts them, in metres per second squared (liquidBuyoancyMult), and it
    // slows the spin of their wheels (liquidWheelStrainMult).
    float liquidDragMult = 0.2f;
    float liquidAngularDragMult = 0.1f;
    float liquidBuyoancyMult = 0.1f;
    float liquidWheelStrainMult = 0.3f;

    [LevelValue]
    public float liquidWheelDragMult = 0.3f;

    /// <summary>Grip that a fully submerged wheel loses, 0 to 1.</summary>
    [LevelValue]
    public float submersionGripMult = 0.6f;
    float hydroplaneWheelMult = 0.01f;

    /// <summary>Whether it is mud: it holds wheels, and vehicles come out of it dirty instead of clean.</summary>
    [LevelValue]
    public bool isMud;

    /// <summary>Spray colour: white from a clear river, brown from a muddy puddle.</summary>
    Color spray = GroundEffects.Water;

    /// <summary>Brightness of the spray relative to the water: it is full of air.</summary>
    const float FoamLight = 1.5f;

    /// <summary>
    /// Vehicles that touch this water in the current physics step (holds) and in the previous one (held). A vehicle that is
    /// only in the second set has just left the water.
    /// </summary>
    HashSet<VehicleInfo> holds = [];
    HashSet<VehicleInfo> held = [];

    protected override void OnCreated() => thisCol = Get<Collider>();

    protected override void OnFirstFrame()
    {
        if (Get<WaterSurface>() is not { } surface)
            return;
        Color murky = (surface.Shallow * FoamLight).WithAlpha(0.85f);
        spray = Color.Lerp(murky, spray, 0.1f + 0.75f * surface.Clarity);
    }

    /// <summary>Whether a position is inside the box of water or mud.</summary>
    public bool Holds(Vector3 place) =>
        thisCol is { } volume
        && volume.Bounds is var b
        && Vector3.Clamp(place, b.Min, b.Max) == place;

    /// <summary>Returns how much of a box lies inside another one, 0 to 1.</summary>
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
            detector.Enter(Position.Y, isMud);
            if (!detector.IsAtWheel)
                return;
            if (!isMud)
                detector.TouchWater(Position.Y);
            if (!isMud && detector.particleController != null)
                detector.particleController!.water = spray.WithAlpha(0.8f);
            detector.AddDragAndSlowAtParentWheel(
                liquidWheelDragMult,
                liquidWheelStrainMult,
                liquidBuyoancyMult,
                submersionGripMult
            );
            detector.HydroPlaneParentWheel(hydroplaneWheelMult);
            return;
        }
        if (other.Object.Get<AirIntake>() is { } intake)
            intake.Flood();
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

    /// <summary>
    /// Given to vehicles as the height of the water's surface if this box of water or mud is tilted, because it then has no
    /// level surface.
    /// </summary>
    const float NoLevel = -1000;

    bool IsLevel => Object.LocalEulerAngles is { X: <= 0.5f or >= 359.5f, Z: <= 0.5f or >= 359.5f };

    /// <summary>Slows, lifts and calms a vehicle: once a step, however many of its parts are in the water.</summary>
    void Hold(VehicleInfo vehicle, RigidBody body)
    {
        float submersion =
            Object.Up.Y >= 0.9999f ? BoundsContainedPercentage(BoxOf(vehicle), thisCol!.Bounds) : 0;
        bool swims = isMud && vehicle.drivetrain is { floatable: true };
        body.AddForce(
            -body.Velocity * (liquidDragMult * submersion * (swims ? 0.25f : 1)),
            ForceKind.Acceleration
        );
        body.AddForce(new Vector3(0, submersion * liquidBuyoancyMult, 0), ForceKind.Acceleration);
        body.AddTorque(-body.AngularVelocity * liquidAngularDragMult, ForceKind.Acceleration);
        if (vehicle.drivetrain is not { } drive)
            return;
        drive.Submerge(submersion, IsLevel ? Position.Y : NoLevel, isMud);
        if (drive.waterTrail == null)
            drive.waterTrail = WaterTrailManager.Add(drive);
        if (!isMud)
            drive.waterTrail!.Water = spray;
    }

    static Bounds BoxOf(VehicleInfo vehicle)
    {
        Bounds box = Bounds.Empty;
        foreach (Vector3 corner in vehicle.Size.BodyCorners)
            box.Include(vehicle.Object.TransformPoint(corner));
        return box;
    }

    /// <summary>Notes that vehicles which have left the water are no longer submerged.</summary>
    protected override void OnPhysicsStep()
    {
        foreach (VehicleInfo vehicle in held)
            if (!holds.Contains(vehicle) && vehicle.drivetrain is { } drive && drive != null)
                drive.LeaveWater();
        (held, holds) = (holds, held);
        holds.Clear();
    }

    public void OnTriggerExit(Collider other)
    {
        if (other.Object.Get<WaterDetectorWheel>() is { } detector)
            detector.Leave(isMud);
        else if (other.Object.Get<ISubmersible>() is { } camera)
            camera.cameraUnderwater = false;
    }
}
