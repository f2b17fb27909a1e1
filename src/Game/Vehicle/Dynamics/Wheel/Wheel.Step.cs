/*
 * Runs the wheel's share of a physics step: steering and brake or drag torques are worked out
 * here, and the solver's contact results are read back into the wheel's state. OnPhysicsStep picks
 * a reduced path for menus or StepDriving, which removes invalid or excessive spin, steps the
 * mount and then branches on whether the solver reports ground contact. The ground path builds
 * inertia and friction before RoadForce, because the impulse passed back to the drivetrain is
 * limited by them. The air path clears the contact values, and refills some of them if the wheel
 * turns in water or deep mud. lastIsGrounded carries the contact state from one step to the next.
 */
namespace Vostrane.Game;

public partial class Wheel
{
    protected override void OnPhysicsStep()
    {
        VehicleInfo vehicle = drivetrain!.vehicleInfo!;
        if (vehicle.otherPlayersCar && !vehicle.mpInited && Membership.InRoom)
            return;
        // A broken wheel is skipped just for computer-driven cars and in menus; on other vehicles
        // it is still simulated, as a bare hub. A carried vehicle's wheels are skipped in any
        // case.
        if (Health.isBroken && (aiCar || isMenu) || IsCarried)
            return;
        if (isMenu)
            StepInMenu();
        else
            StepDriving();
    }

    void StepInMenu()
    {
        SetAdjustedSteering();
        // The full brake torque is applied whatever the brake input is, so the vehicle stays put
        // in the menu.
        BrakeTorque = brakeFrictionTorque;
        steerAngle = adjustedSteering * maxSteeringAngle;
        Mount.StepInMenu();
        Mount.Report();
        // Compare before the next line overwrites lastIsGrounded, or a landing would never show.
        justLanded = !lastIsGrounded && newContavo.isGrounded;
        lastIsGrounded = newContavo.isGrounded;
    }

    void StepDriving()
    {
        SetAdjustedSteering();
        steerAngle = SteeringLock * adjustedSteering;
        // NaN needs its own test, because the comparison with 500 below is false for it.
        if (float.IsNaN(angularVelocity))
            ResetWheel();
        if (MathF.Abs(angularVelocity) > 500)
        {
            drive = drive with { Torque = 0 };
            Spin(0);
            totalFrictionTorque = frictionAngularDelta = 0;
        }
        Mount.Step();
        if (newContavo.isGrounded)
            StepOnGround();
        else
            StepInAir();
        // Updated after the branch, since StepOnGround still needs the previous step's value to
        // detect a landing.
        lastIsGrounded = newContavo.isGrounded;
        Mount.Report();
    }

