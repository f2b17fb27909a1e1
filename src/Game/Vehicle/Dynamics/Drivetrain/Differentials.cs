namespace Vostrane.Game;

/// <summary>Distributes the engine's torque to the driven wheels.</summary>
public sealed class Differentials(Drivetrain drive)
{
    /// <summary>
    /// Which axles are driven: the rear one, the front one, all, or (XWD) those whose <see cref="Axle.powered"/> is true.
    /// </summary>
    public enum Transmissions
    {
        RWD = 0,
        FWD = 1,
        AWD = 2,
        XWD = 3,
    }

    public Transmissions transmission { get; private set; }

    /// <summary>Whether the driver has switched to two-wheel drive.</summary>
    public bool rwdOn { get; private set; }
    public Wheel[] poweredWheels { get; private set; } = [];
    Wheel[] leftWheels = [];
    Wheel[] rightWheels = [];

    /// <summary>
    /// 1 divided by the number of driven wheels: each wheel's equal share of the torque, also used to average values over
    /// these wheels.
    /// </summary>
    float drivetrainFraction = 1;

    /// <summary>Lock of the differentials in percent: 0 is open, 100 fully locked.</summary>
    public float differentialLockCoefficient { get; private set; } = 80;
    public bool lockedDiffs { get; private set; }

    /// <summary>Whether only the front wheels pull, which is called a front dig.</summary>
    public bool frontDig { get; private set; }

    /// <summary>Inertia of the driveline without engine and wheels, in kilogram square metres.</summary>
    public float drivetrainInertia { get; private set; } = 0.02f;

    /// <summary>Speed of the driveline behind the gearbox, in radians per second.</summary>
    public float differentialSpeed { get; private set; }

    /// <summary>Average speed of the driven wheels in radians per second.</summary>
    public float averageWheelsAngularVelo { get; private set; }
    public float wheelImpulse { get; private set; }

    /// <summary>Average forward speed of the driven tyres in metres per second, always positive.</summary>
    public float normalVeloAbs { get; private set; }
    float rotationalInertia;
    public float wheelTireVelo { get; private set; }
    public float avgPoweredWheelForwardSpeed { get; private set; }
    public float avgPoweredWheelDragTorque { get; private set; }
    public float avgPoweredWheelBrakeTorque { get; private set; }
    public float slipRatio { get; private set; }
    public float idealSlipRatio { get; private set; } = 0.4f;
    public float newWheelPoweredAvgSlip { get; private set; }

    /// <summary>
    /// Average speed of the driven wheels in revolutions per minute, below which locked differentials distribute the torque
    /// by the tyres' grip, and no longer by the wheels' speeds.
    /// </summary>
    const float StandingRPM = 40;
    float lockingTorqueImpulse;
    float tqLimit;

    // Values received over the network, if another player's game simulates this vehicle. For each wheel: how much faster it
    // turns than it would roll, in radians per second (forcedAngularVelocities), and how dirty it is (forcedMuddiness). For
    // the vehicle: the driveline's speed (forcedDiffSpeed).
    float[] forcedAngularVelocities = [];
    float[] forcedMuddiness = [];
    float forcedDiffSpeed;

    /// <summary>
    /// Creates the arrays for values from other players' games, and takes the rear wheels as the driven ones until <see
    /// cref="SetTransmission"/> chooses others.
    /// </summary>
    public void SetUp()
    {
        poweredWheels = drive.axles!.rearAxle.wheels;
        forcedAngularVelocities = new float[drive.axles.allWheels.Length];
        forcedMuddiness = new float[drive.axles.allWheels.Length];
    }

    /// <summary>
    /// Sets which wheels are driven, the driveline's inertia, and how strongly the differentials lock by themselves, in
    /// percent.
    /// </summary>
    public void Fit(Transmissions transmission, float inertia, float lockCoefficient) =>
        (this.transmission, drivetrainInertia, differentialLockCoefficient) = (
            transmission,
            inertia,
            lockCoefficient
        );

    /// <summary>
    /// Sets how strongly the differentials lock while the driver hasn't locked them, in percent: 0 is open, 100 fully locked.
    /// </summary>
    public void LockBy(float percent) => differentialLockCoefficient = percent;

