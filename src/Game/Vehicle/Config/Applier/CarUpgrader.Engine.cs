/*
 * Turns the engine's upgrade level into the drivetrain's power, torque, red line, inertia and
 * induction, and into matching models and sound. CalculateEngineUpgrades runs the steps in a fixed
 * order: stock engine and induction, SetEngineProperties, the red line, stronger induction, sound
 * and models. EngUpgradeMult links them: SetPower writes it, RaiseRedLine may replace it, and only
 * then are power and torque multiplied by it. The figures start from the default fields and not
 * from the drivetrain's present values, so repeated runs don't add up.
 */
using EngineTypes = Vostrane.Game.DefaultAttachmentData.EngineTypes;
using Induction = Vostrane.Game.DefaultAttachmentData.ForcedInductionTypes;

namespace Vostrane.Game;

public partial class CarUpgrader
{
    /// <summary>What upgrades make of power and torque.</summary>
    public float EngUpgradeMult = 1;

    /// <summary>The engine's level after shaping: the last three count most.</summary>
    public float resultantEngineUpgradeLevel;

    // Values of the model's designer.
    float engineUpgradeMultMult = 1;
    float engineFivePlusUpgradeMult = 1;
    int additionalRpmPerLevel = 1300;
    public GameObject? SuperchargerModel;
    public GameObject? TurboModel;
    public GameObject? StockIntake;

    /// <summary>Engines that are strong by design keep their red line.</summary>
    static bool KeepsRedLine(int model) => model is 3 or 5 or 6 or 7;

    /// <summary>
    /// Without a build this is 0, and a number past the end of defaultEngines gives its last entry.
    /// </summary>
    int Model =>
        Math.Clamp(
            selectedPreset?.modelId ?? 0,
            0,
            DefaultAttachmentData.defaultEngines.Length - 1
        );

    /// <summary>
    /// Also false without vehicleInfo, so code that has checked this may read vehicleInfo without
    /// another check.
    /// </summary>
    bool HasOwnEngine => vehicleInfo is { isVariant: true, variantEngineOverride: true };

    public EngineTypes GetEngineType() =>
        HasOwnEngine ? vehicleInfo!.variantEngineType : DefaultAttachmentData.defaultEngines[Model];

    /// <summary>
    /// Relies on the enum's order: a type inserted between I4d and V8d would count as a diesel too.
    /// </summary>
    static bool IsDieselEngine(EngineTypes engine) =>
        engine is >= EngineTypes.I4d and <= EngineTypes.V8d;

    /// <summary>
    /// Below 5 the level is squared and divided by 7, so 3 becomes 1.29 and 4 becomes 2.29, while 5
    /// stays 5: that step is the largest. Above 5, an engineFivePlusUpgradeMult below 1 flattens
    /// the rest; with 0.5, level 7 would count as 6.
    /// </summary>
    float CalculateUpgradeLevel(float upgradeLevel) =>
        upgradeLevel < 5 ? upgradeLevel / 7 * (upgradeLevel / 7) * 7
        : upgradeLevel > 5 && engineFivePlusUpgradeMult < 1
            ? 5 + (upgradeLevel - 5) * engineFivePlusUpgradeMult
        : upgradeLevel;

