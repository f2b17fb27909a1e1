using EngineTypes = Vostrane.Game.DefaultAttachmentData.EngineTypes;
using Induction = Vostrane.Game.DefaultAttachmentData.ForcedInductionTypes;

namespace Vostrane.Game;

/// <summary>Upgrade levels of a build: engine 0 to 7, suspension 0 to 5, wheels and winch 0 to 10.</summary>
public readonly record struct UpgradeLevels(float Engine, int Suspension, int Wheels, int Winch)
{
    public static UpgradeLevels Of(VehiclePreset build) =>
        new(
            Math.Clamp(build.engineUpgradeLevel, 0, 7),
            Math.Clamp(build.suspensionUpgradeLevel, 0, 5),
            Math.Clamp(build.wheelUpgradeLevel, 0, 10),
            Math.Clamp(build.auxValues.ElementAtOrDefault(AuxIndex.WinchLevel), 0, 10)
        );
}

/// <summary>Stock values of a vehicle model, which upgrades are based on.</summary>
public sealed record StockSpec(int Model, EngineSpec Engine, GearboxSpec Gearbox, float Mass)
{
    public AxleSpec Front { get; init; } = new();
    public AxleSpec Rear { get; init; } = new();

    /// <summary>Axles between the front and the rear one.</summary>
    public AxleSpec Middle { get; init; } = new();
    public WheelSpec Wheel { get; init; } = new();
    public DriverSpec Driver { get; init; } = new();

    /// <summary>Number of wheels on the front axle, and on all axles behind it.</summary>
    public (int Front, int Rear) Wheels { get; init; } = (2, 2);

    /// <summary>Mass in kilograms with wheels and solid axles, which <see cref="Mass"/> leaves out.</summary>
    public float Weight { get; init; } = Mass;

    /// <summary>Whether the vehicle steers by braking the wheels of one side.</summary>
    public bool IsTracked { get; init; }

    /// <summary>Lowest spring rate with which the springs still carry the vehicle, in the unit of AxleSpec.suspensionRate.</summary>
    public float LeastSpringRate => Mass / ((Wheels.Front + Wheels.Rear) * 0.125f) * 2.75f;

    /// <summary>Tyre diameter, rim diameter and width in inches, rounded to half an inch.</summary>
    public (float Tyre, float Rim, float Width) WheelInches =>
        (
            WheelConversion.GetTotalDiamInchClamped(Wheel.radius * 1000),
            WheelConversion.GetTotalDiamInchClamped(Wheel.rimRadius * 1000),
            WheelConversion.MmToInchClamped(Wheel.width * 1000)
        );
}

/// <summary>Gear ratios of a gearbox, and when it shifts.</summary>
public sealed record GearboxSpec(
    float shiftUpRPM,
    float shiftTime,
    float finalDriveRatio,
    float lowGearRatioMult
);

/// <summary>
/// Driving values of a vehicle, worked out from its model, upgrades and tuning. The workshop, the garage and the vehicle
/// itself all use them. They never change; a changed build gets new ones.
/// </summary>
public sealed record VehicleSpec(EngineSpec Engine, GearboxSpec Gearbox, WinchSpec Winch)
{
    const float MoreRPMPerGain = 1300;

    public AxleSpec Front { get; private init; } = new();
    public AxleSpec Rear { get; private init; } = new();

    /// <summary>Values of the axles between the front and the rear one; they have the rear axle's springs.</summary>
    public AxleSpec Middle { get; private init; } = new();
    public WheelSpec FrontWheel { get; private init; } = new();
    public WheelSpec RearWheel { get; private init; } = new();
    public DriverSpec Driver { get; private init; } = new();

    /// <summary>Fraction of the braking force that goes to the front wheels, 0 to 1.</summary>
    public float BrakeBias { get; private init; }

    /// <summary>How strongly the differentials are locked, in percent.</summary>
    public float DifferentialLock { get; private init; }

