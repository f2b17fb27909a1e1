namespace Vostrane.Game;

/// <summary>
/// What the engine gives at which speed. Torque in newton metres, power in metric horsepower. Its figures can be written one by
/// one, because the set-up file and the fitted engine each bring some of them.
/// </summary>
public sealed partial class CarEngine(Drivetrain drive)
{
    public float RPM2angularVelo { get; private set; } = 0.10471976f;
    public float angularVelo2RPM { get; private set; } = 9.549296f;
    float KW2CV = 1.359f;
    float CV2KW = 0.7358f;

    public float maxPower = 210;
    public float maxPowerRPM = 5000;
    public float maxTorque = 360;
    public float maxTorqueRPM = 2500;

    /// <summary>Idle speed.</summary>
    public float minRPM = 1000;

    /// <summary>The red line.</summary>
    public float maxRPM = 6000;

    /// <summary>Kilogram square metres.</summary>
    public float engineInertia = 0.3f;
    public float engineFrictionFactor = 0.25f;

    /// <summary>Torque and boost by the part of the red line, 0 to 1; used if hasTorqueCurve.</summary>
    public bool hasTorqueCurve;
    public Curve? torqueCurve;
    public Curve? inductionCurve;

    /// <summary>Rows of engine speed and torque; used if engineTorqueFromFile.</summary>
    public bool engineTorqueFromFile;
    public float[,] torqueRPMValues = new float[0, 0];
    public int torqueRPMValuesLen;

    public DefaultAttachmentData.EngineTypes myEngine;
    public DefaultAttachmentData.ForcedInductionTypes myInduction;
    public bool diesel;

    /// <summary>km/h by engine level.</summary>
    public float[] speedLimits { get; private set; } = [35, 55, 75, 90, 90, 90, 90, 90];
    public int engineUpgradeLevel { get; private set; }

    float maxPowerAngVel;
    float maxPowerEngineTorque;

    /// <summary>The first peak power ever worked out.</summary>
    public float stockPower { get; private set; }
    public float maxNetTorque { get; private set; }

    /// <summary>The least throttle that keeps the engine turning.</summary>
    public float idlethrottle { get; private set; }
    float idlethrottleMinRPMDown;

    public bool electric => myEngine == DefaultAttachmentData.EngineTypes.EV;

    public float CalcEngineTorque(float factor, float rpm) =>
        hasTorqueCurve ? CalcTorqueFromCurve(factor, rpm)
        : engineTorqueFromFile ? CalcEngineTorqueExt(factor, rpm)
        : CalcEngineTorqueInt(factor, rpm);

    float CalcTorqueFromCurve(float factor, float rpm)
    {
        if (torqueCurve is null)
            return 0;
        float x = Maths.Clamp01(rpm / maxRPM);
        float value = torqueCurve.Evaluate(x);
        if (
            myInduction != DefaultAttachmentData.ForcedInductionTypes.None
            && inductionCurve is not null
        )
        {
            float weight = (int)myEngine <= 3 ? 0.3f : 0.15f;
            value = (value + weight * inductionCurve.Evaluate(x)) / (1 + weight);
        }
        return value * factor * maxTorque;
    }

    /// <summary>The first row above an engine speed, or their number.</summary>
    int FindRightPoint(float rpm)
    {
        int i = 0;
        while (i < torqueRPMValuesLen && torqueRPMValues[i, 0] <= rpm)
            i++;
        return i;
    }

    float CalcEngineTorqueExt(float factor, float rpm)
    {
        int i = FindRightPoint(rpm);
        if (i == 0 || i == torqueRPMValuesLen)
            return 0;
        (float x0, float y0) = (torqueRPMValues[i - 1, 0], torqueRPMValues[i - 1, 1]);
        (float x1, float y1) = (torqueRPMValues[i, 0], torqueRPMValues[i, 1]);
        float torque = y0 * (rpm - x1) / (x0 - x1) - y1 * (rpm - x0) / (x0 - x1);
        return float.IsNaN(torque) ? 0 : torque * factor;
    }

    /// <summary>A parabola up to peak torque, another one down through peak power.</summary>
    float CalcEngineTorqueInt(float factor, float rpm)
    {
        float torque;
        if (rpm < maxTorqueRPM)
            torque = maxTorque * (1 - (rpm / maxTorqueRPM - 1) * (rpm / maxTorqueRPM - 1));
        else
        {
            float atPower = maxPower * CV2KW * 1000 / maxPowerAngVel;
            float span = maxPowerRPM - maxTorqueRPM;
            torque =
                maxTorque
                - (maxTorque - atPower)
                    * (rpm - maxTorqueRPM)
                    * (rpm - maxTorqueRPM)
                    / (span * span);
        }
        return torque > 0 && rpm >= 0 ? torque * factor : 0;
    }

