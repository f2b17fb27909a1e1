namespace Vostrane.Game;

public partial class Contavo
{
    const float Smallest = 0.000001f;

    /// <summary>Greatest wobble of a fully damaged wheel, in degrees.</summary>
    const float damageMaxWobbleAngle = 9;

    // The colliders of the rim only follow the wheel once they are more than RimPlay metres away from it, or turned by more
    // than 1.6 degrees against it. RimTurn is the cosine of half that angle.
    const float RimPlay = 0.005f;
    const float RimTurn = 0.9999f;

    protected override void OnPhysicsStep()
    {
        if (!_initialized || oldWheel!.IsCarried)
            return;
        // A wheel created during this physics step hasn't looked for the ground yet.
        if (_lookedInStep != Clock.Step)
            LookForGround();
        Step();
    }

    /// <summary>
    /// Finds the ground in the first half of a physics step. All wheels do this before the first one applies forces: the code
    /// of both halves is larger than the processor's nearest cache, so alternating would load it again for each wheel.
    /// </summary>
    internal void LookForGround()
    {
        if (!_initialized || oldWheel!.IsCarried)
            return;
        input = oldWheel.Input;
        _lookedInStep = Clock.Step;
        _transformPosition = Object.Position;
        _transformRotation = Object.Rotation;
        _transformUp = Vector3.Transform(Vector3.UnitY, _transformRotation);
        isGrounded = FindTheHitPoint();
    }

    void Step()
    {
        _dt = MathF.Max(Clock.FixedStep, Smallest);
        float spinBefore = wheel.angularVelocity;
        spring.prevLength = spring.length;
        bool bottomCollider = NeedsBottomCollider();
        UpdateSpringAndDamper();
        if (wheel.bottomMeshCollider!.Enabled != bottomCollider)
            wheel.bottomMeshCollider.Enabled = bottomCollider;
        UpdateWheelValues();
        UpdateHitVariables();
        UpdateFriction();
        ApplySquatAndChassisTorque(spinBefore - wheel.angularVelocity);
        ApplyForceToHitBody();
    }

    bool animated => vehicle.animated;

    // The wheel's object isn't scaled, so rotation and position are enough to convert points.
    Vector3 ToLocal(Vector3 world) =>
        Vector3.Transform(world - _transformPosition, Quaternion.Conjugate(_transformRotation));

    Vector3 ToWorld(Vector3 local) =>
        _transformPosition + Vector3.Transform(local, _transformRotation);

    bool FindTheHitPoint()
    {
        float r = wheel.radius;
        float m = spring.maxLength;
        Vector3 origin = _transformPosition + _transformUp * (m > 0 ? 1.1f * r : 0.1f * r);
        float distance = m > 0 ? m + 2.2f * r : 0.12f * r;
        if (
            !_groundDetection!.WheelCast(
                origin,
                -_transformUp,
                distance,
                r,
                wheel.width,
                ref wheelHit,
                standsOnVehicles ? layerMask | 1u << Layers.Vehicle : layerMask,
                wheel.worldPosition
            )
        )
            return false;
        wheelHit.point -=
            wheel.up * (input.Roughness + pressureDeflationMult * sideWallHeight * 0.3f);
        // A car's roof gives way under the wheel.
        if (standsOnVehicles && wheelHit.raycastHit.Body != null)
            wheelHit.point -= Yield * Vector3.UnitY;
        Vector3 point = wheelHit.point;
        // Ignore a contact point this close to the world's origin. Most likely it is a position relative to the wheel that
        // was never converted to a world position.
        if (MathF.Abs(point.X) < 2 && MathF.Abs(point.Y) < 2 && MathF.Abs(point.Z) < 2)
        {
            Log.Warning(
                $"global wheel hit point has local coords {point}, object {wheelHit.collider!.Name}"
            );
            return false;
        }
        _hitLocalPoint = ToLocal(point);
        return true;
    }

