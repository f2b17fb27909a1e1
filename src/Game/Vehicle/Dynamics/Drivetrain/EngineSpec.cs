using EngineTypes = Vostrane.Game.DefaultAttachmentData.EngineTypes;
using Induction = Vostrane.Game.DefaultAttachmentData.ForcedInductionTypes;

namespace Vostrane.Game;

/// <summary>
/// An engine's figures. Torque in newton metres, power in metric horsepower. Nobody changes them: another build of a vehicle
/// brings another engine.
/// </summary>
public sealed record EngineSpec
{
    public const float RPM2angularVelo = 0.10471976f;
    const float KW2CV = 1.359f;
    const float CV2KW = 0.7358f;

    public EngineTypes myEngine { get; init; }
    public Induction myInduction { get; init; }
    public float maxPower { get; init; } = 210;
    public float maxPowerRPM { get; init; } = 5000;
    public float maxTorque { get; init; } = 360;
    public float maxTorqueRPM { get; init; } = 2500;

    /// <summary>Idle speed.</summary>
    public float minRPM { get; init; } = 1000;

    /// <summary>The red line.</summary>
    public float maxRPM { get; init; } = 6000;

    /// <summary>Kilogram square metres.</summary>
    public float engineInertia { get; init; } = 0.3f;
    public float engineFrictionFactor { get; init; } = 0.25f;

    /// <summary>Seconds without fuel at the red line; 0 only caps the speed.</summary>
    public float revLimiterTime { get; init; } = 0.1f;

    /// <summary>Torque and boost by the part of the red line, 0 to 1. An engine without a curve follows its rows or peaks.</summary>
    public Curve? torqueCurve { get; init; }
    public Curve? inductionCurve { get; init; }

    /// <summary>Rows of engine speed and torque.</summary>
    public IReadOnlyList<(float Rpm, float Torque)> torqueRPMValues { get; init; } = [];

    /// <summary>Share of fuel in the mixture: 0.7 gives most power, less burns badly, more smokes.</summary>
    public float fuelMixture { get; init; } = 0.5f;

    /// <summary>Power multiplier of the fuel mixture.</summary>
    public float mixturePowerMult => 1.1f - 0.5f * MathF.Abs(fuelMixture - 0.7f);

    /// <summary>Power multiplier of the engine's upgrades.</summary>
    public float EngUpgradeMult { get; init; } = 1;

    /// <summary>Pounds per square inch that a charger adds to the air; upgraded engines are charged harder.</summary>
    public float maxBoost => myInduction == Induction.None ? 0 : 9 + 14 * (EngUpgradeMult - 1);

    public bool electric => myEngine == EngineTypes.EV;
    public bool diesel => myEngine is >= EngineTypes.I4d and <= EngineTypes.V8d;

    /// <summary>Torque at full throttle.</summary>
    public float TorqueAt(float rpm) =>
        torqueCurve is not null ? CalcTorqueFromCurve(rpm)
        : torqueRPMValues.Count > 0 ? CalcEngineTorqueExt(rpm)
        : CalcEngineTorqueInt(rpm);

    public float PowerAt(float rpm) => PowerOf(TorqueAt(rpm), rpm);

    public static float PowerOf(float torque, float rpm) =>
        KW2CV * (RPM2angularVelo * torque * rpm * 0.001f);

    /// <summary>Copy of the engine data with the peak power that the torque really gives.</summary>
    public EngineSpec WithMeasuredPower()
    {
        (float power, float at) = (maxPower, maxPowerRPM);
        for (float r = minRPM; r < maxRPM; r += 50)
        {
            float next = PowerAt(r + 1);
            if (next > PowerAt(r))
                (power, at) = (next, r + 1);
        }
        return this with { maxPower = power, maxPowerRPM = at };
    }

    float CalcTorqueFromCurve(float rpm)
    {
        float x = Maths.Clamp01(rpm / maxRPM);
        float value = torqueCurve!.Evaluate(x);
        if (inductionCurve is not null)
        {
            float weight = myEngine <= EngineTypes.V8 ? 0.3f : 0.15f;
            value = (value + weight * inductionCurve.Evaluate(x)) / (1 + weight);
        }
        return value * maxTorque;
    }

    /// <summary>Torque between two rows of the table; nothing below the first and above the last.</summary>
    float CalcEngineTorqueExt(float rpm)
    {
        int i = 0;
        while (i < torqueRPMValues.Count && torqueRPMValues[i].Rpm <= rpm)
            i++;
        if (i == 0 || i == torqueRPMValues.Count)
            return 0;
        (float x0, float y0) = torqueRPMValues[i - 1];
        (float x1, float y1) = torqueRPMValues[i];
        return y0 + (y1 - y0) * (rpm - x0) / (x1 - x0);
    }

    /// <summary>Torque without a table: a parabola up to peak torque, another one down through peak power.</summary>
    float CalcEngineTorqueInt(float rpm)
    {
        float torque;
        if (rpm < maxTorqueRPM)
            torque = maxTorque * (1 - (rpm / maxTorqueRPM - 1) * (rpm / maxTorqueRPM - 1));
        else
        {
            float atPower = maxPower * CV2KW * 1000 / (maxPowerRPM * RPM2angularVelo + 0.00001f);
            float span = maxPowerRPM - maxTorqueRPM;
            torque =
                maxTorque
                - (maxTorque - atPower)
                    * (rpm - maxTorqueRPM)
                    * (rpm - maxTorqueRPM)
                    / (span * span);
        }
        return torque > 0 && rpm >= 0 ? torque : 0;
    }
}