    /// <summary>Works out a vehicle's driving values from its model, upgrades and tuning.</summary>
    /// <param name="stock">Stock values of the model.</param>
    /// <param name="levels">Upgrade levels.</param>
    /// <param name="build">The build with the tuning; null for a rival.</param>
    /// <param name="front">Springs and wheels of the front axle, as fitted or being tried out.</param>
    /// <param name="rear">Springs and wheels of the rear axle, as fitted or being tried out.</param>
    public static VehicleSpec From(
        StockSpec stock,
        UpgradeLevels levels,
        VehiclePreset? build,
        AxleSetup front,
        AxleSetup rear
    )
    {
        bool isRival = build is null;
        float detune = 1 - 0.1f * (build?.auxValues[AuxIndex.EngineDetune] ?? 0);
        bool breathesHarder =
            levels.Engine > 2 && build?.setupValues[SetupIndex.MuffledInduction] != 1;
        bool turnsFaster = !isRival && !KeepsRedLine(stock.Model) && levels.Engine >= 3;
        EngineSpec engine = Fit(stock, levels.Engine, detune, !isRival, breathesHarder);
        if (engine.electric)
            engine = engine with { fuelMixture = 0.7f };
        else if (build is not null)
            engine = engine with
            {
                fuelMixture = 0.1f * (build.auxValues[AuxIndex.FuelMixture] + 5),
            };
        var gearbox = new GearboxSpec(
            0.915f * engine.maxRPM,
            turnsFaster ? 0.1f : stock.Gearbox.shiftTime,
            Gearing(stock, build) * stock.Gearbox.finalDriveRatio,
            build is null ? 1 : Slide(build.setupValues[SetupIndex.LowRange], 0.2f, 0.15f)
        );
        // The sliders for brake bias and differential lock go from 1 to 7.
        float bias = build is null ? 0.5f : 0.166f * (build.setupValues[SetupIndex.BrakeBias] - 1);
        float locks = build is null ? 1 : 0.166f * (build.setupValues[SetupIndex.Differential] - 1);
        WheelSpec frontWheel = front.Wheel(stock, levels.Engine);
        WheelSpec rearWheel = rear.Wheel(stock, null);
        float brakes =
            (stock.Rear.brakeFrictionTorque + stock.Front.brakeFrictionTorque)
            * (1 + 0.1f * levels.Suspension);
        float leastDamping = Math.Clamp(
            0.08f * MathF.Max(front.SpringRate, rear.SpringRate),
            100,
            500
        );
        float rearMass = 1 + stock.Wheels.Rear * rear.WheelWeight(stock) / stock.Mass;
        return new(
            engine,
            gearbox,
            WinchSpec.Of(levels.Winch, stock.Weight, build?.auxValues[AuxIndex.WinchSpeed] ?? 0)
        )
        {
            Front = front.Axle(
                front.Grip(stock.Front, stock, levels, isRival),
                1 + stock.Wheels.Front * front.WheelWeight(stock) / stock.Mass,
                leastDamping,
                levels.Suspension
            ) with
            {
                brakeFrictionTorque = 2 * bias * brakes,
            },
            Rear = rear.Axle(
                rear.Grip(stock.Rear, stock, levels, isRival),
                rearMass,
                leastDamping,
                levels.Suspension
            ) with
            {
                brakeFrictionTorque = (2 - 2 * bias) * brakes,
            },
            Middle = rear.Axle(stock.Middle, rearMass, leastDamping, levels.Suspension) with
            {
                brakeFrictionTorque =
                    stock.Rear.brakeFrictionTorque * (1 + 0.1f * levels.Suspension),
                forwardGripFactor = stock.Rear.forwardGripFactor + 0.031f * levels.Wheels,
                sidewaysGripFactor = stock.Rear.sidewaysGripFactor + 0.028f * levels.Wheels,
            },
            FrontWheel = frontWheel,
            RearWheel = rearWheel,
            Driver = DriverWith(stock.Driver, levels, isRival),
            BrakeBias = bias,
            DifferentialLock = Math.Clamp(locks * levels.Wheels * 20, 20, 100),
        };
    }

    /// <summary>
    /// Multiplier for the final drive ratio. It depends on the size level of the tyres and on the player's tuning, and is the
    /// same for all rivals.
    /// </summary>
    static float Gearing(StockSpec stock, VehiclePreset? build) =>
        build is null
            ? 1.05f
            : (1 + 0.05f * build.tireLevel)
                * Slide(
                    build.setupValues[SetupIndex.FinalDrive],
                    0.2f,
                    stock.IsTracked ? 0.2f : 0.15f
                );

    /// <summary>
    /// Response times of pedals and steering: a better engine shortens the throttle's, a better suspension those of brakes
    /// and steering.
    /// </summary>
    static DriverSpec DriverWith(DriverSpec stock, UpgradeLevels levels, bool isRival)
    {
        int suspension = levels.Suspension;
        float engine = isRival ? 0 : levels.Engine;
        return stock with
        {
            brakesTime = Quicker(stock.brakesTime - 0.15f * suspension),
            brakesReleaseTime = Quicker(stock.brakesReleaseTime - 0.08f * suspension),
            steerTime = isRival
                ? MathF.Max(stock.steerTime - 0.15f * suspension, 0.3f)
                : MathF.Max(stock.steerTime * (1 - 0.1f * suspension), 0.6f),
            steerReleaseTime = MathF.Max(stock.steerReleaseTime * (1 - 0.08f * engine), 0.15f),
            throttleTime =
                levels.Wheels == 0
                    ? 2 * stock.throttleTime
                    : MathF.Max(stock.throttleTime * (1 - 0.1f * engine), 0.1f),
            throttleReleaseTime = MathF.Max(stock.throttleReleaseTime * (1 - 0.08f * engine), 0.1f),
        };

        static float Quicker(float time) => time < 0.01f ? 0.05f : time;
    }