    void StepOnGround()
    {
        float dt = Clock.FixedStep;
        onGroundDown = true;
        velo = cardynamics!.velo * 3.6f;
        pos = Position;
        wheelVelo = newContavo.pointVelocity;
        // Must come before the inertia and friction sums: for an unpowered wheel it clears the
        // drivetrain's inertia and the engine's braking.
        RollingResistance();
        if (!float.IsFinite(rotationalInertia))
        {
            Log.Warning($"rotationalInertia is nan, rotationalInertia {rotationalInertia}");
            ResetWheel();
            // ResetWheel leaves rotationalInertia alone, so it is cleared here; drivetrainInertia
            // below is cleared by ResetWheel itself.
            rotationalInertia = 0;
        }
        if (!float.IsFinite(drivetrainInertia))
        {
            Log.Warning($"drivetrainInertia is nan, drivetrainInertia {drivetrainInertia}");
            ResetWheel();
        }
        // The tiny addend keeps the division for frictionAngularDelta finite when both inertias
        // are 0.
        totalRotationalInertia = rotationalInertia + 0.000001f + drivetrainInertia;
        // Engine braking fades out as the throttle opens. With full throttle, brake 0.5,
        // brakeFrictionTorque 1500 and no handbrake, the sum is 0 + 0.5 * 2 * 1500 = 1500.
        totalFrictionTorque =
            MathF.Abs(engineBrakeTorque * (1 - drivetrain!.throttle))
            + brake * 2 * brakeFrictionTorque
            + (drivetrain.velo > 4 ? 3 : 1) * handbrake * 2 * handbrakeFrictionTorque;
        totalFrictionTorqueImpulse = totalFrictionTorque * dt;
        frictionAngularDelta = totalFrictionTorqueImpulse / totalRotationalInertia;
        BrakeTorque = totalFrictionTorque;
        DragTorque = rollingResistanceTorque + wheelFrictionTorque;
        hitDown = newContavo.wheelHit.raycastHit;
        hitDown.Point = newContavo.wheelHit.point;
        modelPosition = newContavo.wheel.visualWorldPosition;
        if (fullSim)
        {
            // Runs before compression is renewed below, so it sees the value of the previous step.
            WatchLandings();
            bumps.RollTo(pos, absRoadVelo, isDirty || mudding);
        }
        if (partialSim)
        {
            groundNormal = hitDown.Normal;
            // Travel times the spring's compression: 0.2 m of travel at 0.25 gives 0.05 m.
            compression = suspensionTravel * (1 - (1 - newContavo.spring.compression));
        }
        Effects.CalcMudEmitter();
        Mud.Wade(partialSim);
        if (partialSim)
        {
            Grip.UpdateAir();
            normalForce = newContavo.spring.force;
            RoadForce(hitDown);
        }
        // Road speed minus tread speed: at 10 m/s, a wheel of radius 0.4 m spinning at 20 rad/s
        // slides by 10 - 8 = 2 m/s. With 1.5 m/s sideways, slipVelo is then 2.5.
        float slide =
            newContavo.forwardFriction.speed
            - newContavo.wheel.angularVelocity * newContavo.wheel.radius;
        slipVelo = MathF.Sqrt(slide * slide + wheelRoadVeloLat * wheelRoadVeloLat);
        // Sideways speed hardly counts for smoke: 10 m/s of it without lengthwise slide gives 0.1
        // here, but 10 in slipVelo.
        Effects.slipVeloSmoke = MathF.Sqrt(slide * slide + 0.001f * MathF.Abs(wheelRoadVeloLat));
        if ((!aiCar || drivetrain.vehicleInfo!.visible) && Clock.TimeScale > 0.1f)
        {
            Effects.CalcSkidmarks();
            Effects.CalcSkidSmall();
        }
        if (caliperCol != null)
        {
            if (mudding)
                brakeSolidFrom = Clock.StepTime + 0.3;
            // The brake has no collider on a hub that has lost its wheel, or the vehicle would stand on the brake.
            bool solid = Clock.StepTime >= brakeSolidFrom && !Health.isBroken;
            if (caliperCol!.Enabled != solid)
                caliperCol.Enabled = solid;
        }
        Effects.PressMudPatch();
        slipRatio = newContavo.forwardFriction.slip;
        justLanded = !lastIsGrounded;
        if (justLanded)
            Effects.Land();
    }

    void RollingResistance()
    {
        // Proportional to the spring's force, so an unloaded wheel has no rolling resistance. A
        // broken wheel rolls 15 times as hard.
        rollingResistanceTorque =
            radiusLoaded
            * Ground.Rolling
            * (Health.isBroken ? 15 : 1)
            * newContavo.spring.force
            * 0.5f
            * Grip.Air.Rolling
            / (Spec.wheelSizeTorqueMult + 0.000001f)
            * (1 + bumps.Depth)
            / 2.05f;
        if (isPowered)
            return;
        rollingResistanceTorque *= MathF.Min(Grip.Hold.Ahead, 1);
        drivetrainInertia = engineBrakeTorque = 0;
    }

    /// <summary>Compares the spring's compression with that of a fifth of a second ago, to detect landings for their sound.</summary>
    void WatchLandings()
    {
        // Eleven calls return early and the twelfth compares; dCompression keeps its value in
        // between. The count pauses in the air, where this isn't called.
        if (++frames < 12)
            return;
        frames = 0;
        dCompression = compression - lastSlowCompression;
        lastSlowCompression = compression;
    }

