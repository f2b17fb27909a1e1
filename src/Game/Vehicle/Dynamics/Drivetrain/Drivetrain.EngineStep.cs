/*
 * Works out the engine's torque and speed for a physics step. CalcPowerMultiplication and
 * CalcAirIntakeEfficiencyCapThrottle set the power factor and limit the throttle; CalcEngine turns
 * torque less friction into netTorque and its impulse, and refreshes rpm. IntegrateEngineSpeed
 * then changes engineAngularVelo by that torque less the clutch's drag, so it needs the results of
 * CalcEngine and UpdateClutchImpulse. The rev limiter's state is shared: CalcEngine sets it and
 * cuts the torque, and TimeRevLimiter lifts it again.
 */
namespace Vostrane.Game;

/// <summary>What the engine does in each physics step, and what holds it back.</summary>
public partial class Drivetrain
{
    public bool canStall;
    public bool revLimiter;

    /// <summary>Seconds without fuel at the red line; 0 only caps the speed.</summary>
    public float revLimiterTime = 0.1f;

    /// <summary>The crankshaft's axis in the body.</summary>
    public Vector3 engineOrientation = Vector3.UnitZ;

    /// <summary>0.7 is best.</summary>
    public float fuelMixture = 0.5f;
    public float nitrousMult = 1;
    float externalMultiplier = 1;
    bool calcOverfills = true;
    bool connectEngineAngularVelo = true;
    float engineAngularVeloConnectionMult = 1;
    float _fuelConsumptionAtCostantSpeed = 4.3f;
    float _fuelConsumptionSpeed = 130;

    public float rpm;

    /// <summary>Radians per second.</summary>
    public float engineAngularVelo;
    public float oldThrottle;
    public float torque;
    /// <summary>
    /// The torque that CalcEngine starts from in each step, before the rev limiter may cut it to
    /// zero.
    /// </summary>
    float launchTorque;
    public float frictionTorque;
    public float netTorque;
    float netTorqueImpulse;
    public float currentPower;
    public float powerMultiplier = 1;
    float mixturePowerMult = 1;
    public float activeSpeedLimit;
    /// <summary>
    /// Replaces the whole computed limit, upgrades included, for vehicles with aiCar set; in km/h
    /// like activeSpeedLimit.
    /// </summary>
    public float aiSpeedLimit;
    public bool revLimiterTriggered;
    public bool revLimiterReleased;
    public bool startEngine;
    public float timer;
    float maxEngineAngVeloDelta;

    /// <summary>How well the engine breathes, 0.05 to 1; less under water.</summary>
    float airIntakeEfficiency = 1;
    bool fuel = true;
    public float istantConsumption;
    float RPMAtSpeedInLastGear;
    float secondsToCover100Km;
    float nitroTimer;
    public float misfireMult = 1;

    /// <summary>A lean mixture has just failed to burn.</summary>
    public bool misfiring;

    /// <summary>Mean size of the driven tyres' forward speed, m/s.</summary>
    float normalVeloAbs;

    /// <summary>Litres per 100 km at fuelConsumptionSpeed.</summary>
    public float fuelConsumptionAtCostantSpeed
    {
        get => _fuelConsumptionAtCostantSpeed;
        set => _fuelConsumptionAtCostantSpeed = MathF.Max(value, 0);
    }

    /// <summary>km/h.</summary>
    public float fuelConsumptionSpeed
    {
        get => _fuelConsumptionSpeed;
        set => _fuelConsumptionSpeed = MathF.Max(value, 1);
    }

    void CalcPowerMultiplication()
    {
        if (body!.Velocity.Length() > 0.2f && nitrousMult > 1 && vehicleInfo!.MyCarMp())
            UseNitrous();
        throttle *= misfireMult;
        // Has to come before the lines below, which read both values: an electric vehicle gets the
        // best mixture and no nitrous.
        if (electric)
            (fuelMixture, nitrousMult) = (0.7f, 1);
        // Gives 1.1 at a mixture of 0.7, 1 at 0.5 and 0.95 at 1, so too rich costs as much as too
        // lean.
        mixturePowerMult = 1.1f - 0.5f * MathF.Abs(fuelMixture - 0.7f);
        powerMultiplier = CalcPowerLimiter() * mixturePowerMult * nitrousMult;
    }