    /// <summary>Locks the differentials, or opens them.</summary>
    public void Lock(bool locked) => lockedDiffs = locked;

    public void DigWithFront(bool digs) => frontDig = digs;

    /// <summary>
    /// Sets the driveline's speed in radians per second, and whether only the rear wheels are driven. Used to stop the
    /// driveline and to play back a recorded drive.
    /// </summary>
    public void TurnAt(float speed, bool rearOnly) =>
        (differentialSpeed, rwdOn) = (speed, rearOnly);

    /// <summary>Notes the driveline's speed in another player's game, and whether only the rear wheels are driven there.</summary>
    public void Follow(float speed, bool rearOnly) => (forcedDiffSpeed, rwdOn) = (speed, rearOnly);

    /// <summary>
    /// Notes how much faster a wheel turns in another player's game than it would roll, in radians per second, and how dirty
    /// it is.
    /// </summary>
    public void Follow(int wheel, float slide, float muddiness) =>
        (forcedAngularVelocities[wheel], forcedMuddiness[wheel]) = (slide, muddiness);

    /// <summary>Stops the driveline.</summary>
    public void Stop() => averageWheelsAngularVelo = differentialSpeed = 0;

    /// <summary>
    /// Chooses the driven wheels. With all-wheel drive, a sideIndex of 0 drives all wheels; to steer like a tank, -1 drives
    /// only the right ones, and 1 only the left ones.
    /// </summary>
    public void SetTransmission(Transmissions transmission, int sideIndex)
    {
        if (leftWheels.Length + rightWheels.Length != drive.axles!.allWheels.Length)
        {
            leftWheels = [.. drive.axles.allWheels.Where(static w => w.isLeft)];
            rightWheels = [.. drive.axles.allWheels.Where(static w => !w.isLeft)];
        }
        foreach (Wheel wheel in drive.axles.allWheels)
        {
            wheel.Couple(0, 0);
            wheel.isPowered = false;
        }
        if (transmission != Transmissions.XWD)
        {
            drive.axles.frontAxle.powered = transmission != Transmissions.RWD;
            drive.axles.rearAxle.powered = transmission != Transmissions.FWD;
            foreach (Axle axle in drive.axles.otherAxles)
                axle.powered = transmission == Transmissions.AWD;
        }
        poweredWheels = transmission switch
        {
            Transmissions.RWD => drive.axles.rearAxle.wheels,
            Transmissions.FWD => drive.axles.frontAxle.wheels,
            Transmissions.AWD when sideIndex < 0 => rightWheels,
            Transmissions.AWD when sideIndex > 0 => leftWheels,
            Transmissions.AWD => drive.axles.allWheels,
            _ =>
            [
                .. new[] { drive.axles.frontAxle, drive.axles.rearAxle }
                    .Concat(drive.axles.otherAxles)
                    .Where(static a => a.powered)
                    .SelectMany(static a => a.wheels),
            ],
        };
        foreach (Wheel wheel in poweredWheels)
            wheel.isPowered = true;
        drivetrainFraction = poweredWheels.Length == 0 ? 1 : 1f / poweredWheels.Length;
    }

    public void Clear() =>
        lockingTorqueImpulse = forcedDiffSpeed = differentialSpeed = wheelImpulse = 0;

    public void ToggleRWD(bool awd)
    {
        rwdOn = !awd;
        Log.Info($"toggling rwd {rwdOn}");
        transmission = awd ? Transmissions.AWD : Transmissions.RWD;
        SetTransmission(transmission, 0);
    }

    public void CheckRWD()
    {
        if (rwdOn && transmission != Transmissions.RWD)
            ToggleRWD(false);
        else if (!rwdOn && transmission == Transmissions.RWD)
            ToggleRWD(true);
    }