    /// <summary>
    /// Moves the spin towards 0 by at most the given amount without reversing it: 5 by 2 gives 3,
    /// -5 by 2 gives -3, and 1 by 2 gives 0. A NaN spin also gives 0.
    /// </summary>
    static float Slow(float spin, float by) =>
        MathF.Abs(spin) > by ? spin - by * (spin >= 0 ? 1 : -1) : 0;

    void StepInAir()
    {
        justLanded = onGroundDown = false;
        modelPosition = newContavo.wheel.visualWorldPosition;
        Effects.StopMudSpray();
        Mud.Leave();
        compression = normalForce = roadTorqueImpulse = wheelImpulse = 0;
        wheelRoadVelo = wheelRoadVeloLat = absRoadVelo = wheelTireVelo = 0;
        slipRatio = idealSlipRatio = 0;
        lateralSlip = slipVelo = Effects.slipVeloSmoke = 0;
        wheelVelo = Vector3.Zero;
        radiusLoaded = radius;
        Effects.EndSkid();
        Mount.Settle();
        Grip.LeaveGround();
        totalFrictionTorque =
            MathF.Abs(engineBrakeTorque * (1 - drivetrain!.throttle))
            + 2 * brake * brakeFrictionTorque
            + 2 * handbrake * handbrakeFrictionTorque;
        // In the air, the total friction torque already includes the brakes. So all of it counts as drag, and the separate
        // brake torque is 0.
        (DragTorque, BrakeTorque) = (totalFrictionTorque, 0);
        // The total inertia, which includes the drivetrain's share, is 0 until the wheel first touches the ground. Until
        // then, the wheel's own inertia is used.
        if (totalRotationalInertia == 0)
            totalRotationalInertia = rotationalInertia + 0.0001f;
        if (waterDetector is { inWater: true } or { inDeepMud: true })
            TurnInWater();
        Mud.ThrowOff();
    }

    void TurnInWater()
    {
        // Replaces the split made in StepInAir: brakes and water now count as brake torque, and
        // drag is rolling resistance plus wheelFrictionTorque.
        totalFrictionTorque += waterFriction;
        // The slip divisor is held between 1 and 2.05, so slip of 0 can't divide by zero and slip
        // of 3 divides by 2.05.
        rollingResistanceTorque =
            newContavo.spring.force
            * Ground.Rolling
            * radiusLoaded
            * 0.5f
            * Grip.Air.Rolling
            / (Spec.wheelSizeTorqueMult + 0.000001f)
            / Math.Clamp(newContavo.forwardFriction.slip + 0.000001f, 1, 2.05f);
        totalFrictionTorqueImpulse = totalFrictionTorque * Clock.FixedStep;
        frictionAngularDelta = totalFrictionTorqueImpulse / totalRotationalInertia;
        BrakeTorque = totalFrictionTorque;
        DragTorque = rollingResistanceTorque + wheelFrictionTorque;
        Spin(
            Slow(
                angularVelocity
                    + (lockingTorqueImpulse - roadTorqueImpulse) / totalRotationalInertia,
                frictionAngularDelta
            )
        );
        // Comes last because it derives wheelImpulse from the spin and friction impulse set above.
        SimpleRoadForce();
    }

    /// <summary>Clears the spin and all torques after a calculation gave an invalid number (NaN).</summary>
    public void ResetWheel()
    {
        drivetrainInertia = slipRatio = frictionAngularDelta = 0;
        Mud.Show(0);
        totalFrictionTorque = totalFrictionTorqueImpulse = 0;
        smoothRPM = prevSmoothRPM = engineBrakeTorque = 0;
        drive = drive with { Torque = 0 };
        BrakeTorque = steerAngle = 0;
        newContavo.Clear();
        Rest(newContavo.wheel.visual);
        Rest(newContavo.wheel.nonRotatingVisual);
        drivetrain!.ResetDrivetrain();
        Log.Warning("Resetting Wheel and Drivetrain to avoid NaN");

        static void Rest(GameObject? part)
        {
            if (part == null)
                return;
            part!.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            part.LocalScale = Vector3.One;
        }
    }
}
