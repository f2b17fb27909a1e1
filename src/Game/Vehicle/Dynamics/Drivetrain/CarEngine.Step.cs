namespace Vostrane.Game;

/// <summary>Runs the engine's physics steps, and applies its limits.</summary>
public sealed partial class CarEngine
{
    public bool canStall;
    public bool revLimiter;

    /// <summary>Direction of the crankshaft in the vehicle's space.</summary>
    public Vector3 engineOrientation = Vector3.UnitZ;

    public float nitrousMult = 1;
    float _fuelConsumptionAtCostantSpeed = 4.3f;
    float _fuelConsumptionSpeed = 130;

    public float rpm;

    /// <summary>Speed of the engine in radians per second.</summary>
    public float engineAngularVelo;
    public float torque;
    public float frictionTorque { get; private set; }
    public float netTorque;
    public float netTorqueImpulse;
    public float currentPower;
    public float powerMultiplier { get; private set; } = 1;
    public float activeSpeedLimit;
    public float aiSpeedLimit;
    public bool revLimiterTriggered { get; private set; }
    public bool startEngine;
    public float timer { get; private set; }
    public float maxEngineAngVeloDelta { get; private set; }

    /// <summary>How much air reaches the engine, 0.05 to 1; less under water.</summary>
    public float airIntakeEfficiency = 1;
    public bool fuel = true;
    public float istantConsumption { get; private set; }
    public float RPMAtSpeedInLastGear;
    public float secondsToCover100Km;
    float nitroTimer;
    public float misfireMult = 1;

    /// <summary>True while the engine misfires because its fuel mixture is too lean.</summary>
    public bool misfiring;

    /// <summary>Average forward speed of the driven tyres in metres per second, always positive.</summary>
    public float normalVeloAbs;

    /// <summary>Fuel consumption in litres per 100 km at the speed <c>fuelConsumptionSpeed</c>.</summary>
    public float fuelConsumptionAtCostantSpeed
    {
        get => _fuelConsumptionAtCostantSpeed;
        set => _fuelConsumptionAtCostantSpeed = MathF.Max(value, 0);
    }

    /// <summary>Speed in km/h for which the fuel consumption is given.</summary>
    public float fuelConsumptionSpeed
    {
        get => _fuelConsumptionSpeed;
        set => _fuelConsumptionSpeed = MathF.Max(value, 1);
    }

    public void CalcPowerMultiplication()
    {
        if (drive.body!.Velocity.Length() > 0.2f && nitrousMult > 1 && drive.vehicleInfo!.MyCarMp())
            UseNitrous();
        powerMultiplier = CalcPowerLimiter() * Spec.mixturePowerMult * nitrousMult;
    }

    void UseNitrous()
    {
        int count = PlayerVehicle.Nitrous?.Left ?? 0;
        if (count < 1)
        {
            nitrousMult = 1;
            return;
        }
        nitroTimer += Clock.FixedStep;
        if (nitroTimer <= 2)
            return;
        PlayerVehicle.Nitrous!.Use(Math.Min(count, 2));
        nitroTimer = 0;
    }

    /// <summary>
    /// Returns the power limiter's factor: 1 up to about three quarters of the speed limit, and nearly 0 at a tenth above it.
    /// </summary>
    float CalcPowerLimiter()
    {
        float limit = SpeedLimit + 60 * nitrousMult;
        if (drive.carUpgrader != null)
            limit +=
                1.5f * drive.carUpgrader!.SuspUpgradeLevel
                + 1.5f * drive.carUpgrader.WhlUpgradeLevel;
        activeSpeedLimit = MathF.Max(limit, engineUpgradeLevel >= 7 ? 320 : 280);
        if (electric)
            activeSpeedLimit += 100;
        if (activeSpeedLimit <= 0.1f)
            activeSpeedLimit = 100;
        if (drive.vehicleInfo!.aiCar)
            activeSpeedLimit = aiSpeedLimit;
        else if (misfiring)
            return 0.25f;
        float over =
            (3.6f * normalVeloAbs - 0.75f * activeSpeedLimit)
            / (0.35f * activeSpeedLimit + 0.00001f);
        float factor = 1.05f - Math.Clamp(over, 0.075f, 1);
        return drive.vehicleInfo.aiCar ? drive.aiPerfMult * factor : factor;
    }

