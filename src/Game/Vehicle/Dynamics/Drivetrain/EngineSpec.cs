using EngineTypes = Vostrane.Game.DefaultAttachmentData.EngineTypes;
using Induction = Vostrane.Game.DefaultAttachmentData.ForcedInductionTypes;

namespace Vostrane.Game;

/// <summary>
/// Technical values of an engine: torque in newton metres, power in metric horsepower. They never change; when the vehicle's
/// parts or tuning change, a new object is created.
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

    /// <summary>Idle speed in revolutions per minute.</summary>
    public float minRPM { get; init; } = 1000;

    /// <summary>Highest speed (the red line) in revolutions per minute.</summary>
    public float maxRPM { get; init; } = 6000;

    /// <summary>Inertia in kilogram square metres.</summary>
    public float engineInertia { get; init; } = 0.3f;
    public float engineFrictionFactor { get; init; } = 0.25f;

    /// <summary>
    /// Seconds for which the rev limiter cuts the fuel at the red line. With 0, it only keeps the engine from turning faster.
    /// </summary>
    public float revLimiterTime { get; init; } = 0.1f;

    /// <summary>Whether the engine may turn slower than its idle speed, and then die.</summary>
    public bool canStall { get; init; }
    public bool revLimiter { get; init; }

    /// <summary>Direction of the crankshaft in the vehicle's space.</summary>
    public Vector3 engineOrientation { get; init; } = Vector3.UnitZ;

    /// <summary>Fuel consumption in litres for 100 km at a constant speed. That speed is fuelConsumptionSpeed, in km/h.</summary>
    public float fuelConsumptionAtCostantSpeed { get; init; } = 4.3f;
    public float fuelConsumptionSpeed { get; init; } = 130;

    /// <summary>
    /// Torque and boost as curves over the engine speed, where 1 is the red line. If they are null, the torque comes from
    /// <see cref="torqueRPMValues"/>, or else from the peak values.
    /// </summary>
    public Curve? torqueCurve { get; init; }
    public Curve? inductionCurve { get; init; }

    /// <summary>Table of engine speeds in revolutions per minute and the torque at each.</summary>
    public IReadOnlyList<(float Rpm, float Torque)> torqueRPMValues { get; init; } = [];

    /// <summary>Amount of fuel in the mixture: 0.7 gives the most power, less burns badly, and more causes smoke.</summary>
    public float fuelMixture { get; init; } = 0.5f;

    /// <summary>Power multiplier of the fuel mixture.</summary>
    public float mixturePowerMult => 1.1f - 0.5f * MathF.Abs(fuelMixture - 0.7f);

    /// <summary>Power multiplier of the engine's upgrades.</summary>
    public float EngUpgradeMult { get; init; } = 1;

    /// <summary>Boost in psi that a turbocharger or supercharger adds; upgraded engines have more.</summary>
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

    /// <summary>
    /// Returns a copy of these values whose peak power, and the engine speed at which it is reached, are worked out from the
    /// torque.
    /// </summary>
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

    /// <summary>Interpolates the torque from the table; returns 0 below its first and above its last row.</summary>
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