    void UseNitrous()
    {
        int count = BackendLogin.GetConsumable(PremiumConsumable.ConsumableType.Nitrous);
        if (count < 1)
        {
            nitrousMult = 1;
            return;
        }
        // Adds up the time of use over separate bursts, as only a payment clears it. Each time it
        // passes two seconds, two units are taken, or the last one if only one is left.
        nitroTimer += Clock.FixedStep;
        if (nitroTimer <= 2)
            return;
        BackendLogin.ConsumeItem(PremiumConsumable.ConsumableType.Nitrous, Math.Min(count, 2));
        nitroTimer = 0;
    }

    /// <summary>Full power up to about three quarters of the speed limit, almost none a tenth above it.</summary>
    float CalcPowerLimiter()
    {
        float limit = SpeedLimit + 60 * nitrousMult;
        if (carUpgrader != null)
            limit += 1.5f * carUpgrader!.SuspUpgradeLevel + 1.5f * carUpgrader.WhlUpgradeLevel;
        // Whatever the vehicle's own limit and upgrades give, the result is at least 280 km/h, or
        // 320 from engine level 7.
        activeSpeedLimit = MathF.Max(limit, engineUpgradeLevel >= 7 ? 320 : 280);
        if (electric)
            activeSpeedLimit += 100;
        if (activeSpeedLimit <= 0.1f)
            activeSpeedLimit = 100;
        if (vehicleInfo!.aiCar)
            activeSpeedLimit = aiSpeedLimit;
        else if (misfiring)
            return 0.25f;
        // With a limit of 280, power starts to fall at about 217 km/h. At 259 km/h over is 0.5 and
        // the factor 0.55; from 308 km/h it stays at 0.05. The lower clamp makes 0.975 the most
        // that this factor gives.
        float over =
            (3.6f * normalVeloAbs - 0.75f * activeSpeedLimit)
            / (0.35f * activeSpeedLimit + 0.00001f);
        float factor = 1.05f - Math.Clamp(over, 0.075f, 1);
        return vehicleInfo.aiCar ? aiPerfMult * factor : factor;
    }

    void CalcAirIntakeEfficiencyCapThrottle()
    {
        if (IntakeEfficiency is not { } intake || electric)
            airIntakeEfficiency = 1;
        else
        {
            // Follows the intake by 1.5% of the gap per step, so a short splash hardly matters and
            // the engine recovers gradually afterwards.
            airIntakeEfficiency = Math.Clamp(
                airIntakeEfficiency + (intake - airIntakeEfficiency) * 0.015f,
                0.05f,
                1
            );
            if (airIntakeEfficiency < 0.5f)
            {
                float e = airIntakeEfficiency;
                // Starved of air, the engine can't rev out: with 1500 and 6000 rpm as the bounds,
                // an efficiency of 0.4 holds it to 3300.
                engineAngularVelo = Math.Clamp(
                    engineAngularVelo,
                    0,
                    (engageRPM + e * (maxRPM - engageRPM)) * RPM2angularVelo
                );
                rpm = Math.Clamp(rpm, 0, engageRPM + Maths.Clamp01(1 - e) * (maxRPM - engageRPM));
            }
        }
        // Full air allows full throttle; the lowest efficiency, 0.05, still leaves about a tenth.
        throttle = Math.Clamp(throttle, 0, 0.95f * airIntakeEfficiency + 0.05f);
    }

    void CalcEngine()
    {
        if (!float.IsFinite(rpm))
            rpm = engineAngularVelo = 0;
        torque = launchTorque;
        // The limiter cuts only out of gear or when the driveline keeps up with the engine. While
        // the driveline lags behind, as with a slipping clutch, the torque stays on to pull it
        // along.
        if (
            revLimiterTriggered
            && (ratio == 0 || differentialSpeed >= engineAngularVelo / (ratio + 0.01f))
        )
            torque = throttle = 0;
        frictionTorque = CalcEngineFrictionTorque(powerMultiplier, rpm);
        netTorque = torque - frictionTorque;
        if (!float.IsFinite(torque))
            Log.Warning($"{Name} torque out of range {torque}");
        // Must precede the computation of the slowest speed, which would otherwise be zero and
        // leave the engine without an idle speed.
        if (minRPM == 0)
            minRPM = 700;
        // Friction goes too, so that a standing engine isn't turned backwards by it.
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
            // Low range, or a limiter without a cut-off time, holds the engine exactly at the red
            // line. Otherwise it may overshoot here, and the torque is cut from the next step on.
            if (lowGearEngaged || revLimiter && revLimiterTime == 0)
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
        // Comes last so that rpm reflects the limits above. IntegrateEngineSpeed doesn't refresh
        // it.
        rpm = engineAngularVelo * angularVelo2RPM;
    }

    /// <summary>
    /// The clutch and the integration both use this value, so they agree on how hard the engine is
    /// to speed up.
    /// </summary>
    float EffectiveEngineInertia => engineInertia * powerMultiplier * externalMultiplier;