    /// <summary>Whether the lower half of the rim needs its collider: only where the ground could get into the wheel.</summary>
    bool NeedsBottomCollider()
    {
        if (isGrounded && _hitLocalPoint.Y > wheel.localPosition.Y + wheel.radius)
            return true;
        if (
            spring.maxLength >= 0.00001f
            && Vector3.Dot(targetRigidbody!.Velocity, _transformUp) < -spring.maxLength / _dt
        )
            return true;
        return spring.extensionState == Spring.ExtensionState.BottomedOut;
    }

    void UpdateSpringAndDamper()
    {
        float r = wheel.radius;
        float m = spring.maxLength;
        float k = isGrounded ? 4 : 1;
        float lowest = wheel.visualLocalPosition.Y - suspensionExtensionSpeedCoeff * k * _dt * m;
        float y = lowest;
        if (isGrounded)
        {
            // Height of the wheel's centre at which the tyre just touches the contact point, which may lie ahead of or behind
            // the axle.
            float a = Math.Clamp(_hitLocalPoint.Z / r, -1, 1);
            float contact = _hitLocalPoint.Y + r * MathF.Sqrt(1 - a * a);
            float settling = input.Hold.Settling;
            float f1 = settling + (1 - settling) * 0.7f;
            float f2 = f1 + (settling - f1) * Maths.Clamp01(pressureDeflationMult);
            float share = MathF.Min(f2 * f2, 1);
            // Up to here, share is the part of the remaining height that the wheel moves in a step of 1/60 s. Convert it to
            // the present length of a step, or the wheel would sink into mud sooner in shorter steps.
            if (share < 1)
                share = 1 - MathF.Pow(1 - share, 60 * _dt);
            _smoothedLocalGroundedY += (contact - _smoothedLocalGroundedY) * share;
            y = MathF.Max(contact, lowest);
        }
        wheel.MoveTo(wheel.localPosition.X, y);
        spring.length = -y;
        spring.compressionVelocityUnclamped = (spring.prevLength + y) / _dt;
        if (m == 0 || y >= 0)
        {
            spring.extensionState = Spring.ExtensionState.BottomedOut;
            _bottomOutDistance = y;
            spring.length = 0;
        }
        else if (m <= spring.length)
        {
            spring.extensionState = Spring.ExtensionState.OverExtended;
            spring.length = m;
            isGrounded = false;
        }
        else
            spring.extensionState = Spring.ExtensionState.Normal;
        spring.compressionVelocity = (spring.prevLength - spring.length) / _dt;
        float x = spring.compression = m == 0 ? 1 : (m - spring.length) / m;
        float p = Maths.Clamp01(spring.progressiveness);
        float s = Maths.Clamp01(p == 0 ? x : x + (SharedCurves.Progressive.Evaluate(x) - x) * p);
        Vector3 n = wheelHit.raycastHit.Normal;
        float upright = Vector3.Dot(n, _transformUp);
        float normalMult = Maths.Clamp01(upright);
        float sideNormalMult = upright < 0.01f ? 0 : 1 - MathF.Abs(Vector3.Dot(n, wheel.right));
        float w = normalMult + sideNormalMult;
        if (w < 0.5f)
            w = 2 * w * w;
        float push =
            spring.extensionState == Spring.ExtensionState.BottomedOut
                ? CalculateDepenetrationForce() * w * 0.5f
                : 0;
        // The force that pushes a sunken wheel out of the ground grows gradually, so that the vehicle isn't thrown up. It may
        // fall at once.
        depenetrationF =
            push > depenetrationF
                ? depenetrationF + MathF.Min(0.5f * w * w, 1) * (push - depenetrationF)
                : push;
        if (!isGrounded)
        {
            spring.force = damper.force = load = 0;
            _suspensionForce = Vector3.Zero;
            return;
        }
        spring.force = s * spring.maxForce;
        damper.force = damper.CalculateDamperForce(spring.compressionVelocity);
        if (!animated)
            targetRigidbody!.AddForceAt(depenetrationF * wheelHit.normal, _transformPosition);
        if (m <= 0)
        {
            load = loadRating;
            _suspensionForce = Vector3.Zero;
            return;
        }
        load = MathF.Max(spring.force + damper.force, 0);
        _suspensionForce = load * wheelHit.normal;
        if (!animated)
            targetRigidbody!.AddForceAt(_suspensionForce, _transformPosition);
    }