    const float Drowned = 0.25f;

    /// <summary>
    /// Updates how much air reaches the engine, and limits the engine's speed if that is too little. Returns the highest
    /// throttle that the engine can use.
    /// </summary>
    public float Breathe()
    {
        if (IntakeEfficiency is not { } intake || electric)
            airIntakeEfficiency = 1;
        else
        {
            airIntakeEfficiency = Math.Clamp(
                airIntakeEfficiency + (intake - airIntakeEfficiency) * 0.015f,
                0.05f,
                1
            );
            if (airIntakeEfficiency < 0.5f)
            {
                float e = airIntakeEfficiency;
                engineAngularVelo = Math.Clamp(
                    engineAngularVelo,
                    0,
                    (drive.clutch.engageRPM + e * (maxRPM - drive.clutch.engageRPM))
                        * RPM2angularVelo
                );
                rpm = Math.Clamp(
                    rpm,
                    0,
                    drive.clutch.engageRPM
                        + Maths.Clamp01(1 - e) * (maxRPM - drive.clutch.engageRPM)
                );
            }
        }
        // The throttle limit falls with the air supply; a flooded engine gets none.
        return airIntakeEfficiency < Drowned ? 0 : 0.95f * airIntakeEfficiency + 0.05f;
    }

    /// <summary>Torque in newton metres that the engine gives at its present speed.</summary>
    public float TorqueFor(float throttle) =>
        fuel
            ? CalcEngineTorque(powerMultiplier, engineAngularVelo * angularVelo2RPM)
                * Math.Clamp(throttle, 0.001f, 1)
            : 0;

    /// <summary>
    /// Whether the rev limiter cuts the fuel. With a gear engaged, it does so only once the driveline has caught up with the
    /// engine.
    /// </summary>
    public bool IsCutOff =>
        revLimiterTriggered
        && (
            drive.Gearbox.ratio == 0
            || drive.Differentials.differentialSpeed
                >= engineAngularVelo / (drive.Gearbox.ratio + 0.01f)
        );

    public void CalcEngine(float torque)
    {
        if (!float.IsFinite(rpm))
            rpm = engineAngularVelo = 0;
        this.torque = torque;
        frictionTorque = CalcEngineFrictionTorque(powerMultiplier, rpm);
        netTorque = torque - frictionTorque;
        if (!float.IsFinite(torque))
            Log.Warning($"{drive.Name} torque out of range {torque}");
        if (rpm < 20)
            netTorque = 0;
        float slowest = minRPM * RPM2angularVelo;
        float fastest = maxRPM * RPM2angularVelo;
        if (!canStall)
            engineAngularVelo = MathF.Max(engineAngularVelo, slowest);
        netTorqueImpulse = netTorque * Clock.FixedStep;
        if (!float.IsFinite(netTorqueImpulse))
            Log.Warning("netTorqueImpulse is NaN or inf");
        if (engineAngularVelo >= fastest)
        {
            if (drive.Gearbox.lowGearEngaged || revLimiter && Spec.revLimiterTime == 0)
                engineAngularVelo = fastest;
            else
                revLimiterTriggered = true;
        }
        else if (engineAngularVelo < 0)
            engineAngularVelo = 0;
        if (IntakeEfficiency is not null && airIntakeEfficiency < 0.75f)
            engineAngularVelo = Math.Clamp(
                engineAngularVelo,
                0,
                slowest + Maths.Clamp01(airIntakeEfficiency) * (fastest - slowest)
            );
        rpm = engineAngularVelo * angularVelo2RPM;
    }

    public float EffectiveEngineInertia => engineInertia * powerMultiplier;