    void IntegrateEngineSpeed()
    {
        float dt = Clock.FixedStep;
        float inertia = EffectiveEngineInertia;
        if (!float.IsFinite(inertia))
            Log.Warning("m_engineInertia is NaN or inf");
        float drag = clutchDragImpulse * clutchPosition * clutchDragMult;
        // An automatic clutch slips rather than choke the engine: else no vehicle could start on a slope.
        float pulling =
            effectiveEngageRPM + 0.5f * throttle * MathF.Max(maxTorqueRPM - effectiveEngageRPM, 0);
        // With pulling at 2500 rpm, an engine at 1250 gives the clutch at most half of its net
        // impulse and keeps the rest to gain speed. Without positive net torque the clutch takes
        // nothing.
        if (autoClutch && throttle > 0.1f && clutch!.speedDiff > 0 && rpm < pulling)
            drag = MathF.Min(drag, MathF.Max(netTorque, 0) * dt * rpm / pulling);
        engineAngularVelo += launchMult * (netTorque * dt - drag) / (inertia + 0.00001f);
        maxEngineAngVeloDelta = maxTorque / (inertia + 0.00001f) * dt * powerMultiplier;
        if (calcOverfills)
        {
            float slowest = minRPM * RPM2angularVelo;
            float fastest = maxRPM * RPM2angularVelo;
            if (engineAngularVelo > fastest)
            {
                maxEngineAngVeloDelta -= engineAngularVelo - fastest;
                // Leaves up to 1.5% above the red line, so CalcEngine still sees the overshoot and
                // triggers the limiter. Math.Clamp throws if its bounds are reversed, so minRPM
                // must stay below maxRPM.
                engineAngularVelo = Math.Clamp(engineAngularVelo, slowest, 1.015f * fastest);
            }
            else if (engineAngularVelo < slowest)
            {
                maxEngineAngVeloDelta += slowest - engineAngularVelo;
                engineAngularVelo = Math.Clamp(engineAngularVelo, 0.95f * slowest, 1.05f * fastest);
            }
        }
        // NaN fails both comparisons above and so passes the clamps unchanged; here it is caught
        // and the drivetrain reset.
        if (float.IsFinite(engineAngularVelo))
            return;
        Log.Warning($"{Name} engineAngularVelo out of range {engineAngularVelo}");
        Log.Warning($"ratio {ratio}");
        Log.Warning($"throttle {throttle}");
        Log.Warning($"idlethrottle {idlethrottle}");
        Log.Warning($"gear {gear}");
        ResetDrivetrain();
    }

    /// <summary>
    /// Share of the reaction that reaches the body in gear. It shrinks further with speed: 15% up
    /// to 5 m/s, 7.5% at 10 and 3.75% from 20 on.
    /// </summary>
    const float LeftOfReaction = 0.15f;

    /// <summary>The body leans against the engine.</summary>
    void AddReactionTorque()
    {
        float size = MathF.CopySign(MathF.Min(MathF.Abs(netTorque), 2000), netTorque >= 0 ? 1 : -1);
        // The axles push back while they are driven. What was left would load one side more, and pull the vehicle to it.
        if (ratio != 0 && clutch!.clutch_position != 0)
            size *= LeftOfReaction / Math.Clamp(velo / 5, 1, 4);
        if (float.IsFinite(size))
            body!.AddLocalTorque(-size * engineOrientation);
    }

    void TimeRevLimiter()
    {
        if (!revLimiter)
        {
            revLimiterTriggered = false;
            return;
        }
        if (!revLimiterTriggered)
            return;
        timer += Clock.FixedStep;
        if (timer < revLimiterTime)
            return;
        // Clearing the timer gives the next cut its full length. If the engine is still at the red
        // line, CalcEngine triggers the limiter again, which makes the revs bounce.
        timer = 0;
        revLimiterTriggered = false;
    }

    /// <summary>Clears what a broken number may have reached.</summary>
    public void ResetDrivetrain()
    {
        // These values feed each other from step to step, so one left at NaN would spread again.
        // An engine that can't stall is lifted back to idle by the next CalcEngine.
        throttle = engineAngularVelo = clutchPosition = lockingTorqueImpulse = 0;
        forcedRpm = forcedDiffSpeed = rpm = torque = differentialSpeed = clutchSpeed = 0;
        netTorque = netTorqueImpulse = clutchDragImpulse = wheelImpulse = 0;
        forcedEngineAngularVelo = forcedClutchPosition = 0;
        gear = 1;
    }
}