    void CalculateEngineUpgrades()
    {
        Drivetrain d = cDrivetrain!;
        EngineTypes engine = GetEngineType();
        d.myEngine = engine;
        d.diesel = IsDieselEngine(engine);
        d.torqueCurve = EngineCurves.TorqueOf(engine);
        d.hasTorqueCurve = true;
        // The stock induction comes first because HandleForcedInduction changes nothing up to
        // level 2 or when muffled; a stronger one from an earlier run would otherwise stay.
        FitInduction(DefaultAttachmentData.defaultInduction[Model]);
        float level = resultantEngineUpgradeLevel = CalculateUpgradeLevel(EngUpgradeLevel);
        // Each step of the detune setting takes a tenth off what the upgrade adds, not off the
        // stock engine: at 3, 70 % of the gain is left.
        float detune = 1 - 0.1f * (selectedPreset?.auxValues[AuxIndex.EngineDetune] ?? 0);
        SetEngineProperties(level, detune);
        (d.maxRPM, d.maxPowerRPM, d.maxTorqueRPM) = (
            defaultMaxRPM,
            defaultMaxPowerRPM,
            defaultMaxTorqueRPM
        );
        // RaiseRedLine may shorten this later, so an engine that is no longer raised needs its
        // stock time back here.
        d.shiftTime = defaultShiftTime;
        d.finalDriveRatio = finalDriveWheelSizeMult * finalDriveMult * defaultFinalDrive;
        Log.Detail($"upgraded final drive of {vehicleInfo!.Name} is {d.finalDriveRatio}");
        (d.fuelMixture, d.lowGearRatioMult) = (fuelMixture, lowRangeMult);
        bool raised = HandleEngineUpgradesForNonAICars(level, detune);
        HandleForcedInduction();
        HandleEngineSound(raised);
        HandleInductionModels();
    }

    /// <summary>Power and torque; from the third level on the player's engine also turns faster. Answers whether it does.</summary>
    bool HandleEngineUpgradesForNonAICars(float level, float detune)
    {
        Drivetrain d = cDrivetrain!;
        // Goes by the level before shaping. Rivals and models that keep their red line stay with
        // the multiplier from SetPower.
        bool raised = !aiCar && !KeepsRedLine(Model) && EngUpgradeLevel >= 3;
        if (raised)
            RaiseRedLine(level, detune);
        d.maxPower = EngUpgradeMult * defaultMaxPower;
        d.maxTorque = EngUpgradeMult * defaultMaxTorque;
        Log.Detail(
            $"upgrader oldMaxTq = {defaultMaxTorque * ((MathF.Pow(2, 0.75f * EngUpgradeLevel) - 1) / 9 + 1)}, newMaxTq = {d.maxTorque}"
        );
        // Needs the final red line: 6000 rpm gives a change up at 5490.
        d.shiftUpRPM = 0.915f * d.maxRPM;
        d.CalcClutchTorque(1);
        if (!aiCar)
        {
            QuickenDriver();
            d.CalcValues(true);
            RefreshWinchObjectNew();
        }
        return raised;
    }

    /// <summary>From the third level on the engine breathes harder.</summary>
    void HandleForcedInduction()
    {
        if (EngUpgradeLevel > 2 && !forcedInductionMuffled)
            FitInduction(
                HasOwnEngine
                    ? vehicleInfo!.variantUpgradedInductionType
                    : DefaultAttachmentData.defaultUpgradedInduction[Model]
            );
    }

    /// <summary>
    /// Sets the kind and its boost curve together, so that the two always match.
    /// </summary>
    void FitInduction(Induction induction) =>
        (cDrivetrain!.myInduction, cDrivetrain.inductionCurve) = (
            induction,
            EngineCurves.BoostOf(induction)
        );

    /// <summary>Power, and an engine that turns up more easily or, for diesels, more heavily.</summary>
    void SetEngineProperties(float level, float detune)
    {
        EngineTypes engine = GetEngineType();
        bool inertiaClamped;
        if (IsDieselEngine(engine))
            SetDieselEngineProperties(level, detune, out inertiaClamped);
        else if (engine == EngineTypes.EV)
            SetElectricEngineProperties(level, detune, out inertiaClamped);
        else
            SetPetrolEngineProperties(level, detune, out inertiaClamped);
        // An engine at its lower limit of inertia gets a limiter time in proportion to that
        // inertia, but no less than five fixed steps: 0.5 asks for 0.015.
        cDrivetrain!.revLimiterTime = inertiaClamped
            ? Math.Clamp(0.03f * cDrivetrain.engineInertia, 5 * Clock.FixedStep, 1)
            : defaultRevLimiterTime;
    }

