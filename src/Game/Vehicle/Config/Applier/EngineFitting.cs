using EngineTypes = Vostrane.Game.DefaultAttachmentData.EngineTypes;
using Induction = Vostrane.Game.DefaultAttachmentData.ForcedInductionTypes;

namespace Vostrane.Game;

public sealed class EngineFitting(CarUpgrader upgrader)
{
    /// <summary>What upgrades make of power and torque.</summary>
    public float EngUpgradeMult { get; private set; } = 1;

    /// <summary>The engine's level after shaping: the last three count most.</summary>
    public float resultantEngineUpgradeLevel { get; private set; }

    // Values of the model's designer.
    float engineUpgradeMultMult = 1;
    float engineFivePlusUpgradeMult = 1;
    int additionalRpmPerLevel = 1300;
    public GameObject? SuperchargerModel;
    public GameObject? TurboModel;
    public GameObject? StockIntake;

    /// <summary>Engines that are strong by design keep their red line.</summary>
    static bool KeepsRedLine(int model) => model is 3 or 5 or 6 or 7;

    public int Model =>
        Math.Clamp(
            upgrader.selectedPreset?.modelId ?? 0,
            0,
            DefaultAttachmentData.defaultEngines.Length - 1
        );

    bool HasOwnEngine => upgrader.vehicleInfo is { isVariant: true, variantEngineOverride: true };

    public EngineTypes GetEngineType() =>
        HasOwnEngine
            ? upgrader.vehicleInfo!.variantEngineType
            : DefaultAttachmentData.defaultEngines[Model];

    static bool IsDieselEngine(EngineTypes engine) =>
        engine is >= EngineTypes.I4d and <= EngineTypes.V8d;

    public float CalculateUpgradeLevel(float upgradeLevel) =>
        upgradeLevel < 5 ? upgradeLevel / 7 * (upgradeLevel / 7) * 7
        : upgradeLevel > 5 && engineFivePlusUpgradeMult < 1
            ? 5 + (upgradeLevel - 5) * engineFivePlusUpgradeMult
        : upgradeLevel;

    public void CalculateEngineUpgrades()
    {
        Drivetrain d = upgrader.cDrivetrain!;
        EngineTypes engine = GetEngineType();
        d.Engine.myEngine = engine;
        d.Engine.diesel = IsDieselEngine(engine);
        d.Engine.torqueCurve = EngineCurves.TorqueOf(engine);
        d.Engine.hasTorqueCurve = true;
        FitInduction(DefaultAttachmentData.defaultInduction[Model]);
        float level = resultantEngineUpgradeLevel = CalculateUpgradeLevel(upgrader.EngUpgradeLevel);
        float detune = 1 - 0.1f * (upgrader.selectedPreset?.auxValues[AuxIndex.EngineDetune] ?? 0);
        SetEngineProperties(level, detune);
        (d.Engine.maxRPM, d.Engine.maxPowerRPM, d.Engine.maxTorqueRPM) = (
            upgrader.defaultMaxRPM,
            upgrader.defaultMaxPowerRPM,
            upgrader.defaultMaxTorqueRPM
        );
        d.Gearbox.shiftTime = upgrader.defaultShiftTime;
        d.Gearbox.finalDriveRatio =
            upgrader.finalDriveWheelSizeMult * upgrader.finalDriveMult * upgrader.defaultFinalDrive;
        Log.Detail(
            $"upgraded final drive of {upgrader.vehicleInfo!.Name} is {d.Gearbox.finalDriveRatio}"
        );
        (d.Engine.fuelMixture, d.Gearbox.lowGearRatioMult) = (
            upgrader.fuelMixture,
            upgrader.lowRangeMult
        );
        bool raised = HandleEngineUpgradesForNonAICars(level, detune);
        HandleForcedInduction();
        upgrader.HandleEngineSound(raised);
        HandleInductionModels();
    }

    /// <summary>Power and torque; from the third level on the player's engine also turns faster. Answers whether it does.</summary>
    bool HandleEngineUpgradesForNonAICars(float level, float detune)
    {
        Drivetrain d = upgrader.cDrivetrain!;
        bool raised = !upgrader.aiCar && !KeepsRedLine(Model) && upgrader.EngUpgradeLevel >= 3;
        if (raised)
            RaiseRedLine(level, detune);
        d.Engine.maxPower = EngUpgradeMult * upgrader.defaultMaxPower;
        d.Engine.maxTorque = EngUpgradeMult * upgrader.defaultMaxTorque;
        Log.Detail(
            $"upgrader oldMaxTq = {upgrader.defaultMaxTorque * ((MathF.Pow(2, 0.75f * upgrader.EngUpgradeLevel) - 1) / 9 + 1)}, newMaxTq = {d.Engine.maxTorque}"
        );
        d.Gearbox.shiftUpRPM = 0.915f * d.Engine.maxRPM;
        d.clutch.CalcClutchTorque(1);
        if (!upgrader.aiCar)
        {
            QuickenDriver();
            d.Engine.CalcValues(true);
            upgrader.RefreshWinchObjectNew();
        }
        return raised;
    }

