namespace Vostrane.Game;

public partial class CarDynamics
{
    const float G = 9.8f;

    protected override void OnFrame()
    {
        CountKilometres();
        if (velo < 2 || !AnyWheelOnGround())
            timeWithoutMotion += Clock.Delta;
        else
            timeWithoutMotion = 0;
        if (EveryWheelOnGround())
            Way.Add(Position);
        RelaxDrag();
        // The centre of mass is where the object that marks it in the vehicle's model is. If the vehicle has heavy moving
        // parts, its VariableCenterOfMass component works it out instead.
        if (Get<VariableCenterOfMass>() is not { useMassAffectors: true })
            body!.CentreOfMass = centerOfMass!.LocalPosition;
        RefreshTimeStep();
        Measure();
        CalcDriftAngle();
        prevVelo = body!.Velocity;
    }

    protected override void OnAfterFrame() => velcam = drivetrain!.signedVelo;

    protected override void OnPhysicsStep()
    {
        if (vehicleInfo!.otherPlayersCar)
            return;
        ApplyAntiRollBarForce(axles!.frontAxle);
        ApplyAntiRollBarForce(axles.rearAxle);
        foreach (Axle axle in axles.otherAxles)
            ApplyAntiRollBarForce(axle);
    }

    void CountKilometres()
    {
        if (drivetrain!.AnyOnGround() && float.IsFinite(velo * Clock.Delta))
            mileage += velo * Clock.Delta;
        if (++frames < 60)
            return;
        frames = 0;
        float kilometres = mileage * 0.001f;
        mileage = 0;
        // Only distance driven by the player himself counts towards his goals.
        if (vehicleInfo!.MyCarMp() && !vehicleInfo.aiCar)
            PlayerVehicle.TellWay(kilometres);
        vehicleInfo.vehiclePreset?.CountWay(kilometres);
    }

    /// <summary>
    /// Moves the body's air and rotation drag a little towards their normal values. Mud raises the drag for a while, and so
    /// does putting the vehicle back on its wheels, to calm it.
    /// </summary>
    void RelaxDrag()
    {
        body!.Drag = MathF.Max(body.Drag + (defaultDrag - body.Drag) * 0.03f, defaultDrag);
        body.AngularDrag = MathF.Max(
            body.AngularDrag + (defaultAngularDrag - body.AngularDrag) * 0.03f,
            defaultAngularDrag
        );
    }

    void Measure()
    {
        Vector3 speed = Object.InverseTransformDirection(body!.Velocity);
        velo = MathF.Abs(speed.Z);
        float time = Clock.TimeScale < 0.1f ? Clock.RealDelta : Clock.Delta;
        if (time > 0)
            localAcceleration = (Object.InverseTransformDirection(prevVelo) - speed) / time / G;
        if (!Maths.IsFinite(smoothAcceleration))
            smoothAcceleration = Vector3.Zero;
        Vector3 target =
            prevVelo.LengthSquared() > body.Velocity.LengthSquared()
                ? Vector3.Zero
                : localAcceleration;
        smoothAcceleration += (target - smoothAcceleration) * Maths.Clamp01(time);
        normalForceF = MeanLoad(axles!.frontAxle.wheels);
        normalForceR = MeanLoad(axles.rearAxle.wheels);
        if (normalForceF + normalForceR != 0)
            frontRearWeightRepartition = RoundTo(normalForceF / (normalForceF + normalForceR), 2);
        forceFeedback = 0;
        if (!enableForceFeedback)
            return;
        int steered = 0;
        foreach (Wheel wheel in axles.allWheels)
            if (wheel.maxSteeringAngle != 0)
            {
                wheel.Mz = -wheel.newContavo.sideFriction.force * Trail / SteeringRatio;
                forceFeedback += wheel.Mz;
                steered++;
            }
        forceFeedback /= Math.Max(steered, 1);
    }

    /// <summary>
    /// Distance in metres behind a tyre's middle at which sideways forces from the road act; this turns the wheels straight
    /// again.
    /// </summary>
    const float Trail = 0.04f;

    /// <summary>How many degrees the steering wheel turns for one degree at the wheels.</summary>
    const float SteeringRatio = 16;

    static float MeanLoad(Wheel[] wheels)
    {
        float sum = 0;
        foreach (Wheel wheel in wheels)
            sum += wheel.normalForce;
        return wheels.Length == 0 ? 0 : sum / wheels.Length;
    }

    void CalcDriftAngle()
    {
        // Ignore vertical movement, because bouncing isn't drifting.
        Vector3 way = Maths.Normal(Maths.ProjectOnPlane(body!.Velocity, Object.Up));
        driftValue = Vector3.Dot(way, Object.Forward);
        driftAngle = MathF.Acos(Math.Clamp(driftValue, -1, 1));
        driftDirection = Vector3.Dot(way, Object.Right) >= 0 ? 1 : -1;
        if (driftAngle < 0.1f)
            driftAngle = 0;
    }

    public static float RoundTo(float value, int precision)
    {
        float scale = precision < 1 ? 1 : MathF.Pow(10, precision);
        return Maths.Round(value * scale) / scale;
    }

    public bool AnyWheelOnGround()
    {
        foreach (Wheel wheel in axles!.allWheels)
            if (wheel.onGroundDown)
                return true;
        return false;
    }

    public bool EveryWheelOnGround()
    {
        foreach (Wheel wheel in axles!.allWheels)
            if (!wheel.onGroundDown)
                return false;
        return true;
    }

    /// <summary>
    /// Applies the anti-roll bar: it pulls the body down on the side whose spring is extended further, and pushes it up on
    /// the other side, so that the body leans less.
    /// </summary>
    void ApplyAntiRollBarForce(Axle arbAxle)
    {
        float rate = arbAxle.Spec.antiRollBarRate;
        float squat = rate < 0 ? 0 : 0.5f * MathF.Min(rate / maxArbRate, 1);
        if (arbAxle.leftWheel == null || arbAxle.rightWheel == null)
            return;
        Wheel left = arbAxle.leftWheel!;
        Wheel right = arbAxle.rightWheel!;
        Contavo l = left.newContavo;
        Contavo r = right.newContavo;
        if (!l.isGrounded || !r.isGrounded)
        {
            left.antiRollBarForce = right.antiRollBarForce = 0;
            return;
        }
        l.SquatBy(squat);
        r.SquatBy(squat);
        float dt = Clock.FixedStep;
        float out1 = 1 - l.spring.compression;
        float out2 = 1 - r.spring.compression;
        float bend = out1 * out1 * l.spring.maxLength - out2 * out2 * r.spring.maxLength;
        float force = dt * 480 * arbCoef * bend * Math.Clamp(rate, 0, maxArbRate);
        // Anti-roll bar force fades in after a landing.
        float blend = left.justLanded || right.justLanded ? Maths.Clamp01(2 * dt) : 1;
        left.antiRollBarForce += blend * (-force - left.antiRollBarForce);
        right.antiRollBarForce += blend * (force - right.antiRollBarForce);
        body!.AddForceAt(l.Object.Up * left.antiRollBarForce, l.Position);
        body.AddForceAt(r.Object.Up * right.antiRollBarForce, r.Position);
    }
}