    float CalculateDepenetrationForce()
    {
        if (spring.length > 0 || !isGrounded)
            return 0;
        Vector3 n = wheelHit.raycastHit.Normal;
        _penetration =
            _penetration > _bottomOutDistance
                ? _bottomOutDistance
                : _penetration + (_bottomOutDistance - _penetration) * 0.15f;
        float normalMult =
            Maths.Clamp01(Vector3.Dot(n, _transformUp)) * Maths.Clamp01(_transformUp.Y);
        float g = Physics.Gravity.Y;
        float v = Vector3.Dot(n, pointVelocity);
        float approach = v <= 0 ? -MathF.Max(v, g) : 0;
        float mass = targetRigidbody!.Mass;
        float force =
            -g
            * mass
            * (
                22 * input.Hold.Hardness * _penetration * depenetrationSpring
                + depenetrationDamping * approach
            );
        float onGround = _contavoManager!.onGroundFraction;
        Vector3 impulse =
            n * (force * 10 * (0.02f / _dt) * MathF.Pow(normalMult, 3) * onGround * onGround);
        DamageWheel(impulse.Length() * 0.5f, v, mass);
        if (wheelHit.raycastHit.Body is { } other && other != null && !animated && other.Mass > 100)
            other.AddForceAt(-impulse, wheelHit.raycastHit.Point);
        return force;
    }

    void DamageWheel(float magnitude, float v, float mass)
    {
        CarDamage? damage = vehicle.carDamage;
        RigidBody? other = wheelHit.raycastHit.Body;
        if (
            magnitude <= 25 * mass
            || v <= 1
            || damage == null
            || !damage!.damageAllowed
            || spring.compressionVelocityUnclamped <= 3
            || Clock.StepTime <= lastDamageTime + 0.2
            || other != null && (standsOnVehicles || other!.Name.Contains("Tire"))
        )
            return;
        float cushion = oldWheel!.sidewallCushionFactor;
        float mult =
            (wheelHit.raycastHit.Collider is TerrainCollider ? 0.2f : 1)
            * (damage.isDerbyOrCrawl ? 0.15f : 0.5f)
            * (cushion < 0 ? 1.5f : 1.5f - MathF.Min(cushion, 1));
        oldWheel.Health.ProcessCollision(
            magnitude,
            v + spring.compressionVelocityUnclamped,
            mult,
            mult,
            mult * 0.2f
        );
        lastDamageTime = Clock.StepTime;
    }

    void UpdateWheelValues()
    {
        float twin = oldWheel!.dually ? (oldWheel.isLeft ? 0.25f : -0.25f) * wheel.width : 0;
        wheel.MoveTo(input.RimOffset + twin, -spring.length);
        wheel.visualLocalPosition = wheel.localPosition;
        if (isGrounded)
            wheel.visualLocalPosition.Y = _smoothedLocalGroundedY;
        _sunk += ((isGrounded ? oldWheel.Ground.Give : 0) - _sunk) * MathF.Min(8 * _dt, 1);
        wheel.visualWorldPosition = ToWorld(DrawnAt);
        Vector3 place = input.IsRigid
            ? new Vector3(0, -spring.maxLength * 0.5f, 0)
            : wheel.localPosition;
        float spin = input.Drive.Locked?.Spin ?? wheel.angularVelocity;
        wheel.axleAngle = wheel.axleAngle % 360 + spin * Angles.ToDegrees * _dt;
        Quaternion turn =
            Turn(input.SteerAngle, Vector3.UnitY) * Turn(-FoldAngle(input.Camber), Vector3.UnitZ);
        if (_damage > 0)
            turn = Wobble() * turn;
        Quaternion worldTurn = _transformRotation * turn;
        Quaternion spun = turn * Turn(wheel.axleAngle, Vector3.UnitX);
        wheel.PlaceAt(ToWorld(place), worldTurn);
        PlaceModel(spun);
        PlaceRim(place, turn);
        if (wheel.nonRotatingVisual != null)
            wheel.nonRotatingVisual!.SetPose(
                wheel.visualWorldPosition
                    + Vector3.Transform(wheel.nonRotatingVisualPositionOffset, worldTurn),
                worldTurn * wheel.nonRotatingVisualRotationOffset
            );
    }