    /// <summary>High near standstill, a tenth at idle, rising to the full value at the red line.</summary>
    float CalcEngineFrictionTorque(float factor, float rpm)
    {
        float start = rpm < minRPM ? 1 - 0.9f * rpm / (minRPM + 0.0001f) : 0.1f;
        float friction =
            maxPowerEngineTorque
            * factor
            * engineFrictionFactor
            * (start + (1 - start) * rpm / (maxRPM + 0.00001f));
        if (!float.IsNaN(friction))
            return friction;
        Log.Warning(
            $"friction torque is not a number, maxPowerEngineTorque={maxPowerEngineTorque}, factor={factor},engineFrictionFactor={engineFrictionFactor}, static_friction={start}, rpm={rpm}, maxRPM={maxRPM}"
        );
        maxPowerEngineTorque = 0;
        engineFrictionFactor = 1;
        return 0;
    }

    public float CalcEnginePower(float rpm, bool total, float factor)
    {
        float torque = CalcEngineTorque(factor, rpm);
        if (total)
            torque -= CalcEngineFrictionTorque(factor, rpm);
        return KW2CV * (RPM2angularVelo * torque * rpm * 0.001f);
    }

    /// <summary>Works out all that follows from the engine's figures; to be called after they change.</summary>
    public void CalcValues(bool setMaxPower)
    {
        maxPowerAngVel = maxPowerRPM * RPM2angularVelo + 0.00001f;
        maxPowerEngineTorque = CalcEngineTorque(1, maxPowerRPM);
        CalcengineMaxTorque(1);
        CalcEngineMaxPower(1, setMaxPower);
        if (stockPower == 0)
            stockPower = maxPower;
    }

    /// <summary>Net torque at the last speed where it still rises.</summary>
    void CalcengineMaxTorque(float factor)
    {
        for (float r = minRPM; r < maxRPM; r += 50)
        {
            float next = Net(r + 1);
            if (next > Net(r))
                maxNetTorque = next;
        }

        float Net(float r) => CalcEngineTorque(factor, r) - CalcEngineFrictionTorque(factor, r);
    }

    void CalcEngineMaxPower(float factor, bool setMaxPower)
    {
        if (!setMaxPower)
            return;
        for (float r = minRPM; r < maxRPM; r += 50)
        {
            float next = CalcEnginePower(r + 1, false, factor);
            if (next > CalcEnginePower(r, false, factor))
                (maxPower, maxPowerRPM) = (next, r + 1);
        }
    }

    public void CalcIdleThrottle()
    {
        float friction = CalcEngineFrictionTorque(powerMultiplier, 1.05f * minRPM);
        float torque = CalcEngineTorque(powerMultiplier, 1.05f * minRPM);
        float throttleNeeded = 0;
        if (friction > 0)
            do throttleNeeded += 0.0001f;
            while (torque * throttleNeeded < friction && throttleNeeded < 1);
        idlethrottle = idlethrottleMinRPMDown = throttleNeeded;
    }

    public void UpdateIdleThrottle() =>
        idlethrottle = Math.Clamp(
            idlethrottleMinRPMDown * (minRPM + 500 - MathF.Max(rpm, minRPM)) * 0.002f,
            0.001f,
            1
        );

    public void StartEngine() => engineAngularVelo = 1.5f * minRPM * RPM2angularVelo;

    public void ResetRPM() => (rpm, engineAngularVelo) = (500, 100);

    public void SetEngineUpgradeLevel()
    {
        engineUpgradeLevel = Maths.Round(drive.carUpgrader!.EngUpgradeLevel);
        aiSpeedLimit = SpeedLimit - 5;
    }

    /// <summary>Kilometres an hour of an engine's level, once the vehicle is ready to drive.</summary>
    public float SpeedLimitOf(int level)
    {
        level = Math.Clamp(level, 0, speedLimits.Length - 1);
        return MathF.Max(speedLimits[level], 125 + 10 * level);
    }

    /// <summary>That of the engine's level; a level beyond the list has the last one's.</summary>
    public float SpeedLimit =>
        speedLimits[Math.Clamp(engineUpgradeLevel, 0, speedLimits.Length - 1)];
}
