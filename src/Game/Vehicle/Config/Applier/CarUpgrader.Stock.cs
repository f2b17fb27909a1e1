using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

public partial class CarUpgrader
{
    /// <summary>Stock values of the vehicle model, read once from its configuration before any upgrade is applied.</summary>
    public StockSpec Stock { get; private set; } = new(0, new(), new(0, 0.5f, 6.09f, 1), 0);

    /// <summary>Stock positions of the wheels in the vehicle's space, with the suspension fully compressed.</summary>
    public List<Vector3> whlDefPos { get; private set; } = [];
    public float defaultRearWheelZ { get; private set; }
    public float defaultComHeight { get; private set; }

    /// <summary>Height in metres by which portal axles lift the vehicle.</summary>
    public float portalAxleOffset => 0.1f;

    // Grip factors of the stock vehicle's axles. Sideways, the rear grips better: in a bend that is too tight the vehicle
    // runs wide instead of spinning.
    const float FrontSidewaysGrip = 0.86f;
    const float RearSidewaysGrip = 0.95f;
    internal const float ForwardGrip = 0.85f;

    void RememberStock()
    {
        cDrivetrain = Get<Drivetrain>()!;
        cAxles = Get<Axles>()!;
        wheelMan = Get<WheelManager>();
        tCom = Object.Find("COM");
        cMCC = Get<MobileCarController>();
        Wheels = cAxles!.allWheels;
        foreach (Wheel wheel in Wheels)
            if (wheel.wheelPos == WheelPos.REAR_LEFT)
                defaultRearWheelZ = wheel.Object.LocalPosition.Z;
        ReadStock();
        whlDefPos = [.. Wheels.Select(TopOfTravel)];
    }

    /// <summary>Reads the stock values again and reapplies the build, after the model's configuration has changed.</summary>
    public void ChangeStock()
    {
        ReadStock();
        Refresh();
    }

    void ReadStock()
    {
        RigidBody body = Get<RigidBody>()!;
        defaultComHeight = tCom == null ? body.CentreOfMass.Y : tCom!.LocalPosition.Y;
        Stock = new(
            EngineFitting.Model,
            cDrivetrain!.Engine.Spec,
            cDrivetrain.Gearbox.Spec,
            body.Mass
        )
        {
            Front = Gripping(cAxles!.frontAxle.Spec, FrontSidewaysGrip),
            Rear = Gripping(cAxles.rearAxle.Spec, RearSidewaysGrip),
            Middle = cAxles.otherAxles is [var middle, ..] ? middle.Spec : new(),
            Wheel = Wheels is [.., var last] ? last.Spec : new(),
            Driver = Driver.Living()?.Spec ?? new(),
            Wheels = (Wheels.Count(static w => !w.isRear()), Wheels.Count(static w => w.isRear())),
            IsTracked = cDrivetrain.carController is { tankSteer: true },
        };
        Stock = Stock with { Weight = StockWeight };

        static AxleSpec Gripping(AxleSpec axle, float sideways) =>
            axle with
            {
                sidewaysGripFactor = sideways * axle.sidewaysGripFactor,
                forwardGripFactor = ForwardGrip * axle.forwardGripFactor,
            };
    }

    /// <summary>The component that works the vehicle's pedals and steering, for the player or for a rival.</summary>
    public CarController? Driver =>
        aiCar
            ? Object.Components.OfType<CarController>().FirstOrDefault(c => c != cMCC)
            : Get<MobileCarController>();

    /// <summary>Weight in kilograms of the stock vehicle, including wheels and solid axles.</summary>
    float StockWeight
    {
        get
        {
            float weight = Stock.Mass + Wheels.Sum(wheel => wheel.mass);
            if (SuspensionManager.Is(StockSuspension(true), "Solid"))
                weight += SolidAxle;
            if (SuspensionManager.Is(StockSuspension(false), "Solid"))
                weight += SolidAxle;
            return weight;
        }
    }

    const float SolidAxle = 200;

    SuspensionTypes StockSuspension(bool front) =>
        (
            front
                ? DefaultAttachmentData.DefaultFrontSuspension
                : DefaultAttachmentData.DefaultRearSuspension
        )[EngineFitting.Model];

    /// <summary>
    /// Returns where a wheel is when its suspension is fully compressed, because the suspension's physics measures from
    /// there. The model shows the wheel lower, where it is at rest.
    /// </summary>
    Vector3 TopOfTravel(Wheel wheel)
    {
        bool front = cAxles!.frontAxle.wheels.Contains(wheel);
        float share = Get<CarDynamics>()!.frontRearWeightRepartition;
        int sharing = front
            ? cAxles.frontAxle.wheels.Length
            : Wheels.Length - cAxles.frontAxle.wheels.Length;
        float load = Stock.Weight * 9.81f * (front ? share : 1 - share) / Math.Max(sharing, 1);
        float compression = Maths.Clamp01(load / (0.5f * wheel.suspensionRate));
        if (SuspensionFitting.IsLeaf(StockSuspension(front)))
            compression = SharedCurves.Progressive.TimeOf(compression);
        return wheel.Object.LocalPosition
            + new Vector3(0, wheel.suspensionTravel * (1 - compression), 0);
    }
}
