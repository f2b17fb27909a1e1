namespace Vostrane.Game;

public partial class Wheel
{
    /// <summary>Ground effects on a tyre beyond its friction curve, for one kind of ground.</summary>
    readonly record struct Ground(
        float Hardness,
        float GripVelo,
        float Side,
        float Circle,
        float Sink,
        float Mud,
        float MudRate
    );

    /// <summary>Ground effects by <see cref="CarDynamics.SurfaceType"/>.</summary>
    static readonly Ground[] grounds =
    [
        new(1, 0.25f, 1.1f, 1.1f, 0, 0, 1),
        new(0.8f, 1, 1.25f, 0.85f, 0.35f, 0.35f, 1),
        new(0.65f, 1, 1.25f, 0.9f, 0.75f, 0, 1),
        new(0.75f, 1, 1.35f, 0.85f, 0.35f, 0.35f, 1),
        new(1, 1, 1, 1, 0, 0, 1),
        new(1, 0, 1.15f, 1, 0, 0, 1.2f),
        new(0.45f, 1, 1.25f, 1, 1, 1.1f, 1),
        new(0.35f, 0.5f, 1.25f, 1, 1, 1.1f, 2),
        new(1, 0.65f, 1.35f, 0.65f, 0, 0, 1),
    ];

    /// <summary>Number of physics steps after which the kind of ground under the wheel is looked up again.</summary>
    const int MaterialFrames = 16;

    /// <summary>
    /// Fraction of the remaining height to the ground's level that a wheel moves in a physics step, on the softest ground.
    /// </summary>
    const float SlowestSinking = 0.33f;

    float deformIntensity;
    bool deformableTerrain;

    /// <summary>Finds the kind of ground under the wheel, sets the tyre's friction and reads back the resulting forces.</summary>
    void RoadForce(in Hit hit)
    {
        if (hit.Collider != null && cardynamics!.physicMaterials.Length > 0 && FindMaterial(hit))
        {
            SetFriction();
            if (aiCar)
                rollingFrictionCoefficient = Math.Clamp(
                    rollingFrictionCoefficient,
                    0,
                    tracker is { catchup: true } ? 0.1f : 0.5f
                );
        }
        wheelRoadVelo = newContavo.forwardFriction.speed;
        wheelRoadVeloLat = newContavo.sideFriction.speed;
        wheelTireVelo = angularVelocity * (mudding ? radius : radiusLoaded);
        absRoadVelo = MathF.Abs(wheelRoadVelo);
        roadTorqueImpulse = newContavo.forwardFriction.force * radiusLoaded * Clock.FixedStep;
        wheelImpulse = 0;
        TakeImpulse();
    }

    /// <summary>Copies the speeds and the road's torque from the solver, for a wheel that turns in water.</summary>
    void SimpleRoadForce()
    {
        wheelRoadVelo = newContavo.forwardFriction.speed;
        wheelRoadVeloLat = newContavo.sideFriction.speed;
        wheelTireVelo = angularVelocity * radius;
        roadTorqueImpulse = newContavo.forwardFriction.force * radiusLoaded * Clock.FixedStep;
        if (!TakeImpulse())
            totalRotationalInertia =
                roadTorqueImpulse =
                totalFrictionTorqueImpulse =
                angularVelocity =
                    0;
    }

    /// <summary>Feeds the road's reaction back to the engine; false if the result is an invalid number (NaN).</summary>
    bool TakeImpulse()
    {
        if (
            drivetrain!.Gearbox.ratio == 0
            || drivetrain.clutch.clutchPosition == 0
            || clutchForTankSteer == 0
        )
            return true;
        // Comparisons instead of a clamp: they let an invalid number (NaN) through, which is caught below.
        float turning = totalRotationalInertia * angularVelocity;
        if (turning > totalFrictionTorqueImpulse)
            turning = totalFrictionTorqueImpulse;
        if (turning < -totalFrictionTorqueImpulse)
            turning = -totalFrictionTorqueImpulse;
        wheelImpulse = -(roadTorqueImpulse + turning);
        if (float.IsFinite(wheelImpulse))
            return true;
        Log.Warning(
            $"wheelImpulse is nan, totalFrictionTorqueImpulse {totalFrictionTorqueImpulse}, roadTorqueImpulse {roadTorqueImpulse}, totalRotationalInertia {totalRotationalInertia}, angularVelocity {angularVelocity}"
        );
        wheelImpulse = 0;
        ResetWheel();
        return false;
    }