    /// <summary>
    /// Converts a slider's position to a multiplier. Position 4, the middle, gives 1. Each position above it adds
    /// <c>above</c>, and each position below it subtracts <c>below</c>.
    /// </summary>
    public static float Slide(int x, float above, float below) =>
        1 + (x - 4) * (x > 4 ? above : below);

    /// <summary>Whether upgrades leave the engine's red line as it is, as for models with strong stock engines.</summary>
    static bool KeepsRedLine(int model) => model is 3 or 5 or 6 or 7;

    static EngineSpec Fit(
        StockSpec stock,
        float level,
        float detune,
        bool mayTurnFaster,
        bool breathesHarder
    )
    {
        EngineTypes type = DefaultAttachmentData.defaultEngines[stock.Model];
        Induction induction = breathesHarder
            ? DefaultAttachmentData.defaultUpgradedInduction[stock.Model]
            : DefaultAttachmentData.defaultInduction[stock.Model];
        EngineSpec engine = stock.Engine with
        {
            myEngine = type,
            myInduction = induction,
            torqueCurve = EngineCurves.TorqueOf(type),
            inductionCurve = EngineCurves.BoostOf(induction),
        };
        bool turnsFaster = mayTurnFaster && !KeepsRedLine(stock.Model);
        float gain = Gain(type, level, turnsFaster) * detune + 1;
        if (turnsFaster && level > 0)
        {
            // Levels 1 and 2 raise the red line in part, as they raise the torque: otherwise nearly all of the power would come
            // with level 3.
            float maxRPM = engine.maxRPM + MathF.Min(level / 3, 1) * gain * MoreRPMPerGain;
            float q = maxRPM / engine.maxRPM;
            engine = engine with
            {
                maxRPM = maxRPM,
                maxPowerRPM = engine.maxPowerRPM * q,
                maxTorqueRPM = engine.maxTorqueRPM * q,
            };
        }
        engine = engine with
        {
            EngUpgradeMult = gain,
            maxPower = gain * engine.maxPower,
            maxTorque = gain * engine.maxTorque,
        };
        return WithInertia(engine, stock.Engine.maxPower, Shaped(level), detune)
            .WithMeasuredPower();
    }

    /// <summary>
    /// Converts an engine's upgrade level, 0 to 7, to a value that grows slowly at first; the power gain is worked out from
    /// it. Levels below 5 give less than their number, the others their number itself.
    /// </summary>
    static float Shaped(float level) => level < 5 ? level / 7 * (level / 7) * 7 : level;

    /// <summary>
    /// Torque that an engine gains at a level, as a fraction of its stock torque. Levels 1 and 2 give one third and two thirds
    /// of level 3's gain.
    /// </summary>
    static float Gain(EngineTypes type, float level, bool turnsFaster)
    {
        if (level < 3)
            return level / 3 * Gain(type, 3, turnsFaster);
        float shaped = Shaped(level);
        if (turnsFaster)
            return shaped / (type <= EngineTypes.V8 ? 5.25f : 4.25f);
        bool isPetrol = type is <= EngineTypes.V8 or EngineTypes.H4;
        return (MathF.Pow(2, (isPetrol ? 0.65f : 0.85f) * shaped) - 1) / 9;
    }

    /// <summary>
    /// Returns the engine with changed inertia: upgraded petrol and electric engines rev up more easily, and upgraded diesels
    /// more slowly.
    /// </summary>
    /// <param name="stockPower">Power of the stock engine in metric horsepower.</param>
    /// <param name="level">Upgrade level, as converted by <see cref="Shaped"/>.</param>
    /// <param name="detune">Fraction of the upgrade's effect that the player's tuning leaves; 1 is all of it.</param>
    static EngineSpec WithInertia(EngineSpec engine, float stockPower, float level, float detune)
    {
        (float mult, float least, float most, float margin) =
            engine.diesel ? (1 + level / 3 * detune, 0.7f, 30, 0.001f)
            : engine.electric ? (1 - level / 3 * detune, 0.1f, 10, 0.001f)
            : (1 - 0.3f * level / 7 * detune, stockPower < 120 ? 0.08f : 0.5f, 10f, 0.01f);
        float inertia = Math.Clamp(mult * engine.engineInertia, least, most);
        return engine with
        {
            engineInertia = inertia,
            revLimiterTime =
                inertia < least + margin
                    ? Math.Clamp(0.03f * inertia, 5 * Clock.FixedStep, 1)
                    : engine.revLimiterTime,
        };
    }
}
