namespace Vostrane.Game;

public partial class Contavo
{
    /// <summary>
    /// When sideways grip is worked out, a slower wheel counts as rolling at this speed, in metres a second. Otherwise the
    /// force of a single physics step would make a wheel that slips sideways move back the other way.
    /// </summary>
    const float SlowestRolling = 2;

    /// <summary>Speed in metres a second below which a wheel counts as standing still.</summary>
    const float Standing = 0.5f;

    /// <summary>
    /// A tyre's slip is its speed difference to the ground, divided by the vehicle's speed. Below this speed, in metres a
    /// second, the difference is divided by this value instead (by more if physics steps are long). With a lower value, a
    /// spinning wheel would count as slipping more, and dig deeper into mud.
    /// </summary>
    const float LeastSlipSpeed = 5;

    /// <summary>
    /// Works out the tyre's forces from drive, brakes, load and slip. The force along the tyre is the drive less the
    /// brakes, limited by traction; the force across it follows the ground's friction curve.
    /// </summary>
    void UpdateFriction()
    {
        bool isPowered = oldWheel!.isPowered;
        (WheelDrive drive, TyreHold hold) = (input.Drive, input.Hold);
        FrictionPreset preset = hold.Preset;
        float peak = MathF.Max(preset.BCDE.Z, 0.00001f);
        float combined = _contavoManager!.combinedLoad;

        float vx = forwardFriction.speed;
        float vy = sideFriction.speed;
        float r = wheel.radius;
        float spin = wheel.angularVelocity;
        float inertia = wheel.inertia + (isPowered ? drive.EngineInertia : 0);
        float carried = Math.Clamp(load, 0, loadRating);
        sensitivity = 1 - 0.4f * Maths.Clamp01(load / loadRating);
        float absForwardSpeed = MathF.Abs(vx);
        float slipSpeed = MathF.Max(absForwardSpeed, Math.Clamp(300 * _dt, LeastSlipSpeed, 10));

        float resisting = MathF.Max(
            drive.Locked?.Resistance ?? input.BrakeTorque + input.DragTorque,
            0
        );
        bool overspun = isPowered && MathF.Abs(spin) > drive.FastestSpin;
        // A wheel that turns faster than its gear allows gets no more torque in that direction. If it spins backwards, as
        // when rocking free, the drive must still turn it round.
        float motor =
            overspun && drive.Torque * spin > 0 ? 0 : drive.Torque * (1 - input.LostInWater);
        bool braking = MathF.Abs(motor) < MathF.Abs(input.BrakeTorque);

        // The part of the vehicle's mass that this wheel carries, in kilograms. The next two values are the force that stops
        // this mass within one step, and the greatest force that the tyre's grip allows.
        float massShare = targetRigidbody!.Mass * (combined == 0 ? 1 : load / combined);
        float stop = massShare * absForwardSpeed / _dt;
        traction = hold.Ahead * carried * 1.35f * peak;
        float limit = braking ? MathF.Min(traction, stop) : traction;
        float motorForce = motor / r;
        float against = braking
            ? -Sign(vx) * resisting / r
            : Resist(massShare * vx / _dt + motorForce, resisting / r);
        float fx = Math.Clamp(motorForce + against, -limit, limit);

        bool locked = false;
        if (isGrounded)
        {
            spin = SpinOnGround(
                spin,
                motorForce,
                resisting,
                inertia,
                limit,
                braking,
                vx,
                out float ground,
                out locked
            );
            // The drive adds no force to a wheel that turns faster than its gear allows. Only the wheel's own momentum, or
            // the engine's braking, still acts on the vehicle.
            if (overspun && !locked)
                fx = Math.Clamp(fx - ground, -limit, limit);
        }
        else
        {
            // Brakes can stop the wheel within a physics step, but not reverse it.
            float net =
                motor - Sign(spin) * MathF.Min(resisting, MathF.Abs(motor + inertia * spin / _dt));
            spin += _dt * net / inertia;
        }
        if (isPowered)
            spin = Math.Clamp(spin, -1.05f * drive.FastestSpin, 1.05f * drive.FastestSpin);
        wheel.angularVelocity = spin;

        float slip = (vx - spin * r) / slipSpeed;
        float kx = SlidingFactor(slip);
        forwardFriction.slip = slip * sensitivity;
        // Work out the tyre's slip angle as if the wheel rolled at least at this speed. Otherwise slow vehicles would keep
        // slipping sideways down a slope, whether they brake or not.
        float rolling = MathF.Max(absForwardSpeed, SlowestRolling);
        float angle = MathF.Atan2(vy, rolling) * Angles.ToDegrees / SideSlipAngle;
        float ky = SlidingFactor(angle);
        float sideSlip = sideFriction.slip = angle * sensitivity * hold.SideStiffness;

        float across = carried * 1.9f * hold.Aside;
        float fy = -Sign(sideSlip) * preset.curve.Evaluate(MathF.Abs(sideSlip)) * across;
        float stopSide = massShare * MathF.Abs(vy) / _dt;
        fy = Math.Clamp(fy, -stopSide, stopSide);
        fy *= MathF.Max(Vector3.Dot(wheel.up, wheelHit.normal), 0) * ky;
        float tractionSide = across * peak;
        HoldAtRest(vx, vy, locked, massShare, ref fx, ref fy);
        fx = Math.Clamp(fx * kx, -traction, traction);
        fy = Math.Clamp(fy, -tractionSide, tractionSide);
        CombineSlips(vx, ref fx, ref fy);
        forwardFriction.force = fx;
        sideFriction.force = fy;

        if (!isGrounded)
        {
            _frictionForce = Vector3.Zero;
            return;
        }
        fx += Resist(massShare * vx / _dt + fx, input.MudHold * massShare);
        // Deep mud holds the tyre sideways. This fades as the wheel is steered, or the mud would brake the vehicle.
        float sideHold = input.MudHold * Maths.Clamp01(1 - MathF.Abs(input.SteerAngle) * 0.1f);
        fy += Resist(massShare * vy / _dt + fy, sideHold * massShare);
        _frictionForce = hitForwardDirection * fx + _hitSidewaysDirection * fy;
        // Apply the tyre's force at a point above the ground. This is nearer to the vehicle's centre of mass, so the body
        // leans less in bends.
        float distanceFromGround =
            0.1f
            + (0.95f * wheel.radius - 0.1f)
                * Maths.Clamp01(0.1f * MathF.Abs(sideSlip) + 0.005f * absForwardSpeed);
        forcePosition = wheelHit.point + _transformUp * distanceFromGround;
        if (!animated)
            targetRigidbody.AddForceAt(_frictionForce, forcePosition);
    }