    bool FindMaterial(in Hit hit)
    {
        physicMaterial = hit.Collider.Material;
        if (hit.Collider is TerrainCollider terrain)
        {
            if (++roadForceFrames >= MaterialFrames || lastPhysMatId < 0)
            {
                physicMaterial = SurfacePhysicMaterial.GetPhysicMaterial(
                    hit.Point,
                    terrain.Object,
                    terrain,
                    out deformableTerrain,
                    out deformIntensity
                );
                roadForceFrames = 0;
                oldPhysMat = physicMaterial;
            }
            else
                physicMaterial = oldPhysMat;
            if (deformableTerrain)
                Effects.DeformTerrain(hit, deformIntensity, !aiCar);
        }
        if (physicMaterial is null || ReferenceEquals(physicMaterial, PhysicsMaterial.Default))
            physicMaterial = GroundKinds.Asphalt;
        MyPhysicMaterial[] table = cardynamics!.physicMaterials;
        int i = 0;
        while (i < table.Length && !ReferenceEquals(table[i].physicMaterial, physicMaterial))
            i++;
        if (i == table.Length)
            i = 0;
        if (i == lastPhysMatId)
            return true;
        lastPhysMatId = i;
        MyPhysicMaterial ground = table[i];
        bool tracks = cardynamics.carController is { tankSteer: true };
        float rolling = tracks
            ? Math.Clamp(ground.rollingFriction - 0.05f, 0.01f, 1)
            : ground.rollingFriction;
        float pressure =
            ground.surfaceType == CarDynamics.SurfaceType.sand
                ? 1
                : MathF.Max(Spec.fakePressureMult, TyreAir.Flat);
        rollingFrictionCoefficient =
            rolling * ((tracks ? 0.8f : 1) - 0.04f * upgradeLevel) / (0.5f * pressure + 0.5f);
        isSkidSmoke = ground.isSkidSmoke;
        isSkidMark = ground.isSkidMark;
        isDirty = ground.isDirty;
        surfaceType = ground.surfaceType;
        return true;
    }

    static (float Forward, float Side) TyreOn(CarDynamics.SurfaceType surface, WheelFrictions f) =>
        surface switch
        {
            CarDynamics.SurfaceType.grass or CarDynamics.SurfaceType.offroad => (
                f.offroadGripMult,
                f.offroadGripMultSide
            ),
            CarDynamics.SurfaceType.sand => (f.sandGripMult, f.sandGripMultSide),
            CarDynamics.SurfaceType.oil or CarDynamics.SurfaceType.ice => (
                f.iceGripMult,
                f.iceGripMultSide
            ),
            CarDynamics.SurfaceType.mud => (f.mudGripMult, f.mudGripMultSide),
            CarDynamics.SurfaceType.snow => (f.snowGripMult, f.snowGripMultSide),
            CarDynamics.SurfaceType.stone => (f.rockGripMult, f.rockGripMultSide),
            _ => (f.asphaltGripMult, f.asphaltGripMultSide),
        };

