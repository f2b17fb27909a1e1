namespace Vostrane.Game;

/// <summary>
/// What the engine does in each physics step: speed, torque, air supply, misfires, nitrous and the limit on the vehicle's
/// speed.
/// </summary>
public sealed partial class CarEngine
{
    /// <summary>Whether the engine is switched off, as in vehicles that are only on display.</summary>
    bool isOff;
    public float nitrousMult { get; private set; } = 1;
    public float rpm { get; private set; }

    /// <summary>Speed of the engine in radians per second.</summary>
    public float engineAngularVelo { get; private set; }
    public float torque { get; private set; }
    public float frictionTorque { get; private set; }
    public float netTorque { get; private set; }
    public float netTorqueImpulse { get; private set; }
    public float currentPower { get; private set; }
    public float powerMultiplier { get; private set; } = 1;
    public float activeSpeedLimit { get; private set; }
    public float aiSpeedLimit { get; private set; }
    public bool revLimiterTriggered { get; private set; }
    public float timer { get; private set; }
    public float maxEngineAngVeloDelta { get; private set; }

    /// <summary>How much air reaches the engine, 0.05 to 1; less under water.</summary>
    public float airIntakeEfficiency { get; private set; } = 1;
    public bool fuel { get; private set; } = true;
    public float istantConsumption { get; private set; }
    float RPMAtSpeedInLastGear;
    float secondsToCover100Km;
    public float misfireMult { get; private set; } = 1;

    /// <summary>True while the engine misfires because its fuel mixture is too lean.</summary>
    public bool misfiring { get; private set; }

    /// <summary>Prepares the engine for its first step.</summary>
    /// <param name="tanks">The vehicle's fuel tanks.</param>
    /// <param name="fastInLastGear">
    /// Engine speed in revolutions per minute at which the vehicle drives at the speed EngineSpec.fuelConsumptionSpeed in its
    /// last gear. The fuel consumption is worked out from it.
    /// </param>
    public void SetUp(FuelTank[] tanks, float fastInLastGear)
    {
        fuelTanks = tanks;
        RPMAtSpeedInLastGear = fastInLastGear;
        secondsToCover100Km = 100 / Spec.fuelConsumptionSpeed * 3600;
    }

    /// <summary>Sets the engine's speed at once, as after a reset or while a recording is played.</summary>
    /// <param name="rpm">Speed in revolutions per minute.</param>
    /// <param name="radians">Speed in radians per second.</param>
    public void TurnAt(float rpm, float radians) => (this.rpm, engineAngularVelo) = (rpm, radians);

    /// <summary>
    /// Moves the engine's speed part of the way to the speed received from another player's game, which simulates this
    /// vehicle.
    /// </summary>
    /// <param name="rpm">Received speed in revolutions per minute.</param>
    /// <param name="radians">Received speed in radians per second.</param>
    public void Follow(float rpm, float radians)
    {
        this.rpm += (rpm - this.rpm) * 0.3f;
        engineAngularVelo += (radians - engineAngularVelo) * 0.3f;
    }

    /// <summary>
    /// Moves the engine's speed towards the driveline's, in radians per second. <c>share</c> is the fraction of the
    /// difference, 0 to 1.
    /// </summary>
    public void MeetDriveline(float radians, float share) =>
        engineAngularVelo += (radians - engineAngularVelo) * share;

    /// <summary>Calculates the revolutions per minute from the engine's speed in radians per second.</summary>
    public void ReadSpeed() => rpm = engineAngularVelo * angularVelo2RPM;

    public void InjectNitrous(float mult) => nitrousMult = mult;

    /// <summary>Whether a rival's truck may get as fast as the same truck of a player.</summary>
    bool isLikePlayers;

    /// <summary>Lifts the limit on a rival's speed, so that his truck gets as fast as a player's.</summary>
    public void RunLikePlayers() => isLikePlayers = true;

    /// <summary>Limits a rival's speed, in km/h.</summary>
    public void LimitRival(float speed) => aiSpeedLimit = speed;

    public void SwitchOn(bool isOn)
    {
        isOff = !isOn;
        if (isOff)
            TurnAt(0, 0);
    }

    /// <summary>
    /// Makes the engine misfire if <c>mult</c> is below 1, or ends the misfire if it is 1. While the engine misfires, the
    /// player has only a quarter of its power, and the throttle that clutch and sound see is multiplied by <c>mult</c>.
    /// </summary>
    public void Misfire(float mult) => (misfireMult, misfiring) = (mult, mult < 1);

    bool CanStall => isOff || Spec.canStall;
    public bool revLimiter => Spec.revLimiter;

    public void CalcPowerMultiplication() =>
        powerMultiplier = CalcPowerLimiter() * Spec.mixturePowerMult * nitrousMult;