    /// <summary>
    /// Adds up the speeds, inertia and resistance of the driven wheels, before the engine is calculated.
    /// <c>totalRotationalInertia</c> returns the inertia of these wheels and the driveline together.
    /// </summary>
    public void InputValuesUpdate(float m_drivetrainInertia, out float totalRotationalInertia)
    {
        wheelImpulse = wheelTireVelo = rotationalInertia = normalVeloAbs = 0;
        avgPoweredWheelDragTorque = avgPoweredWheelBrakeTorque = avgPoweredWheelForwardSpeed = 0;
        float turning = 0;
        foreach (Wheel wheel in poweredWheels)
        {
            if (float.IsNaN(wheel.angularVelocity) || !wheel.isPowered)
                wheel.ResetWheel();
            wheelImpulse += wheel.wheelImpulse;
            wheelTireVelo += wheel.wheelTireVelo;
            rotationalInertia += wheel.rotationalInertia;
            turning += wheel.SmoothRPM * drive.Engine.RPM2angularVelo;
            avgPoweredWheelDragTorque += wheel.DragTorque;
            avgPoweredWheelBrakeTorque += wheel.BrakeTorque;
            float speed = wheel.newContavo.forwardFriction.speed;
            avgPoweredWheelForwardSpeed += speed;
            normalVeloAbs += MathF.Abs(speed);
        }
        if (!float.IsFinite(wheelTireVelo))
            wheelTireVelo = 0;
        averageWheelsAngularVelo = turning * drivetrainFraction;
        normalVeloAbs *= drivetrainFraction;
        wheelTireVelo *= drivetrainFraction;
        avgPoweredWheelDragTorque *= drivetrainFraction;
        avgPoweredWheelBrakeTorque *= drivetrainFraction;
        avgPoweredWheelForwardSpeed *= drivetrainFraction;
        totalRotationalInertia = rotationalInertia + m_drivetrainInertia;
        if (drive.Engine.rpm < 20)
            wheelImpulse = 0;
        differentialSpeed = averageWheelsAngularVelo;
        drive.clutch.TurnAt(differentialSpeed * drive.Gearbox.ratio);
        if (!float.IsFinite(drive.clutch.clutchSpeed))
        {
            Log.Warning(
                $"clutchspeed is NaN, diffspd {differentialSpeed},ratio {drive.Gearbox.ratio}"
            );
            drive.ResetDrivetrain();
        }
        drive.Engine.UseFuel();
        if (drive.Gearbox.ratio == 0)
            return;
        drive.clutch.UpdateLaunch();
        if (drive.signedVelo > 10)
            drive.Engine.MeetDriveline(
                drive.Gearbox.ratio * differentialSpeed,
                Maths.Clamp01(drive.clutch.clutchPosition * 0.1f)
            );
    }

    /// <summary>Moves the driveline's speed towards the engine's speed divided by the gear ratio, but never past it.</summary>
    public void UpdateDifferentialSpeed(float torque, float m_drivetrainInertia)
    {
        float add = 0;
        float target = 0;
        if (drive.Gearbox.ratio != 0)
        {
            add =
                (
                    wheelImpulse
                    + torque * Clock.FixedStep * drive.Gearbox.ratio * drive.clutch.clutchPosition
                    - drive.clutch.clutchPosition
                        * drive.clutch.clutchDragImpulse
                        / drive.Gearbox.ratio
                )
                / (
                    drive.Engine.EffectiveEngineInertia
                    + m_drivetrainInertia / (drive.Gearbox.ratio * drive.Gearbox.ratio)
                    + 0.00001f
                );
            target = drive.Engine.engineAngularVelo / drive.Gearbox.ratio;
        }
        float way = MathF.Abs(target - differentialSpeed);
        differentialSpeed += MathF.Min(MathF.Max(add, -way), way);
        if (float.IsNaN(differentialSpeed))
            differentialSpeed = 0;
        if (drive.IsRemote)
            differentialSpeed = forcedDiffSpeed;
        (idealSlipRatio, slipRatio, newWheelPoweredAvgSlip) = (0.4f, 0, 0);
    }

