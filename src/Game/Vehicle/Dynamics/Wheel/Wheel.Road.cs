namespace Vostrane.Game;

public partial class Wheel
{
    /// <summary>Finds the kind of ground under the wheel, sets the tyre's friction and reads back the resulting forces.</summary>
    void RoadForce(in Hit hit)
    {
        if (hit.Collider != null && cardynamics!.physicMaterials.Length > 0)
        {
            Ground.Find(hit);
            Grip.Update();
        }
        wheelRoadVelo = newContavo.forwardFriction.speed;
        wheelRoadVeloLat = newContavo.sideFriction.speed;
        wheelTireVelo = angularVelocity * (mudding ? radius : radiusLoaded);
        absRoadVelo = MathF.Abs(wheelRoadVelo);
        roadTorqueImpulse = newContavo.forwardFriction.force * radiusLoaded * Clock.FixedStep;
        wheelImpulse = 0;
        TakeImpulse();
    }

    /// <summary>
    /// Updates the speeds and the road's torque of a wheel that turns in water without touching the ground. Unlike RoadForce,
    /// it doesn't look for the kind of ground.
    /// </summary>
    void SimpleRoadForce()
    {
        wheelRoadVelo = newContavo.forwardFriction.speed;
        wheelRoadVeloLat = newContavo.sideFriction.speed;
        wheelTireVelo = angularVelocity * radius;
        roadTorqueImpulse = newContavo.forwardFriction.force * radiusLoaded * Clock.FixedStep;
        if (TakeImpulse())
            return;
        totalRotationalInertia = roadTorqueImpulse = totalFrictionTorqueImpulse = 0;
        Spin(0);
    }

    /// <summary>
    /// Calculates the impulse with which the road and friction act back on the drivetrain (wheelImpulse). Returns false if
    /// the result isn't a valid number.
    /// </summary>
    bool TakeImpulse()
    {
        if (
            drivetrain!.Gearbox.ratio == 0
            || drivetrain.clutch.clutchPosition == 0
            || clutchForTankSteer == 0
        )
            return true;
        // Limits the torque with comparisons, not Math.Clamp, so that an invalid value (NaN) gets through to the check below.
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
}