    /// <summary>
    /// Returns the factor that reduces the engine's power near the vehicle's speed limit. It is about 1 up to three quarters
    /// of the limit, and nearly 0 from a tenth above the limit on.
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
            activeSpeedLimit = isLikePlayers ? activeSpeedLimit : aiSpeedLimit;
        else if (misfiring)
            return 0.25f;
        float over =
            (3.6f * drive.Differentials.normalVeloAbs - 0.75f * activeSpeedLimit)
            / (0.35f * activeSpeedLimit + 0.00001f);
        float factor = 1.05f - Math.Clamp(over, 0.075f, 1);
        return drive.vehicleInfo.aiCar ? drive.aiPerfMult * factor : factor;
    }

    const float Drowned = 0.25f;

    /// <summary>Whether the engine has no power because its air intake is under water.</summary>
    public bool IsDrowned => airIntakeEfficiency < Drowned;

    /// <summary>Whether its air intake is under water now, so that it has drowned or soon will.</summary>
    public bool IsUnderWater => IsDrowned || !electric && IntakeEfficiency < Drowned;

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
        return IsDrowned ? 0 : 0.95f * airIntakeEfficiency + 0.05f;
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

    /// <summary>
    /// Calculates the torque that is left after the engine's friction, and keeps the engine's speed within its limits.
    /// </summary>
    /// <param name="torque">Torque of the engine in this step, in newton metres, before friction.</param>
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
        if (!CanStall)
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

    /// <summary>
    /// Changes the engine's speed for one physics step: the engine's own torque drives it, and the driveline holds it back.
    /// <c>load</c> is the impulse with which the driveline does so, in newton metre seconds. Returns the torque in newton
    /// metres that goes on to the wheels.
    /// </summary>
    public float IntegrateEngineSpeed(float load)
    {
        float dt = Clock.FixedStep;
        float inertia = EffectiveEngineInertia;
        if (!float.IsFinite(inertia))
            Log.Warning("m_engineInertia is NaN or inf");
        engineAngularVelo +=
            drive.clutch.launchMult * (netTorque * dt - load) / (inertia + 0.00001f);
        maxEngineAngVeloDelta = maxTorque / (inertia + 0.00001f) * dt * powerMultiplier;
        float slowest = minRPM * RPM2angularVelo;
        float fastest = maxRPM * RPM2angularVelo;
        if (engineAngularVelo > fastest)
        {
            maxEngineAngVeloDelta -= engineAngularVelo - fastest;
            engineAngularVelo = Math.Clamp(engineAngularVelo, slowest, 1.015f * fastest);
        }
        else if (!CanStall && engineAngularVelo < slowest)
        {
            maxEngineAngVeloDelta += slowest - engineAngularVelo;
            engineAngularVelo = Math.Clamp(engineAngularVelo, 0.95f * slowest, 1.05f * fastest);
        }
        if (!float.IsFinite(engineAngularVelo))
        {
            Log.Warning($"{drive.Name} engineAngularVelo out of range {engineAngularVelo}");
            drive.ResetDrivetrain();
        }
        return torque;
    }

    const float LeftOfReaction = 0.15f;

    /// <summary>Rolls the body to the side, as a reaction to the engine's torque.</summary>
    public void AddReactionTorque()
    {
        float size = MathF.CopySign(MathF.Min(MathF.Abs(netTorque), 2000), netTorque >= 0 ? 1 : -1);
        // In gear, the driven axles take most of the engine's reaction torque, so little is left to roll the body. All of it
        // would press one side down and pull the vehicle to that side.
        if (drive.Gearbox.ratio != 0 && drive.clutch.clutchPosition != 0)
            size *= LeftOfReaction / Math.Clamp(drive.velo / 5, 1, 4);
        if (float.IsFinite(size))
            drive.body!.AddLocalTorque(-size * Spec.engineOrientation);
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

    public void Clear() =>
        engineAngularVelo = rpm = torque = netTorque = netTorqueImpulse = currentPower = 0;

    /// <summary>Resets the engine's speed if it isn't a valid number, and calculates the engine's present power.</summary>
    public void MeasurePower()
    {
        if (!float.IsFinite(rpm))
        {
            Log.Warning($"{drive.Name} RPM out of range {rpm}");
            TurnAt(minRPM, minRPM * RPM2angularVelo);
        }
        currentPower = CalcEnginePower(rpm, powerMultiplier);
        if (!float.IsFinite(currentPower))
            Log.Warning($"{drive.Name} power out of range {currentPower}");
    }

    public FuelTank[] fuelTanks { get; private set; } = [];

    /// <summary>Sets <see cref="fuel"/> to false when all tanks are empty.</summary>
    void CheckTanks() =>
        fuel =
            fuelTanks.Length == 0
            || Array.Exists(fuelTanks, static t => t != null && t.currentFuel > 0);

    public void UseFuel()
    {
        if (RPMAtSpeedInLastGear != 0)
        {
            float speed = MathF.Max(3.6f * drive.velo, 50) / (Spec.fuelConsumptionSpeed + 0.00001f);
            istantConsumption =
                rpm
                * drive.throttle
                * Spec.fuelConsumptionAtCostantSpeed
                / (speed * speed * RPMAtSpeedInLastGear * secondsToCover100Km + 0.00001f);
        }
        CheckTanks();
    }

    /// <summary>Engine speed as a share of the red line.</summary>
    public float rpmFactor => rpm / maxRPM;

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