    void SetPetrolEngineProperties(float level, float detune, out bool inertiaClamped)
    {
        SetPower(0.65f * level, detune);
        // Engines with less than 120 of stock power may become much lighter to turn than stronger
        // ones.
        float least = defaultMaxPower < 120 ? 0.08f : 0.5f;
        // At level 7 without detuning, 70 % of the stock inertia is left.
        SetInertia(1 - 0.3f * level / 7 * detune, least, 10);
        inertiaClamped = cDrivetrain!.engineInertia < least + 0.01f;
    }

    void SetDieselEngineProperties(float level, float detune, out bool inertiaClamped)
    {
        SetPower(0.85f * level, detune);
        // Unlike the other engines, a diesel gains inertia: at level 7 without detuning it has
        // 3.33 times the stock value, up to 30.
        SetInertia(1 + level / 3 * detune, 0.7f, 30);
        inertiaClamped = cDrivetrain!.engineInertia < 0.701f;
    }

    void SetElectricEngineProperties(float level, float detune, out bool inertiaClamped)
    {
        SetPower(0.85f * level, detune);
        // Without detuning the factor reaches 0 at a shaped level of 3 and is negative above it,
        // so from there on the lower limit of 0.1 decides.
        SetInertia(1 - level / 3 * detune, 0.1f, 10);
        inertiaClamped = cDrivetrain!.engineInertia < 0.101f;
    }

    /// <summary>
    /// Grows exponentially from exactly 1 at level 0. A petrol engine at level 5 has a growth of
    /// 3.25, and (2^3.25 - 1) / 9 + 1 makes about 1.95 times the stock power, if
    /// engineUpgradeMultMult is 1 and nothing is detuned.
    /// </summary>
    void SetPower(float growth, float detune) =>
        EngUpgradeMult = (MathF.Pow(2, growth * engineUpgradeMultMult) - 1) / 9 * detune + 1;

    void SetInertia(float mult, float least, float most) =>
        cDrivetrain!.engineInertia = Math.Clamp(mult * defaultEngineInertia, least, most);

    void RaiseRedLine(float level, float detune)
    {
        Drivetrain d = cDrivetrain!;
        // Types up to V8 in the enum's order gain less than later ones: at level 7 without
        // detuning, 2.33 against 2.65 times the stock power.
        float k = d.myEngine <= EngineTypes.V8 ? 5.25f : 4.25f;
        EngUpgradeMult = level / (k / engineUpgradeMultMult) * detune + 1;
        // The multiplier includes the stock engine's 1, so the rise starts at 1300 rpm and not at
        // 0: at level 3, 1.245 * 1300 adds about 1618.
        d.maxRPM = defaultMaxRPM + EngUpgradeMult * additionalRpmPerLevel;
        // Moves the peaks of power and torque up in the same proportion as the red line.
        float q = d.maxRPM / defaultMaxRPM;
        (d.maxPowerRPM, d.maxTorqueRPM) = (defaultMaxPowerRPM * q, defaultMaxTorqueRPM * q);
        d.shiftTime = 0.1f;
    }

    void QuickenDriver()
    {
        if (cMCC == null)
            return;
        // Level 7 leaves 30 % of the throttle time and 44 % of both release times, unless the
        // lower limits are reached first.
        float level = EngUpgradeLevel;
        cMCC!.throttleTime = MathF.Max(defaultThrottleTime * (1 - 0.1f * level), 0.1f);
        cMCC.throttleReleaseTime = MathF.Max(
            defaultThrottleReleaseTime * (1 - 0.08f * level),
            0.1f
        );
        cMCC.steerReleaseTime = MathF.Max(defaultSteerReleaseTime * (1 - 0.08f * level), 0.15f);
    }

    /// <summary>
    /// Must follow HandleForcedInduction, which may still change the fitted kind. A kind not named
    /// here hides all three models.
    /// </summary>
    void HandleInductionModels()
    {
        Induction fitted = cDrivetrain!.myInduction;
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
