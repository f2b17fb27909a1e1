namespace Vostrane.Game;

public partial class Wheel
{
    protected override void OnPhysicsStep()
    {
        VehicleInfo vehicle = drivetrain!.vehicleInfo!;
        if (vehicle.otherPlayersCar && !vehicle.mpInited && Membership.InRoom)
            return;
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
        lean = 0;
        BrakeTorque = brakeFrictionTorque;
        steerAngle = adjustedSteering * maxSteeringAngle;
        bool onLiveAxle = SetCamberAndOffset();
        lean = FoldAngle(lean) - camber;
        if (!onLiveAxle)
            rimOffset -= rimOffset * 0.05f;
        ReportToLiveAxle();
        justLanded = !lastIsGrounded && newContavo.isGrounded;
        lastIsGrounded = newContavo.isGrounded;
    }

    static float FoldAngle(float angle)
    {
        if (angle > 100)
            angle -= 180;
        return angle < -100 ? angle + 180 : angle;
    }

    void StepDriving()
    {
        SetAdjustedSteering();
        steerAngle = maxSteeringAngle * adjustedSteering;
        if (float.IsNaN(angularVelocity))
            ResetWheel();
        if (MathF.Abs(angularVelocity) > 500)
        {
            drive = drive with { Torque = 0 };
            angularVelocity = totalFrictionTorque = frictionAngularDelta = 0;
        }
        SetCamberAndOffset();
        lean -= camber;
        if (newContavo.isGrounded)
            StepOnGround();
        else
            StepInAir();
        lastIsGrounded = newContavo.isGrounded;
        ReportToLiveAxle();
    }

    bool SetCamberAndOffset()
    {
        if (FollowLiveAxle())
            return true;
        if (isTTB && TTBArmRef != null)
        {
            float a = TTBArmRef!.LocalEulerAngles.X + ttbAngleOffset;
            lean = isLeft == reverseTTBRot ? -a : a;
            rimOffset = isMenu
                ? newContavo.spring.compression / (isLeft ? -10 : 10)
                : compression / (isLeft ? -20 : 20);
        }
        else if (
            drivetrain!.carUpgrader is { } upgrader
            && upgrader.SuspensionFitting.myFrontSuspension
                != DefaultAttachmentData.SuspensionTypes.None
        )
            SetIndependentCamberAndOffset();
        else if (!isMenu)
            lean = 0;
        return false;
    }

    /// <summary>
    /// Sets lean and sideways offset of a wheel with independent suspension: as the wheel drops, it moves inwards and its top
    /// leans outwards.
    /// </summary>
    void SetIndependentCamberAndOffset()
    {
        Spring spring = newContavo.spring;
        float side = isLeft ? 1 : -1;
        rimOffset = side * spring.length / 13;
        lean = Maths.Lerp(2 * side, -side, 1 - spring.compression);
    }

