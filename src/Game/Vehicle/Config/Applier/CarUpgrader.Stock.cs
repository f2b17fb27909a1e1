namespace Vostrane.Game;

public partial class CarUpgrader
{
    // Stock values of the model, read once before anything is written. Lengths in metres.
    public StockSpec Stock { get; private set; } = new(0, new(), new(0, 0.5f, 6.09f, 1), 0);
    public float defaultRadius { get; private set; }
    public float defaultRimRadius { get; private set; }
    public float defaultWidth { get; private set; }

    /// <summary>Wheel positions in the vehicle, at the top of their travel.</summary>
    public List<Vector3> whlDefPos { get; private set; } = [];
    public float defaultRearWheelZ { get; private set; }
    float defaultThrottleTime;
    float defaultThrottleReleaseTime;
    float defaultBrakesTime;
    float defaultBrakesReleaseTime;
    float defaultSteerTime;
    float defaultSteerReleaseTime;
    public float defaultComHeight { get; private set; }
    public float defaultFrontSuspensionTravel { get; private set; }
    public float defaultRearSuspensionTravel { get; private set; }
    public float defaultFrontSuspensionRate { get; private set; }
    public float defaultRearSuspensionRate { get; private set; }
    public float defaultFrontSuspensionBumpRate { get; private set; }
    public float defaultRearSuspensionBumpRate { get; private set; }
    public float defaultFrontSuspensionReboundRate { get; private set; }
    public float defaultRearSuspensionReboundRate { get; private set; }
    public float defaultFrontARBRate { get; private set; }
    public float defaultRearARBRate { get; private set; }
    public float defaultFrontBrakeTorque { get; private set; }
    public float defaultRearBrakeTorque { get; private set; }

    /// <summary>Kilograms.</summary>
    public float defaultMass;
    public Vector3 defaultInertiaTensor { get; private set; }

    /// <summary>Inches, in halves.</summary>
    public float defaultWheelDiameterInch { get; private set; }
    public float defaultRimDiameterInch { get; private set; }
    public float defaultWheelWidthInch { get; private set; }

    // Values of the model's designer.
    public float defaultFrontSidewaysGrip = 0.9f;
    public float defaultRearSidewaysGrip = 0.9f;
    public float defaultFrontForwardGrip { get; private set; } = 0.85f;
    public float defaultRearForwardGrip { get; private set; } = 0.85f;
    public float springLengthMult { get; private set; } = 1;
    public float negativeRideHeightMult { get; private set; } = 1;
    float comAdjustmentFactor = 0.075f;

    /// <summary>Metres that portal axles lift the vehicle.</summary>
    public float portalAxleOffset { get; private set; } = 0.1f;
    public float additionalDuallyOffset { get; private set; }

    void RememberStock()
    {
        cDrivetrain = Get<Drivetrain>()!;
        cAxles = Get<Axles>()!;
        wheelMan = Get<WheelManager>();
        tCom = Object.Find("COM");
        RigidBody body = Get<RigidBody>()!;
        (defaultMass, defaultInertiaTensor) = (body.Mass, body.InertiaTensor);
        RememberAxles();
        RememberWheels();
        Stock = new(
            EngineFitting.Model,
            cDrivetrain.Engine.Spec,
            cDrivetrain.Gearbox.Spec,
            defaultMass
        )
        {
            Variant = vehicleInfo is { isVariant: true, variantEngineOverride: true } variant
                ? (variant.variantEngineType, variant.variantUpgradedInductionType)
                : null,
        };
        defaultComHeight = tCom == null ? body.CentreOfMass.Y : tCom!.LocalPosition.Y;
        cMCC = Get<MobileCarController>();
        if (Driver is not { } driver)
            return;
        (defaultThrottleTime, defaultThrottleReleaseTime) = (
            driver.throttleTime,
            driver.throttleReleaseTime
        );
        (defaultBrakesTime, defaultBrakesReleaseTime) = (
            driver.brakesTime,
            driver.brakesReleaseTime
        );
        (defaultSteerTime, defaultSteerReleaseTime) = (driver.steerTime, driver.steerReleaseTime);
    }

    /// <summary>The player's controller, or the one that drives a rival.</summary>
    public CarController? Driver =>
        aiCar
            ? Object.Components.OfType<CarController>().FirstOrDefault(c => c != cMCC)
            : Get<MobileCarController>();