    /// <summary>Force of a resistance, such as brakes or mud: it can stop the vehicle, but never pushes it the other way.</summary>
    static float Resist(float push, float resistance) => -Math.Clamp(push, -resistance, resistance);

    /// <summary>Changes the wheel's spin: first by drive and brakes, then by the ground, as far as the tyre grips.</summary>
    float SpinOnGround(
        float spin,
        float motorForce,
        float resisting,
        float inertia,
        float limit,
        bool braking,
        float vx,
        out float ground,
        out bool locked
    )
    {
        float r = wheel.radius;
        float hold = resisting / r;
        float force = motorForce - Sign(spin) * hold;
        float excess = 0;
        if (spin == 0)
        {
            // On a standing wheel, the brakes only resist the drive force; they can't turn the wheel themselves.
            force = motorForce + Resist(motorForce, hold);
            excess = MathF.Max(hold - MathF.Abs(motorForce), 0);
        }
        else if (force >= 0 && spin < 0 || force < 0 && spin > 0)
        {
            float stopping = inertia * MathF.Abs(spin) / (r * _dt);
            excess = Sign(force) * MathF.Max(MathF.Abs(force) - stopping, 0);
            force = Math.Clamp(force, -stopping, stopping);
        }
        float driven = spin + _dt * force * r / inertia;
        ground = Math.Clamp(-inertia * (driven - vx / r) / (r * _dt), -limit, limit);
        locked = braking && MathF.Abs(excess) > MathF.Abs(ground);
        if (locked)
            return vx + driven > 0 ? 1e-10f : -1e-10f;
        return driven + _dt * ground * r / inertia;
    }

