namespace Vostrane.Game;

/// <summary>All axles and wheels of a vehicle. Other code relies on the order of the wheels in <see cref="allWheels"/>.</summary>
[Order(-500)]
public partial class Axles : Component
{
    /// <summary>
    /// A vehicle that the player restores has no wheels yet while at least this many missions of its restoration are left.
    /// </summary>
    public const int StepsWithoutWheels = 3;

    public PhysicsMaterial? mudMaterial { get; private set; }
    public float mudMult = 1;

    /// <summary>How much wheels in deep mud have added to the drag of the vehicle's physics body: 0.3 for each such wheel.</summary>
    public float addedDrag;

    /// <summary>Wheels of all axles but the front and rear ones.</summary>
    public Wheel[] otherWheels { get; private set; } = [];

    /// <summary>All wheels: front, rear, then the others; on each axle the left ones first.</summary>
    public Wheel[] allWheels { get; private set; } = [];
    public Axle frontAxle = new();
    public Axle rearAxle = new();
    public Axle[] otherAxles = [];

    protected override void OnCreated()
    {
        mudMaterial ??= GroundKinds.Material(CarDynamics.SurfaceType.mud);
        SetWheels();
    }

    protected override void OnFirstFrame() => CheckWheels();

    public void SetWheels()
    {
        Place(frontAxle, WheelPos.FRONT_LEFT);
        Place(rearAxle, WheelPos.REAR_LEFT);
        for (int i = 0; i < otherAxles.Length; i++)
            Place(
                otherAxles[i],
                i == 1 || otherAxles.Length == 1 ? WheelPos.REAR_MID_LEFT : WheelPos.FRONT_MID_LEFT
            );
        otherWheels = [.. otherAxles.SelectMany(axle => axle.wheels)];
        allWheels = [.. frontAxle.wheels, .. rearAxle.wheels, .. otherWheels];
        VehicleInfo? vehicle = Get<VehicleInfo>();
        VehiclePreset? build = vehicle == null ? null : vehicle!.vehiclePreset;
        // A vehicle under restoration that has no wheels yet stands on blocks.
        bool removed =
            build != null && build.auxValues[AuxIndex.ProjectStepsLeft] >= StepsWithoutWheels;
        for (int i = 0; i < allWheels.Length; i++)
        {
            Wheel wheel = allWheels[i];
            wheel.thisWheelId = i;
            // Keep a new wheel's object active at first, even if the vehicle shall have no wheels: the wheel must initialise
            // itself before it can be removed.
            wheel.Object.Active = !removed || wheel.drivetrain == null;
            if (wheel.drivetrain == null)
                continue;
            if (removed)
                wheel.Health.BreakWheel(false, true);
            else
            {
                wheel.Health.UnBreak();
                wheel.Health.LoadHealthWithWait();
            }
        }
        build?.MarkMissingWheels(allWheels.Length);
    }

    static void Place(Axle axle, WheelPos left)
    {
        List<Wheel> wheels = [];
        if (axle.leftWheel != null)
        {
            (axle.leftWheel!.wheelPos, axle.leftWheel.axle) = (left, axle);
            wheels.Add(axle.leftWheel);
        }
        if (axle.rightWheel != null)
        {
            (axle.rightWheel!.wheelPos, axle.rightWheel.axle) = (left + 1, axle);
            wheels.Add(axle.rightWheel);
        }
        axle.wheels = [.. wheels];
    }

    void CheckWheels()
    {
        Warn(frontAxle.leftWheel, "front left");
        Warn(frontAxle.rightWheel, "front right");
        Warn(rearAxle.leftWheel, "rear left");
        Warn(rearAxle.rightWheel, "rear right");

        void Warn(Wheel? wheel, string place)
        {
            if (wheel == null)
                Log.Warning($"Trundlex: {place} wheel not assigned  ({Name})");
        }
    }
}