    /// <summary>From the third level on the engine breathes harder.</summary>
    void HandleForcedInduction()
    {
        if (upgrader.EngUpgradeLevel > 2 && !upgrader.forcedInductionMuffled)
            FitInduction(
                HasOwnEngine
                    ? upgrader.vehicleInfo!.variantUpgradedInductionType
                    : DefaultAttachmentData.defaultUpgradedInduction[Model]
            );
    }

    void FitInduction(Induction induction) =>
        (upgrader.cDrivetrain!.Engine.myInduction, upgrader.cDrivetrain.Engine.inductionCurve) = (
            induction,
            EngineCurves.BoostOf(induction)
        );

    /// <summary>Power, and an engine that turns up more easily or, for diesels, more heavily.</summary>
    public void SetEngineProperties(float level, float detune)
    {
        EngineTypes engine = GetEngineType();
        bool inertiaClamped;
        if (IsDieselEngine(engine))
            SetDieselEngineProperties(level, detune, out inertiaClamped);
        else if (engine == EngineTypes.EV)
            SetElectricEngineProperties(level, detune, out inertiaClamped);
        else
            SetPetrolEngineProperties(level, detune, out inertiaClamped);
        upgrader.cDrivetrain!.Engine.revLimiterTime = inertiaClamped
            ? Math.Clamp(0.03f * upgrader.cDrivetrain.Engine.engineInertia, 5 * Clock.FixedStep, 1)
            : upgrader.defaultRevLimiterTime;
    }

    void SetPetrolEngineProperties(float level, float detune, out bool inertiaClamped)
    {
        SetPower(0.65f * level, detune);
        float least = upgrader.defaultMaxPower < 120 ? 0.08f : 0.5f;
        SetInertia(1 - 0.3f * level / 7 * detune, least, 10);
        inertiaClamped = upgrader.cDrivetrain!.Engine.engineInertia < least + 0.01f;
    }

    void SetDieselEngineProperties(float level, float detune, out bool inertiaClamped)
    {
        SetPower(0.85f * level, detune);
        SetInertia(1 + level / 3 * detune, 0.7f, 30);
        inertiaClamped = upgrader.cDrivetrain!.Engine.engineInertia < 0.701f;
    }

    void SetElectricEngineProperties(float level, float detune, out bool inertiaClamped)
    {
        SetPower(0.85f * level, detune);
        SetInertia(1 - level / 3 * detune, 0.1f, 10);
        inertiaClamped = upgrader.cDrivetrain!.Engine.engineInertia < 0.101f;
    }

    void SetPower(float growth, float detune) =>
        EngUpgradeMult = (MathF.Pow(2, growth * engineUpgradeMultMult) - 1) / 9 * detune + 1;

    void SetInertia(float mult, float least, float most) =>
        upgrader.cDrivetrain!.Engine.engineInertia = Math.Clamp(
            mult * upgrader.defaultEngineInertia,
            least,
            most
        );

    void RaiseRedLine(float level, float detune)
    {
        Drivetrain d = upgrader.cDrivetrain!;
        float k = d.Engine.myEngine <= EngineTypes.V8 ? 5.25f : 4.25f;
        EngUpgradeMult = level / (k / engineUpgradeMultMult) * detune + 1;
        d.Engine.maxRPM = upgrader.defaultMaxRPM + EngUpgradeMult * additionalRpmPerLevel;
        float q = d.Engine.maxRPM / upgrader.defaultMaxRPM;
        (d.Engine.maxPowerRPM, d.Engine.maxTorqueRPM) = (
            upgrader.defaultMaxPowerRPM * q,
            upgrader.defaultMaxTorqueRPM * q
        );
        d.Gearbox.shiftTime = 0.1f;
    }

    void QuickenDriver()
    {
        if (upgrader.cMCC == null)
            return;
        float level = upgrader.EngUpgradeLevel;
        upgrader.cMCC!.throttleTime = MathF.Max(
            upgrader.defaultThrottleTime * (1 - 0.1f * level),
            0.1f
        );
        upgrader.cMCC.throttleReleaseTime = MathF.Max(
            upgrader.defaultThrottleReleaseTime * (1 - 0.08f * level),
            0.1f
        );
        upgrader.cMCC.steerReleaseTime = MathF.Max(
            upgrader.defaultSteerReleaseTime * (1 - 0.08f * level),
            0.15f
        );
    }

    /// <summary>Shows what the engine breathes through.</summary>
    internal void HandleInductionModels()
    {
        if (upgrader.GetInChildren<EngineBay>(true) is { } bay)
            bay.Fit(upgrader.cDrivetrain!.Engine.myEngine);
        Induction fitted = upgrader.cDrivetrain!.Engine.myInduction;
        Show(SuperchargerModel, fitted == Induction.Supercharger);
        Show(StockIntake, fitted == Induction.None);
        Show(TurboModel, fitted is Induction.Turbo or Induction.TurboD);

        static void Show(GameObject? model, bool shown)
        {
            if (model != null)
                model!.Active = shown;
        }
    }
}
