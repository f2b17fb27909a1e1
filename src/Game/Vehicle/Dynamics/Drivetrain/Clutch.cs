namespace Vostrane.Game;

/// <summary>
/// The clutch between engine and gearbox. It calculates the impulse that brings the speeds of both together, and opens and
/// closes automatically or with the driver's pedal.
/// </summary>
public sealed class Clutch(Drivetrain drive)
{
    /// <summary>Speed of the engine minus that of the driveline, in radians per second.</summary>
    public float speedDiff { get; private set; }

    /// <summary>Position of the clutch: 0 is open, 1 closed.</summary>
    public float clutchPosition { get; private set; }

    /// <summary>True while the clutch opens slowly, as it does in low range.</summary>
    bool disengagingClutch;
    public bool engaging { get; private set; }

    /// <summary>Speed of the driveline at the clutch, in radians per second.</summary>
    public float clutchSpeed { get; private set; }
    public bool autoClutch { get; private set; } = true;
    public float engageRPM { get; private set; } = 1500;
    float reverseEngageRPM = 2000;
    float disengageRPM = 1000;
    public float effectiveEngageRPM { get; private set; } = 2000;

    /// <summary>Seconds that the clutch takes to close (not a speed, despite the name).</summary>
    public float clutchEngageSpeed { get; private set; }
    public float clutchDragImpulse { get; private set; }

    /// <summary>Factor on how fast the engine's speed changes: normally 1, rising towards 3 during a hard start.</summary>
    public float launchMult { get; private set; } = 1;

    /// <summary>Clutch position received over the network, if another player drives this vehicle: 0 is open, 1 closed.</summary>
    float forcedClutchPosition;

    /// <summary>Sets the engine speeds in revolutions per minute at which the clutch closes and opens.</summary>
    public void Fit(float engageRPM, float disengageRPM, float reverseEngageRPM)
    {
        this.engageRPM = engageRPM;
        (this.disengageRPM, this.reverseEngageRPM) = (disengageRPM, reverseEngageRPM);
    }

    /// <summary>Lets the clutch close by itself, or leaves it to the driver's foot.</summary>
    public void CloseByItself(bool automatic) => autoClutch = automatic;

    /// <summary>Holds the clutch at a position: 0 is open, 1 closed.</summary>
    public void Hold(float position) => clutchPosition = position;

    /// <summary>
    /// Stores the clutch position received over the network, if another player drives this vehicle. <see cref="FollowOwner"/>
    /// applies it.
    /// </summary>
    public void Follow(float position) => forcedClutchPosition = position;

    public void FollowOwner() => clutchPosition = forcedClutchPosition;

    public void StopOpening() => disengagingClutch = false;

    public void TurnAt(float speed) => clutchSpeed = speed;

    public void Clear() =>
        clutchPosition = clutchSpeed = clutchDragImpulse = forcedClutchPosition = 0;

    /// <summary>
    /// Engine speed that decides when the clutch closes. If a vehicle rolls without throttle, the speed of its driveline
    /// counts too.
    /// </summary>
    float ClosingRPM =>
        drive.throttle > 0.1f
            ? drive.Engine.rpm
            : MathF.Max(drive.Engine.rpm, clutchSpeed * drive.Engine.angularVelo2RPM);

    public void ClutchUpdate()
    {
        float target = drive.signedVelo > -1 ? engageRPM : reverseEngageRPM;
        effectiveEngageRPM += (target - effectiveEngageRPM) * Maths.Clamp01(Clock.FixedStep);
        if (
            (ClosingRPM >= effectiveEngageRPM || engaging)
            && autoClutch
            && drive.carController!.clutchInput == 0
            && clutchPosition != 1
            && drive.carController.handbrakeInput == 0
            && drive.Gearbox.ratio != 0
        )
            EngageClutch();
        if (drive.Engine.rpm == 0)
            drive.Engine.ReadSpeed();
        if (ClosingRPM <= disengageRPM && !engaging && autoClutch && !drive.Gearbox.lowGearEngaged)
            DisengageClutch();
        if (drive.throttle <= 0.1f && drive.carController!.brake > 0.9f)
            DisengageClutch();
    }

    /// <summary>Closes the clutch by one step, no further than the engine's speed allows.</summary>
    public void EngageClutch()
    {
        disengagingClutch = false;
        engaging = true;
        clutchEngageSpeed =
            drive.Engine.rpm < 0.5f * drive.Engine.maxPowerRPM && !drive.Engine.electric
                ? Math.Clamp(
                    clutchDragImpulse / (drive.Engine.netTorqueImpulse + 0.00001f),
                    0.33f,
                    1
                )
                : 0.25f;
        if (
            drive.Gearbox.lowGearEngaged
            && (drive.Gearbox.gear == 0 || !drive.carController!.analogThrottle)
        )
            clutchEngageSpeed = 3;
        clutchPosition += Clock.FixedStep / (clutchEngageSpeed + 0.00001f);
        clutchPosition = Maths.Clamp01(clutchPosition);
        if (drive.IsRemote)
            clutchPosition = forcedClutchPosition;
        float low = MathF.Min(disengageRPM, effectiveEngageRPM);
        float high = MathF.Max(disengageRPM, effectiveEngageRPM);
        float ceiling = high == low ? 0 : Maths.Clamp01((ClosingRPM - low) / (high - low));
        clutchPosition = MathF.Min(ceiling, clutchPosition);
        if (
            drive.Gearbox.automatic
                && (drive.Gearbox.lowGearEngaged ? clutchPosition > 0.3f : clutchPosition == 1)
            || clutchPosition == 1 && drive.Gearbox.gear == drive.Gearbox.nextGear
        )
        {
            engaging = false;
            drive.Gearbox.EndChange();
        }
    }