    void RememberAxles()
    {
        Axle front = cAxles!.frontAxle;
        Axle rear = cAxles.rearAxle;
        (defaultFrontSuspensionTravel, defaultRearSuspensionTravel) = (
            front.suspensionTravel,
            rear.suspensionTravel
        );
        (defaultFrontSuspensionRate, defaultRearSuspensionRate) = (
            front.suspensionRate,
            rear.suspensionRate
        );
        (defaultFrontSuspensionBumpRate, defaultRearSuspensionBumpRate) = (
            front.bumpRate,
            rear.bumpRate
        );
        (defaultFrontSuspensionReboundRate, defaultRearSuspensionReboundRate) = (
            front.reboundRate,
            rear.reboundRate
        );
        (defaultFrontARBRate, defaultRearARBRate) = (front.antiRollBarRate, rear.antiRollBarRate);
        defaultFrontSidewaysGrip *= front.sidewaysGripFactor;
        defaultRearSidewaysGrip *= rear.sidewaysGripFactor;
        (defaultFrontBrakeTorque, defaultRearBrakeTorque) = (
            front.brakeFrictionTorque,
            rear.brakeFrictionTorque
        );
    }

    void RememberWheels()
    {
        Wheels = cAxles!.allWheels;
        whlDefPos = [.. Wheels.Select(TopOfTravel)];
        foreach (Wheel wheel in Wheels)
        {
            (defaultRadius, defaultRimRadius, defaultWidth) = (
                wheel.radius,
                wheel.rimRadius,
                wheel.width
            );
            if (wheel.wheelPos == WheelPos.REAR_LEFT)
                defaultRearWheelZ = wheel.Object.LocalPosition.Z;
        }
        defaultWheelDiameterInch = WheelConversion.GetTotalDiamInchClamped(defaultRadius * 1000);
        defaultRimDiameterInch = WheelConversion.GetTotalDiamInchClamped(defaultRimRadius * 1000);
        defaultWheelWidthInch = WheelConversion.MmToInchClamped(defaultWidth * 1000);
    }

    /// <summary>Kilograms on the springs of the stock vehicle, with wheels and solid axles.</summary>
    float StockWeight
    {
        get
        {
            float weight = defaultMass + Wheels.Sum(wheel => wheel.mass);
            if (
                SuspensionManager.Is(
                    DefaultAttachmentData.DefaultFrontSuspension[EngineFitting.Model],
                    "Solid"
                )
            )
                weight += SolidAxle;
            if (
                SuspensionManager.Is(
                    DefaultAttachmentData.DefaultRearSuspension[EngineFitting.Model],
                    "Solid"
                )
            )
                weight += SolidAxle;
            return weight;
        }
    }

    const float SolidAxle = 200;

    /// <summary>The model shows its wheels where they stand at rest; their solvers begin at the top of the travel.</summary>
    Vector3 TopOfTravel(Wheel wheel)
    {
        Axles axles = cAxles!;
        bool front = axles.frontAxle.wheels.Contains(wheel);
        Axle axle =
            front ? axles.frontAxle
            : axles.rearAxle.wheels.Contains(wheel) ? axles.rearAxle
            : axles.otherAxles.First(other => other.wheels.Contains(wheel));
        float share = Get<CarDynamics>()!.frontRearWeightRepartition;
        int sharing = front
            ? axles.frontAxle.wheels.Length
            : axles.rearAxle.wheels.Length + axles.otherWheels.Length;
        float load = StockWeight * 9.81f * (front ? share : 1 - share) / Math.Max(sharing, 1);
        DefaultAttachmentData.SuspensionTypes type = (
            front
                ? DefaultAttachmentData.DefaultFrontSuspension
                : DefaultAttachmentData.DefaultRearSuspension
        )[EngineFitting.Model];
        float compression = Maths.Clamp01(load / (0.5f * axle.suspensionRate));
        if (SuspensionFitting.IsLeaf(type))
            compression = SharedCurves.Progressive.TimeOf(compression);
        return wheel.Object.LocalPosition
            + new Vector3(0, axle.suspensionTravel * (1 - compression), 0);
    }
}