    /// <summary>
    /// Splits the torque among the driven wheels: an open differential gives the faster wheel more, a locked one the
    /// slower, and the lock coefficient blends between them.
    /// </summary>
    void DifferentialBiasComputation(float rpmTotal)
    {
        float open = 0;
        float locked = 0;
        float traction = 0;
        foreach (Wheel wheel in poweredWheels)
        {
            if (
                float.IsNaN(wheel.Bias)
                || float.IsNaN(wheel.openBias)
                || float.IsNaN(wheel.lockedBias)
            )
                wheel.Bias = wheel.openBias = wheel.lockedBias = drivetrainFraction;
            float part = rpmTotal == 0 ? 0 : wheel.newContavo.wheel.rpm / rpmTotal;
            // If the vehicle rolls against the selected gear, the wheel that turns fastest in the wrong direction counts as
            // the slowest one.
            if (rpmTotal * drive.Gearbox.ratio < 0)
                part = 2 * drivetrainFraction - part;
            wheel.openBias = part;
            float rest = (1 - part) * (1 - part);
            wheel.lockedBias = rest * rest * rest * rest * rest * rest;
            open += wheel.openBias;
            locked += wheel.lockedBias;
            traction += wheel.newContavo.traction;
        }
        float lockPart = Maths.Clamp01(differentialLockCoefficient / 100);
        // Near a standstill the wheels' speeds tell nothing, so locked differentials then give more torque to the wheels with
        // more grip.
        float standing =
            traction > 0
                ? 1 - Maths.Clamp01(MathF.Abs(rpmTotal) * drivetrainFraction / StandingRPM)
                : 0;
        foreach (Wheel wheel in poweredWheels)
        {
            if (rpmTotal == 0)
            {
                wheel.Bias = wheel.openBias = wheel.lockedBias = drivetrainFraction;
                continue;
            }
            wheel.openBias /= open;
            wheel.lockedBias /= locked;
            if (lockedDiffs)
                wheel.lockedBias +=
                    (wheel.newContavo.traction / traction - wheel.lockedBias) * standing;
            wheel.Bias = lockedDiffs
                ? wheel.lockedBias
                : wheel.openBias + (wheel.lockedBias - wheel.openBias) * lockPart;
        }
    }

    /// <summary>
    /// Gives each driven wheel its part of the engine's torque. <c>redLine</c> is the wheels' fastest spin in the engaged gear,
    /// in radians per second.
    /// </summary>
    public void ApplyWheelsUpdate(float torque, float m_drivetrainInertia, float redLine)
    {
        CarController driver = drive.carController!;
        bool tankSteer = driver.tankSteer;
        if (tankSteer)
            SetTransmission(
                Transmissions.AWD,
                MathF.Abs(driver.steering) > 0.95f ? Maths.Round(driver.steering) : 0
            );
        float sum = 0;
        foreach (Wheel wheel in poweredWheels)
            sum += wheel.SmoothRPM;
        DifferentialBiasComputation(sum);
        LockedWheels? locked =
            lockedDiffs && !tankSteer
                ? new LockedWheels(averageWheelsAngularVelo, SharedResistance())
                : null;
        foreach (Wheel wheel in drive.axles!.allWheels)
            if (!wheel.isPowered)
                wheel.Turn(default);
        foreach (Wheel wheel in poweredWheels)
            wheel.Turn(
                new(
                    TorqueFor(
                        wheel,
                        driver,
                        torque,
                        redLine,
                        m_drivetrainInertia,
                        out float inertia
                    ),
                    redLine,
                    inertia,
                    locked
                )
            );
        if (poweredWheels.Length > 0)
            newWheelPoweredAvgSlip /= poweredWheels.Length;
        if (!drive.IsRemote)
            return;
        for (int i = 0; i < drive.axles.allWheels.Length && i < forcedAngularVelocities.Length; i++)
        {
            drive
                .axles.allWheels[i]
                .Spin(
                    forcedAngularVelocities[i] + drive.signedVelo / drive.axles.allWheels[i].radius
                );
            drive.axles.allWheels[i].Mud.Show(forcedMuddiness[i]);
        }
    }

    /// <summary>
    /// Returns the average torque with which brakes and rolling resistance slow the driven wheels. Below 5 m/s it is reduced,
    /// down to a quarter at a standstill.
    /// </summary>
    float SharedResistance()
    {
        float torque = avgPoweredWheelBrakeTorque + avgPoweredWheelDragTorque;
        float speed = MathF.Abs(avgPoweredWheelForwardSpeed);
        return speed < 5 ? torque * (0.25f + 0.75f * speed / 5) : torque;
    }