    void SetFriction()
    {
        Contavo solver = newContavo;
        bool rearDrive = drivetrain!.Differentials.transmission == Differentials.Transmissions.RWD;
        float tractive = 1;
        float sideFactor = 1;
        if (rearDrive && isPowered && !mudding)
            tractive = Math.Clamp(2 - absRoadVelo / 10, 1, 1.15f);
        else if (rearDrive && !isPowered && !mudding)
            sideFactor = 1.35f;
        Vector3 normal = solver.isGrounded ? solver.wheelHit.normal : Vector3.UnitY;
        float upright = Vector3.Dot(normal, body!.Object.Up);
        if (upright is > 0 and < 1)
            sideFactor *= Math.Clamp(upright * upright * upright * upright, 0.25f, 1);

        Ground ground =
            (int)surfaceType < grounds.Length
                ? grounds[(int)surfaceType]
                : new Ground(1, 1, 1, 1, 0, 0, 1);
        bool asphalt = surfaceType == CarDynamics.SurfaceType.track;
        gripVeloMult = ground.GripVelo;
        if (asphalt && rearDrive && isPowered || surfaceType == CarDynamics.SurfaceType.sand)
            sideFactor *= 1.125f;
        Effects.SetSnowy(
            surfaceType is CarDynamics.SurfaceType.ice or CarDynamics.SurfaceType.snow
                || LevelList.Current.IsSnowy && surfaceType != CarDynamics.SurfaceType.mud
        );

        float forward = 1;
        float side = 1;
        float sideways = 1;
        (float circle, float shape) = (1, 1.4f);
        if (tireRef != null)
            (forward, side) = TyreOn(surfaceType, tireRef!.myFrictions);
        if (Health.isBroken)
            (forward, side) = (forward * 0.1f, side * 0.1f);
        if (tireRef != null)
        {
            sideways = tireRef!.myFrictions.sidewaysMult;
            float k = ground.Circle * side * sideways;
            (circle, shape) = (Math.Clamp(0.85f / k, 0.35f, 1), Math.Clamp(1.2f / k, 0, 2));
        }
        GatherMud(ground);

        float width = Maths.Lerp(widthGripMult, 1, 1 - 10 * solver.forwardFriction.slip);
        float least =
            wheelRoadVelo > 4 ? Math.Clamp(0.5f + 0.05f * wheelRoadVelo, 0.5f, 0.9f) : 0.5f;
        float grip =
            width
            * (forward + 0.05f)
            * Math.Clamp(forwardGripFactor, least, 1.6f)
            * Math.Clamp(air.Ahead, 0.75f, 2)
            * tractive
            * submersionGripMult;
        float all = sideFactor * side * ground.Side * sideways;
        float sideGrip =
            widthGripMult
            * all
            * Math.Clamp(
                axle.Spec.sidewaysGripFactor * air.Aside + gripVelo * gripVeloMult,
                0.5f,
                2.2f
            );
        // When driving straight ahead, sideways grip is softer, which makes the vehicle run more calmly.
        if (MathF.Abs(solver.sideFriction.slip) < 0.1f && MathF.Abs(steering) < 0.1f)
            sideGrip = Math.Clamp(sideGrip, 0, 0.8f);
        if (tracker is { catchup: true })
            sideGrip = Math.Clamp(1.5f * axle.Spec.sidewaysGripFactor * air.Aside, 0.8f, 2.2f);
        // Adds a little force to help the vehicle start from a standstill.
        if (
            (drivetrain.Gearbox.lowGearEngaged || drivetrain.velo < 10)
            && velo < 10
            && brake < 0.2f
            && drivetrain.throttle > 0.75f
        )
            grip *= 1 + Math.Clamp(0.1f - 0.02f * velo, 0, 0.1f);
        if (isMenu)
            grip = sideGrip = 0.3f;
        Hold = new(
            FrictionPresets.Of(surfaceType),
            grip,
            sideGrip,
            1 / (all + 0.000001f),
            circle,
            shape,
            ground.Hardness,
            1 + MathF.Min(ground.Sink * ground.Sink, 1) * (SlowestSinking - 1),
            asphalt
        );
    }

    void GatherMud(in Ground ground)
    {
        float rate = ground.MudRate;
        float target = Math.Clamp(
            0.3f * ground.Mud * level.MudRate
                + ground.Mud / Math.Clamp(MathF.Abs(rate * angularVelocity / 5) + 0.0000001f, 1, 5),
            0,
            1.1f
        );
        if (waterDetector is { inWater: true, inDeepMud: false })
            (target, rate) = (0, 3);
        muddiness += (target - muddiness) * Maths.Clamp01(0.0003f * rate * angularVelocity);
    }
}