    /// <summary>Grip factor of a sliding tyre: on asphalt it heats up and holds more.</summary>
    float SlidingFactor(float slip) =>
        input.Hold.HeatsUp && MathF.Abs(slip) >= 0.4f ? 1 + (MathF.Abs(slip) - 0.4f) / 0.6f : 1;

    /// <summary>
    /// Holds a standing wheel in place by pulling it back to where it stopped. A vehicle that steers by driving one side can
    /// only start to turn if its tyres may slide sideways, so they aren't held then.
    /// </summary>
    void HoldAtRest(float vx, float vy, bool locked, float massShare, ref float fx, ref float fy)
    {
        if (
            !isGrounded
            || input.IsDragged
            || MathF.Abs(vy) >= Standing
            || MathF.Abs(vx) >= Standing
        )
        {
            _lowSpeedReferencePosition = null;
            return;
        }
        Vector3 foot = _transformPosition - _transformUp * (spring.length + wheel.radius);
        if (_lowSpeedReferencePosition is not { } rest)
        {
            _lowSpeedReferencePosition = foot;
            return;
        }
        Vector3 hold = (rest - foot) * (massShare / _dt);
        fy += Vector3.Dot(hold, _hitSidewaysDirection);
        if (locked && MathF.Abs(wheel.angularVelocity) < 0.5f)
            fx += Vector3.Dot(hold, hitForwardDirection);
    }

    /// <summary>
    /// Factor on the tyre's slip: 1 without load, falling to 0.6 at the full load rating. A loaded tyre can therefore slip
    /// more before it loses grip.
    /// </summary>
    float sensitivity = 1;

    /// <summary>
    /// A tyre's side slip is the angle in degrees between its direction of travel and the direction in which it points,
    /// divided by this value.
    /// </summary>
    public const float SideSlipAngle = 90;

    /// <summary>
    /// A tyre's slip as a fraction of the slip at which it grips best on this ground. At 1 it grips best; above 1 it slides.
    /// </summary>
    public float ShareOfIdeal(Friction friction) => friction.slip / input.Hold.Preset.peakSlip;

    /// <summary>The slip at which the tyre grips best, with its load and side stiffness counted in.</summary>
    public float IdealSlip(Friction friction) =>
        input.Hold.Preset.peakSlip
        / (sensitivity * (friction == sideFriction ? input.Hold.SideStiffness : 1));

    /// <summary>
    /// Limits the tyre's force while it slides both lengthwise and sideways. Its grip then acts against the direction of the
    /// slide, instead of being fully available in both directions.
    /// </summary>
    void CombineSlips(float vx, ref float fx, ref float fy)
    {
        float g = input.Hold.CircleStrength;
        if (g <= 0 || MathF.Abs(wheel.angularVelocity) <= 4 && MathF.Abs(vx) <= 2)
            return;
        float ux = ShareOfIdeal(forwardFriction);
        float uy = ShareOfIdeal(sideFriction);
        if (ux * ux + uy * uy <= 1)
            return;
        float angle = MathF.Atan2(uy, ux * input.Hold.CircleShape);
        (float sin, float cos) = MathF.SinCos(angle);
        float size = g * (cos * cos * MathF.Abs(fx) + sin * sin * MathF.Abs(fy));
        fx = (1 - g) * fx - cos * size;
        fy = (1 - g) * fy - sin * size;
    }

    static float Sign(float x) => x >= 0 ? 1 : -1;
}