    /// <summary>
    /// Returns the torque in newton metres for a driven wheel. <c>engineInertia</c> is the part of the engine's inertia that
    /// this wheel has to turn.
    /// </summary>
    float TorqueFor(
        Wheel wheel,
        CarController driver,
        float torque,
        float redLine,
        float m_drivetrainInertia,
        out float engineInertia
    )
    {
        engineInertia = 0;
        if (driver.brakesLocked)
            wheel.Spin(0);
        if (
            driver.brakesLocked
            || frontDig && wheel.wheelPos is not (WheelPos.FRONT_LEFT or WheelPos.FRONT_RIGHT)
        )
            return 0;
        float dt = Clock.FixedStep;
        float lockCoefficient =
            driver.tankSteer && MathF.Abs(driver.steering) > 0.2f ? 0 : differentialLockCoefficient;
        float spin = drive.Engine.revLimiter
            ? Math.Clamp(wheel.angularVelocity, -redLine, redLine)
            : wheel.angularVelocity;
        lockingTorqueImpulse =
            dt * lockCoefficient * (averageWheelsAngularVelo - wheel.angularVelocity);
        wheel.Couple(
            lockingTorqueImpulse * wheel.clutchForTankSteer,
            drivetrainFraction
                * drive.Gearbox.ratio
                * drive.Gearbox.ratio
                * m_drivetrainInertia
                * drive.clutch.clutchPosition
                * wheel.clutchForTankSteer
        );
        if (float.IsNaN(wheel.Bias))
            wheel.Bias = drivetrainFraction;
        slipRatio += wheel.slipRatio * drivetrainFraction;
        idealSlipRatio += wheel.idealSlipRatio * drivetrainFraction;
        newWheelPoweredAvgSlip += wheel.newContavo.forwardFriction.slip;
        float pull = 0;
        if (drive.Gearbox.ratio != 0)
        {
            tqLimit =
                drive.Engine.powerMultiplier
                * MathF.Abs(
                    (
                        m_drivetrainInertia / (drive.Gearbox.ratio * drive.Gearbox.ratio)
                        + drive.Engine.engineInertia
                    )
                        * drive.Engine.maxEngineAngVeloDelta
                        / dt
                );
            float limited = MathF.Min(MathF.Max(torque, -tqLimit), tqLimit);
            pull =
                wheel.clutchForTankSteer
                * drive.clutch.clutchPosition
                * wheel.Bias
                * limited
                * drive.Gearbox.ratio;
            float follows = Maths.Clamp01(
                spin / (drive.Engine.engineAngularVelo / drive.Gearbox.ratio + 0.0001f)
            );
            engineInertia =
                Math.Clamp(drive.throttle * follows * follows * follows, 0.2f, 1)
                    * MathF.Pow(drive.clutch.clutchPosition, 1.5f)
                    * wheel.Bias
                    * drive.Gearbox.ratio
                    * drive.Gearbox.ratio
                    * drive.Engine.engineInertia
                + 0.00001f;
        }
        if (
            !wheel.Health.isBroken
            && drive.throttle > 0.02f
            && driver.brake < 0.3f
            && MathF.Abs(spin)
                < drive.Engine.maxRPM
                    * drive.Engine.RPM2angularVelo
                    / (drive.Gearbox.ratio + 0.00001f)
        )
        {
            float equalising =
                (differentialSpeed - spin) * wheel.rotationalInertia * wheel.Bias / dt;
            if (pull == 0 || pull > 0 == equalising >= 0)
                pull += equalising;
        }
        // A low gear multiplies the engine's braking, just as it multiplies the engine's pull.
        float throughGears = MathF.Max(
            1,
            MathF.Abs(drive.Gearbox.ratio) * drivetrainFraction * drive.clutch.clutchPosition
        );
        wheel.BrakeByEngine(
            drive.Gearbox.shiftingType == GarageManager.ShiftingType.RealisticAuto
            && drive.Gearbox.autoGear == Gearbox.AutoGears.P
                ? wheel.brakeFrictionTorque
                : (torque - drive.Engine.netTorque) * throughGears
        );
        return wheel.isSuspended ? 0 : pull;
    }
}