    /// <summary>
    /// Moves the rim's colliders along with the wheel. Moving them is costly for the physics, so they may lag behind a
    /// little.
    /// </summary>
    void PlaceRim(Vector3 place, Quaternion turn)
    {
        GameObject rim = wheel.colliderGO!;
        if (
            Vector3.DistanceSquared(rim.LocalPosition, place) > RimPlay * RimPlay
            || MathF.Abs(Quaternion.Dot(rim.LocalRotation, turn)) < RimTurn
        )
            rim.SetLocalPose(place, turn);
    }

    Vector3 DrawnAt => wheel.visualLocalPosition - new Vector3(0, _sunk, 0);

    void PlaceModel(Quaternion turn)
    {
        GameObject model = wheel.visual!;
        if (ReferenceEquals(model.Parent, wheel.compensator))
        {
            Quaternion back = Quaternion.Conjugate(wheel.compensator!.LocalRotation);
            model.SetLocalPose(Vector3.Transform(DrawnAt, back), back * turn);
        }
        else
            model.SetPose(wheel.visualWorldPosition, _transformRotation * turn);
    }

    /// <summary>Tilt of a damaged wheel, which wobbles as it turns.</summary>
    Quaternion Wobble()
    {
        float angle = _damage * damageMaxWobbleAngle;
        return Quaternion.Normalize(
            Quaternion.Slerp(
                Angles.AngleAxis(angle, wheel.visual!.Forward),
                Turn(FoldAngle(angle), Vector3.UnitZ),
                0.5f
            )
        );
    }

    static Quaternion Turn(float degrees, Vector3 axis) =>
        Quaternion.CreateFromAxisAngle(axis, degrees * Angles.ToRadians);

    /// <summary>Converts an axle angle near 360 degrees to a small angle around 0.</summary>
    static float FoldAngle(float x)
    {
        if (x > 300)
            x -= 360;
        if (x < -300)
            x += 360;
        if (x > 100)
            x -= 180;
        if (x < -100)
            x += 180;
        return x;
    }

    void UpdateHitVariables()
    {
        if (!isGrounded)
        {
            forwardFriction.speed = sideFriction.speed = 0;
            return;
        }
        Vector3 ahead = Vector3.Cross(wheel.right, wheelHit.normal);
        float length = ahead.Length();
        hitForwardDirection = length > 0.00001f ? ahead / length : Vector3.Zero;
        _hitSidewaysDirection = Vector3.Cross(wheelHit.normal, hitForwardDirection);
        hitRigidbody = wheelHit.raycastHit.Body;
        pointVelocity = targetRigidbody!.PointVelocity(wheelHit.point);
        if (hitRigidbody != null)
            pointVelocity -= hitRigidbody!.PointVelocity(wheelHit.point);
        forwardFriction.speed = Vector3.Dot(pointVelocity, hitForwardDirection);
        sideFriction.speed = Vector3.Dot(pointVelocity, _hitSidewaysDirection);
    }

    /// <summary>
    /// Applies the wheel's reaction torques to the vehicle's body: from its drive force, which makes the body squat, and from
    /// its changing spin.
    /// </summary>
    void ApplySquatAndChassisTorque(float slowed)
    {
        Vector3 torque =
            wheel.right
            * (forwardFriction.force * wheel.radius * antiSquat + slowed * wheel.inertia / _dt);
        if (Maths.IsFinite(torque) && !animated)
            targetRigidbody!.AddTorque(torque);
    }

    void ApplyForceToHitBody()
    {
        if (isGrounded && applyForceToOthers && hitRigidbody != null && !animated)
            hitRigidbody!.AddForceAt(-(_frictionForce + _suspensionForce) * 0.5f, wheelHit.point);
    }
}