    void StepOnGround()
    {
        float dt = Clock.FixedStep;
        onGroundDown = true;
        velo = cardynamics!.velo * 3.6f;
        pos = Position;
        wheelVelo = newContavo.pointVelocity;
        RollingResistance();
        if (!float.IsFinite(rotationalInertia))
        {
            Log.Warning($"rotationalInertia is nan, rotationalInertia {rotationalInertia}");
            ResetWheel();
            rotationalInertia = 0;
        }
        if (!float.IsFinite(drivetrainInertia))
        {
            Log.Warning($"drivetrainInertia is nan, drivetrainInertia {drivetrainInertia}");
            ResetWheel();
        }
        totalRotationalInertia = rotationalInertia + 0.000001f + drivetrainInertia;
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
            WatchLandings();
            bumps.RollTo(pos, absRoadVelo, isDirty || mudding);
        }
        if (partialSim)
        {
            groundNormal = hitDown.Normal;
            compression = suspensionTravel * (1 - (1 - newContavo.spring.compression));
        }
        Effects.CalcMudEmitter();
        WadeThroughMud();
        if (partialSim)
        {
            air = TyreAir
                .On(
                    Spec.fakePressureMult,
                    mudding,
                    isDirty,
                    surfaceType == CarDynamics.SurfaceType.sand
                )
                .Helped(drivetrain.aiPerfMult);
            normalForce = newContavo.spring.force;
            RoadForce(hitDown);
        }
        float slide =
            newContavo.forwardFriction.speed
            - newContavo.wheel.angularVelocity * newContavo.wheel.radius;
        slipVelo = MathF.Sqrt(slide * slide + wheelRoadVeloLat * wheelRoadVeloLat);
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
    }

    void RollingResistance()
    {
        rollingResistanceTorque =
            radiusLoaded
            * rollingFrictionCoefficient
            * (Health.isBroken ? 15 : 1)
            * newContavo.spring.force
            * 0.5f
            * air.Rolling
            / (Spec.wheelSizeTorqueMult + 0.000001f)
            * (1 + bumps.Depth)
            / 2.05f;
        if (isPowered)
            return;
        rollingResistanceTorque *= MathF.Min(Hold.Ahead, 1);
        drivetrainInertia = engineBrakeTorque = 0;
    }

    /// <summary>Compares the spring's compression with that of a fifth of a second ago, to detect landings for their sound.</summary>
    void WatchLandings()
    {
        if (++frames < 12)
            return;
        frames = 0;
        dCompression = compression - lastSlowCompression;
        lastSlowCompression = compression;
    }

    /// <summary>Slows the vehicle in mud, which gives way under the tyre, until the wheel is out of it and clean again.</summary>
    void WadeThroughMud()
    {
        if (physicMaterial is not null && ReferenceEquals(physicMaterial, mudMaterial))
        {
            if (partialSim)
            {
                tireDeflectionMult +=
                    (mudMult * (1.2f - 0.2f * Spec.fakePressureMult) - tireDeflectionMult)
                    * Maths.Clamp01(8 * Clock.FixedStep);
                if (!mudding && !dragAdded)
                    AddMudDrag();
            }
            mudding = true;
            return;
        }
        if (!mudding || !partialSim)
            return;
        tireDeflectionMult +=
            ((isDirty ? dirtyMult : 1) - tireDeflectionMult)
            * Maths.Clamp01(Clock.FixedStep * MathF.Abs(angularVelocity));
        if (tireDeflectionMult < 1.15f)
            RemoveMudDrag();
        if (!(tireDeflectionMult >= 1.15f))
        {
            mudding = false;
            tireDeflectionMult = 1;
        }
    }

    void AddMudDrag()
    {
        axles!.addedDrag += 0.3f;
        body!.Drag += 0.3f;
        body.AngularDrag += 0.075f;
        dragAdded = true;
    }

    void RemoveMudDrag()
    {
        if (!dragAdded || axles!.addedDrag <= 0)
            return;
        axles.addedDrag -= 0.3f;
        body!.Drag = MathF.Max(body.Drag - 0.3f, 0);
        body.AngularDrag = MathF.Max(body.AngularDrag - 0.075f, 0);
        dragAdded = false;
    }

    static float Slow(float spin, float by) =>
        MathF.Abs(spin) > by ? spin - by * (spin >= 0 ? 1 : -1) : 0;

    void StepInAir()
    {
        justLanded = onGroundDown = false;
        modelPosition = newContavo.wheel.visualWorldPosition;
        tireDeflectionMult = 1;
        Effects.StopMudSpray();
        RemoveMudDrag();
        mudding = false;
        compression = normalForce = roadTorqueImpulse = wheelImpulse = 0;
        wheelRoadVelo = wheelRoadVeloLat = absRoadVelo = wheelTireVelo = 0;
        slipRatio = idealSlipRatio = 0;
        lateralSlip = slipVelo = Effects.slipVeloSmoke = 0;
        wheelVelo = Vector3.Zero;
        radiusLoaded = radius;
        Effects.lastSkid = -1;
        rimOffset -= rimOffset * 0.05f;
        // A wheel in the air moves down without delay. Only soft ground slows it.
        Hold = Hold with
        {
            Settling = 1,
        };
        totalFrictionTorque =
            MathF.Abs(engineBrakeTorque * (1 - drivetrain!.throttle))
            + 2 * brake * brakeFrictionTorque
            + 2 * handbrake * handbrakeFrictionTorque;
        // In the air, the total friction torque already includes the brakes, so the values from the ground are replaced.
        (DragTorque, BrakeTorque) = (totalFrictionTorque, 0);
        // A wheel that hasn't touched the ground yet has no total inertia, so it gets its own.
        if (totalRotationalInertia == 0)
            totalRotationalInertia = rotationalInertia + 0.0001f;
        if (waterDetector is { inWater: true } or { inDeepMud: true })
            TurnInWater();
        muddiness -= muddiness * Maths.Clamp01(2 * 0.0003f * angularVelocity);
    }

    void TurnInWater()
    {
        totalFrictionTorque += waterFriction;
        rollingResistanceTorque =
            newContavo.spring.force
            * rollingFrictionCoefficient
            * radiusLoaded
            * 0.5f
            * air.Rolling
            / (Spec.wheelSizeTorqueMult + 0.000001f)
            / Math.Clamp(newContavo.forwardFriction.slip + 0.000001f, 1, 2.05f);
        totalFrictionTorqueImpulse = totalFrictionTorque * Clock.FixedStep;
        frictionAngularDelta = totalFrictionTorqueImpulse / totalRotationalInertia;
        BrakeTorque = totalFrictionTorque;
        DragTorque = rollingResistanceTorque + wheelFrictionTorque;
        angularVelocity = Slow(
            angularVelocity + (lockingTorqueImpulse - roadTorqueImpulse) / totalRotationalInertia,
            frictionAngularDelta
        );
        SimpleRoadForce();
    }

    /// <summary>Clears the spin and all torques after a calculation gave an invalid number (NaN).</summary>
    public void ResetWheel()
    {
        drivetrainInertia = slipRatio = frictionAngularDelta = 0;
        muddiness = totalFrictionTorque = totalFrictionTorqueImpulse = 0;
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