    public void DisengageClutch()
    {
        if (drive.Gearbox.lowGearEngaged)
        {
            disengagingClutch = clutchPosition > 0;
            if (disengagingClutch)
                clutchPosition -= 2 * Clock.FixedStep;
            if (clutchPosition <= 0)
                (clutchPosition, disengagingClutch) = (0, false);
        }
        else
        {
            clutchPosition = drive.Gearbox.automatic && drive.Gearbox.changingGear ? 0.25f : 0;
            disengagingClutch = false;
        }
        if (
            drive.throttle > 0.1f
            && drive.Engine.rpm >= disengageRPM
            && drive.Engine.rpm <= engageRPM
            && (drive.Differentials.frontDig || drive.carController!.handbrakeInput == 0)
        )
            clutchPosition = MathF.Max(
                clutchPosition,
                (drive.Engine.rpm - disengageRPM) / (engageRPM - disengageRPM + 0.00001f)
            );
        else if (drive.carController != null && drive.carController!.brake > 0.9f)
            clutchPosition = 0;
        if (drive.IsRemote)
            clutchPosition = forcedClutchPosition;
    }

    /// <summary>
    /// Returns the impulse with which the driveline holds the engine back in this step. An automatic clutch slips rather than
    /// choke the engine: else no vehicle could start on a slope.
    /// </summary>
    public float LoadOnEngine()
    {
        CarEngine engine = drive.Engine;
        float load = clutchDragImpulse * clutchPosition;
        float pulling =
            effectiveEngageRPM
            + 0.5f * drive.throttle * MathF.Max(engine.maxTorqueRPM - effectiveEngageRPM, 0);
        return autoClutch && drive.throttle > 0.1f && speedDiff > 0 && engine.rpm < pulling
            ? MathF.Min(
                load,
                MathF.Max(engine.netTorque, 0) * Clock.FixedStep * engine.rpm / pulling
            )
            : load;
    }

    public void UpdateClutchImpulse(float totalRotationalInertia)
    {
        if (drive.Gearbox.ratio == 0 || clutchPosition == 0)
        {
            clutchDragImpulse = 0;
            if (autoClutch)
                DisengageClutch();
            return;
        }
        clutchDragImpulse = GetDragImpulse(
            drive.Engine.engineAngularVelo,
            clutchSpeed,
            drive.Engine.EffectiveEngineInertia,
            totalRotationalInertia,
            drive.Gearbox.ratio,
            drive.Differentials.wheelImpulse,
            drive.Engine.netTorqueImpulse
        );
        if (!float.IsFinite(clutchDragImpulse))
            Log.Warning("clutchDragImpulse is NaN or inf after getting drag impulse");
    }

    /// <summary>
    /// Updates launchMult, the factor on how fast the engine's speed changes. It rises during a start with full throttle and
    /// high revs, and then falls back to 1.
    /// </summary>
    public void UpdateLaunch()
    {
        bool launching =
            clutchPosition >= 0.02f
            && drive.throttle >= 0.95f
            && drive.Engine.rpm <= 0.99f * drive.Engine.maxRPM
            && drive.Engine.rpm
                >= drive.Engine.minRPM + 0.5f * (drive.Engine.maxRPM - drive.Engine.minRPM)
            && drive.velo <= 15;
        launchMult += launching ? (3 - launchMult) * 0.2f : (1 - launchMult) * 0.035f;
    }

    /// <summary>
    /// Returns the impulse to take from the engine and give to the driveline, so that both have the same speed at the end of
    /// the step. Speeds are in radians per second at the clutch, impulses in newton metre seconds.
    /// </summary>
    public float GetDragImpulse(
        float engineSpeed,
        float driveSpeed,
        float engineInertia,
        float totalRotationalInertia,
        float ratio,
        float wheelImpulse,
        float engineTorqueImpulse
    )
    {
        speedDiff = engineSpeed - driveSpeed;
        float drivelineInertia = ratio == 0 ? 0 : totalRotationalInertia / (ratio * ratio);
        if (ratio == 0 || drivelineInertia + engineInertia == 0)
        {
            Log.Warning("Almost tried to divide by 0 ratio, returning zero to avoid nan");
            return 0;
        }
        float impulse =
            (
                drivelineInertia * engineTorqueImpulse
                + speedDiff * drivelineInertia * engineInertia
                - wheelImpulse / ratio * engineInertia
            ) / (drivelineInertia + engineInertia);
        if (float.IsFinite(impulse))
            return impulse;
        Log.Warning("DragImpulse is nan or inf");
        Log.Warning(
            $"engine_speed {engineSpeed}, drive_speed {driveSpeed}, engineInertia {engineInertia}, totalRotationalInertia {totalRotationalInertia}, ratio {ratio}, wheelImpulse {wheelImpulse}, engineTorqueImpulse {engineTorqueImpulse}"
        );
        return 0;
    }
}
