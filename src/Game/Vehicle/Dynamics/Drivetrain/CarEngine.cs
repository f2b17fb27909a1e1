namespace Vostrane.Game;

/// <summary>
/// A running engine: turns the throttle into torque, idles, and limits its speed at the red line. Torque is in newton metres,
/// power in metric horsepower.
/// </summary>
public sealed partial class CarEngine
{
    readonly Drivetrain drive;

    public CarEngine(Drivetrain drive)
    {
        this.drive = drive;
        Fit(Spec);
    }

    public float RPM2angularVelo { get; } = EngineSpec.RPM2angularVelo;
    public float angularVelo2RPM { get; } = 9.549296f;

    /// <summary>Data of the fitted engine; <see cref="Fit"/> installs another one.</summary>
    public EngineSpec Spec { get; private set; } = new();
    public float maxPower => Spec.maxPower;
    public float maxPowerRPM => Spec.maxPowerRPM;
    public float maxTorque => Spec.maxTorque;
    public float maxTorqueRPM => Spec.maxTorqueRPM;
    public float minRPM => Spec.minRPM;
    public float maxRPM => Spec.maxRPM;
    public float engineInertia => Spec.engineInertia;
    public DefaultAttachmentData.EngineTypes myEngine => Spec.myEngine;
    public DefaultAttachmentData.ForcedInductionTypes myInduction => Spec.myInduction;
    public bool electric => Spec.electric;

    public int engineUpgradeLevel { get; private set; }

    float maxPowerEngineTorque;
    public float maxNetTorque { get; private set; }

    /// <summary>The least throttle that keeps the engine turning.</summary>
    public float idlethrottle { get; private set; }
    float idlethrottleMinRPMDown;

    /// <summary>Replaces the engine's technical values; the engine keeps its present speed.</summary>
    public void Fit(EngineSpec engine)
    {
        Spec = engine;
        maxPowerEngineTorque = Spec.TorqueAt(maxPowerRPM);
        CalcengineMaxTorque();
        CalcIdleThrottle();
    }

    public float CalcEngineTorque(float factor, float rpm) => factor * Spec.TorqueAt(rpm);

    /// <summary>
    /// Returns the friction torque of the engine in newton metres: high near standstill, lowest around idle speed, and rising
    /// again up to the red line.
    /// </summary>
    /// <param name="factor">Multiplier of the engine's power; a stronger engine has more friction.</param>
    /// <param name="rpm">Engine speed in revolutions per minute.</param>
    float CalcEngineFrictionTorque(float factor, float rpm)
    {
        float start = rpm < minRPM ? 1 - 0.9f * rpm / (minRPM + 0.0001f) : 0.1f;
        float friction =
            maxPowerEngineTorque
            * factor
            * Spec.engineFrictionFactor
            * (start + (1 - start) * rpm / (maxRPM + 0.00001f));
        if (!float.IsNaN(friction))
            return friction;
        Log.Warning($"friction torque is not a number, factor={factor}, rpm={rpm}");
        return 0;
    }

    /// <summary>Returns the engine's power in metric horsepower, less what its friction takes.</summary>
    /// <param name="rpm">Engine speed in revolutions per minute.</param>
    /// <param name="factor">Multiplier of the engine's power.</param>
    public float CalcEnginePower(float rpm, float factor) =>
        factor * Spec.PowerAt(rpm) - EngineSpec.PowerOf(CalcEngineFrictionTorque(factor, rpm), rpm);

    /// <summary>Finds the highest torque that the engine gives after friction, and stores it in maxNetTorque.</summary>
    void CalcengineMaxTorque()
    {
        for (float r = minRPM; r < maxRPM; r += 50)
        {
            float next = Net(r + 1);
            if (next > Net(r))
                maxNetTorque = next;
        }

        float Net(float r) => Spec.TorqueAt(r) - CalcEngineFrictionTorque(1, r);
    }

    void CalcIdleThrottle()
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
        LimitRival(SpeedLimit - 5);
    }

    /// <summary>Speed limit in km/h for an upgrade level of the engine, 0 to 7.</summary>
    public static float SpeedLimitOf(int level) => 125 + 10 * Math.Clamp(level, 0, 7);

    /// <summary>Speed limit of the vehicle in km/h at the engine's present upgrade level.</summary>
    public float SpeedLimit => SpeedLimitOf(engineUpgradeLevel);
}