    public void IntegrateEngineSpeed()
    {
        float dt = Clock.FixedStep;
        float inertia = EffectiveEngineInertia;
        if (!float.IsFinite(inertia))
            Log.Warning("m_engineInertia is NaN or inf");
        float drag = drive.clutch.clutchDragImpulse * drive.clutch.clutchPosition;
        // An automatic clutch slips rather than choke the engine: else no vehicle could start on a slope.
        float pulling =
            drive.clutch.effectiveEngageRPM
            + 0.5f * drive.throttle * MathF.Max(maxTorqueRPM - drive.clutch.effectiveEngageRPM, 0);
        if (
            drive.clutch.autoClutch
            && drive.throttle > 0.1f
            && drive.clutch.speedDiff > 0
            && rpm < pulling
        )
            drag = MathF.Min(drag, MathF.Max(netTorque, 0) * dt * rpm / pulling);
        engineAngularVelo +=
            drive.clutch.launchMult * (netTorque * dt - drag) / (inertia + 0.00001f);
        maxEngineAngVeloDelta = maxTorque / (inertia + 0.00001f) * dt * powerMultiplier;
        float slowest = minRPM * RPM2angularVelo;
        float fastest = maxRPM * RPM2angularVelo;
        if (engineAngularVelo > fastest)
        {
            maxEngineAngVeloDelta -= engineAngularVelo - fastest;
            engineAngularVelo = Math.Clamp(engineAngularVelo, slowest, 1.015f * fastest);
        }
        else if (!canStall && engineAngularVelo < slowest)
        {
            maxEngineAngVeloDelta += slowest - engineAngularVelo;
            engineAngularVelo = Math.Clamp(engineAngularVelo, 0.95f * slowest, 1.05f * fastest);
        }
        if (float.IsFinite(engineAngularVelo))
            return;
        Log.Warning($"{drive.Name} engineAngularVelo out of range {engineAngularVelo}");
        drive.ResetDrivetrain();
    }

    const float LeftOfReaction = 0.15f;

    /// <summary>Rolls the body to the side, as a reaction to the engine's torque.</summary>
    public void AddReactionTorque()
    {
        float size = MathF.CopySign(MathF.Min(MathF.Abs(netTorque), 2000), netTorque >= 0 ? 1 : -1);
        // The driven axles take most of the reaction torque. The full torque would press one side down and pull the vehicle
        // to that side.
        if (drive.Gearbox.ratio != 0 && drive.clutch.clutchPosition != 0)
            size *= LeftOfReaction / Math.Clamp(drive.velo / 5, 1, 4);
        if (float.IsFinite(size))
            drive.body!.AddLocalTorque(-size * engineOrientation);
    }

    public void TimeRevLimiter()
    {
        if (!revLimiter)
        {
            revLimiterTriggered = false;
            return;
        }
        if (!revLimiterTriggered)
            return;
        timer += Clock.FixedStep;
        if (timer < Spec.revLimiterTime)
            return;
        timer = 0;
        revLimiterTriggered = false;
    }

    public void Clear() => engineAngularVelo = rpm = torque = netTorque = netTorqueImpulse = 0;

    public FuelTank[] fuelTanks = [];

    /// <summary>Sets <see cref="fuel"/> to false when all tanks are empty.</summary>
    void CheckTanks()
    {
        if (fuelTanks.Length > 0)
            fuel = Array.Exists(fuelTanks, static t => t != null && t.currentFuel > 0);
    }

    public void UseFuel()
    {
        if (RPMAtSpeedInLastGear != 0)
        {
            float speed = MathF.Max(3.6f * drive.velo, 50) / (fuelConsumptionSpeed + 0.00001f);
            istantConsumption =
                rpm
                * drive.throttle
                * fuelConsumptionAtCostantSpeed
                / (speed * speed * RPMAtSpeedInLastGear * secondsToCover100Km + 0.00001f);
        }
        CheckTanks();
    }

    public float rpmFactor;

    AirIntake? activeIntake;

    /// <summary>How much air the intake lets in, 0 to 1; null if there is no intake.</summary>
    float? IntakeEfficiency => activeIntake == null ? null : activeIntake!.efficiency;

    /// <summary>Finds the engine's air intake: a snorkel, or the place under the bonnet.</summary>
    public void RefreshAirIntake()
    {
        if (drive.isMenu)
            return;
        GameObject? mouth =
            drive.vehicleInfo!.attachmentManager.Living()?.SnorkelMouth()
            ?? drive.Object.Find("AirIntake");
        activeIntake = mouth == null ? null : mouth!.Get<AirIntake>() ?? AirIntake.Add(mouth);
    }
}
