using EngineTypes = Vostrane.Game.DefaultAttachmentData.EngineTypes;
using Induction = Vostrane.Game.DefaultAttachmentData.ForcedInductionTypes;

namespace Vostrane.Game;

/// <summary>Upgrade levels of a build: engine 0 to 7, suspension 0 to 5, wheels and winch 0 to 10.</summary>
public readonly record struct UpgradeLevels(float Engine, int Suspension, int Wheels, int Winch);

/// <summary>A model as it leaves the factory: what upgrades start from.</summary>
public sealed record StockSpec(int Model, EngineSpec Engine, GearboxSpec Gearbox, float Mass)
{
    /// <summary>The type of engine and its boost after upgrades, where a variant has others than its model.</summary>
    public (EngineTypes Engine, Induction Upgraded)? Variant { get; init; }
}

/// <summary>Gear ratios of a gearbox, and when it shifts.</summary>
public sealed record GearboxSpec(
    float shiftUpRPM,
    float shiftTime,
    float finalDriveRatio,
    float lowGearRatioMult
);

/// <summary>
/// Engine, gearbox and winch data of a vehicle, worked out from its model, its upgrades and its tuning. Workshop,
/// garage and the vehicle itself all ask here; a build that changes gets a new one.
/// </summary>
public sealed record VehicleSpec(EngineSpec Engine, GearboxSpec Gearbox, WinchSpec Winch)
{
    const float MoreRPMPerGain = 1300;

    /// <param name="stock">The model.</param>
    /// <param name="levels">Upgrades.</param>
    /// <param name="build">Tuning; a rival has none.</param>
    /// <param name="gearing">Final drive multiplier from tyres and tuning; 1 is stock.</param>
    public static VehicleSpec From(
        StockSpec stock,
        UpgradeLevels levels,
        VehiclePreset? build,
        float gearing = 1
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
            gearing * stock.Gearbox.finalDriveRatio,
            build is null ? 1 : Slide(build.setupValues[SetupIndex.LowRange], 0.2f, 0.15f)
        );
        return new(
            engine,
            gearbox,
            WinchSpec.Of(levels.Winch, stock.Mass, build?.auxValues[AuxIndex.WinchSpeed] ?? 0)
        );
    }

    /// <summary>
    /// Converts a slider's position to a multiplier: 1 at 4, with a step for each position above and below.
    /// </summary>
    public static float Slide(int x, float above, float below) =>
        1 + (x - 4) * (x > 4 ? above : below);

    /// <summary>Engines that are strong by design keep their red line.</summary>
    static bool KeepsRedLine(int model) => model is 3 or 5 or 6 or 7;

    static EngineSpec Fit(
        StockSpec stock,
        float level,
        float detune,
        bool mayTurnFaster,
        bool breathesHarder
    )
    {
        EngineTypes type =
            stock.Variant?.Engine ?? DefaultAttachmentData.defaultEngines[stock.Model];
        Induction induction = !breathesHarder
            ? DefaultAttachmentData.defaultInduction[stock.Model]
            : stock.Variant?.Upgraded
                ?? DefaultAttachmentData.defaultUpgradedInduction[stock.Model];
        EngineSpec engine = stock.Engine with
        {
            myEngine = type,
            myInduction = induction,
            torqueCurve = EngineCurves.TorqueOf(type),
            inductionCurve = EngineCurves.BoostOf(induction),
        };
        bool turnsFaster = mayTurnFaster && !KeepsRedLine(stock.Model);
        float gain = Gain(type, level, turnsFaster) * detune + 1;
        if (turnsFaster && level >= 3)
        {
            float maxRPM = engine.maxRPM + gain * MoreRPMPerGain;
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

    /// <summary>Shaped engine level: the last three count most.</summary>
    static float Shaped(float level) => level < 5 ? level / 7 * (level / 7) * 7 : level;

    /// <summary>
    /// Power that an engine gains by a level, as a part of its stock power. The first two bring an even part of what
    /// the third does, or they would cost much for a horsepower or two.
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
    /// Copy of the engine with other inertia: petrol engines and motors turn up more easily with each level, diesels
    /// more heavily.
    /// </summary>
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
