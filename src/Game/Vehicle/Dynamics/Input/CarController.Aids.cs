namespace Vostrane.Game;

/// <summary>Driving aids: steer assistance, traction and stability control, anti-lock brakes, and help when upside down or in the air.</summary>
public abstract partial class CarController
{
    public DrivingAids Aids { get; private set; } = new();

    /// <summary>Replaces the driving aids and their strengths.</summary>
    public void HelpBy(DrivingAids aids) => Aids = aids;

    /// <summary>Whether traction and stability control are off for now, so that the wheels may dig or spin.</summary>
    protected virtual bool SpinsFreely => false;

    float steerTimer;
    float steeringVelo;
    float maxSteer = 1;
    float maxThrottle = 1;
    bool ABSTriggered;

    /// <summary>Highest speed in radians per second at which the driver can tilt the vehicle in the air.</summary>
    const float FastestLean = 1.5f;
    float forceMult = 1;
    float angMult = 1;
    float angularVelo;

    /// <summary>Number of physics steps for which the driver has tried to roll the vehicle back onto its wheels.</summary>
    int framesUpsideDown;
    float secondsInAir;

    void RunAids(Drivetrain d, bool onGround)
    {
        bool forward = d.Gearbox.ratio > 0;
        if (Aids.steerAssistance && forward && veloKmh > Aids.SteerAssistanceMinVelocity)
            SteerAssistance();
        else
            (steerTimer, maxSteer) = (0, 1);
        bool easesOff = EasesOff;
        if (
            (Aids.TCS || easesOff)
            && !SpinsFreely
            && forward
            && d.clutch.clutchPosition >= 0.9f
            && onGround
            && throttle > d.Engine.idlethrottle
            && veloKmh > Aids.TCSMinVelocity
        )
            DoTCS(easesOff);
        KeepNoseDown(d);
        steadied = null;
        if (Aids.ESP && !SpinsFreely && forward && onGround && veloKmh > Aids.ESPMinVelocity)
            DoESP();
        ABSTriggered = false;
        if (Aids.ABS && brake > 0 && veloKmh > Aids.ABSMinVelocity && onGround)
            DoABS();
    }

    /// <summary>
    /// Angles in degrees between which the gas is taken away from a vehicle that rears up, and how many seconds ahead its
    /// movement counts. A vehicle may stand on its rear wheels, but it shouldn't fall over backwards.
    /// </summary>
    const float Rears = 20;
    const float FallsOver = 40;
    const float Foresight = 0.4f;

    /// <summary>Speed in metres a second below which a vehicle that has reared up is stopped by what it stands at.</summary>
    const float Stopped = 2;

    /// <summary>How quickly rearing up is slowed down besides, as a part of its speed for each second.</summary>
    const float Calming = 6;

    /// <summary>Brake pressure from 0 to 1 that stops wheels which go on turning under a vehicle that has reared up.</summary>
    float noseBrake;

    /// <summary>
    /// Takes the gas away while the front wheels are in the air and the nose is high above the ground, or about to be. At a wall,
    /// the vehicle would go on pushing itself up otherwise.
    /// </summary>
    void KeepNoseDown(Drivetrain d)
    {
        noseBrake = 0;
        if (d.Gearbox.ratio <= 0)
            return;
        foreach (Wheel wheel in axles!.frontAxle.wheels)
            if (wheel.onGroundDown)
                return;
        Vector3 ground = Vector3.UnitY;
        foreach (Wheel wheel in axles.rearAxle.wheels)
            if (wheel.onGroundDown)
                ground = wheel.groundNormal;
        float nose = MathF.Asin(Math.Clamp(Vector3.Dot(Object.Forward, ground), -1, 1));
        float rising = -Vector3.Dot(body!.AngularVelocity, Object.Right);
        float soon = Angles.ToDegrees * (nose + rising * Foresight);
        float over = Maths.Clamp01((soon - Rears) / (FallsOver - Rears));
        maxThrottle = MathF.Min(maxThrottle, 1 - over);
        if (velo < Stopped)
            noseBrake = over;
        if (rising > 0)
            body.AddTorque(
                Object.Right * (over * rising * Calming * Clock.FixedStep),
                ForceKind.VelocityChange
            );
    }

    /// <summary>Limits the steering while the tyres slide sideways, and steers against a full slide.</summary>
    void SteerAssistance()
    {
        float slide = 0;
        foreach (Wheel wheel in allWheels)
            slide += wheel.lateralSlip;
        slide /= allWheels.Length;
        maxSteer = Math.Clamp(1 - MathF.Abs(slide), -1, 1);
        if (steerTimer <= 1)
        {
            steerTimer += Clock.FixedStep;
            maxSteer = 1 - steerTimer + steerTimer * maxSteer;
        }
        oldSteering = steering;
        steering =
            maxSteer > 0
                ? Math.Clamp(steering, -maxSteer, maxSteer)
                : (slide >= 0 ? 1 : -1) * maxSteer * 0.5f;
        steeringVelo = steering - oldSteering;
        steering += Clock.FixedStep * steeringVelo * (-40 * cardynamics!.fixedTimeStepScalar);
    }

    /// <summary>
    /// Speed in metres a second from which the driver eases off, and how much more slip he allows on firm ground and where wheels
    /// pull best when they dig.
    /// </summary>
    const float Hurrying = 8;
    const float Rolling = 0.6f;
    const float Digging = 1.2f;

    /// <summary>
    /// Whether the driver takes care now that his wheels don't spin. Those that do don't hold sideways, so that a strong truck would
    /// go straight on in each bend, and a key knows no half throttle. With the handbrake he wants to slide, and while a
    /// wheel hangs in the air he keeps his foot down: a monster truck has to get over a car.
    /// </summary>
    bool EasesOff =>
        Aids.EasesOff
        && velo > Hurrying
        && handbrakeInput < 0.1f
        && cardynamics!.EveryWheelOnGround();

    /// <summary>The slip, beyond the usual, that the driver allows a wheel where it is now.</summary>
    static float AllowedOn(CarDynamics.SurfaceType ground) =>
        ground
            is CarDynamics.SurfaceType.sand
                or CarDynamics.SurfaceType.snow
                or CarDynamics.SurfaceType.mud
            ? Digging
            : Rolling;

    /// <summary>
    /// Factor on the slip of the driven wheels before traction control compares it with <see
    /// cref="DrivingAids.TCSThreshold"/>.
    /// </summary>
    const float SpinWeight = 5;

    /// <summary>Least throttle that traction control leaves, so that a vehicle in mud still digs itself out.</summary>
    const float LeastThrottle = 0.2f;

    /// <summary>Limits the throttle to what the driven wheels bring to the ground without spinning more than allowed.</summary>
    void DoTCS(bool easesOff)
    {
        float over = 0;
        foreach (Wheel wheel in drivetrain!.Differentials.poweredWheels)
        {
            float usual = Aids.TCS ? Aids.TCSThreshold : float.MaxValue;
            float limit = easesOff ? MathF.Min(usual, AllowedOn(wheel.surfaceType)) : usual;
            over = MathF.Max(over, -wheel.newContavo.forwardFriction.slip * SpinWeight - limit);
        }
        if (over <= 1)
            return;
        float allowed = 2 - over;
        maxThrottle = allowed > 0.9f ? 1 : MathF.Max(allowed, LeastThrottle);
    }

    /// <summary>
    /// The wheel that stability control brakes to straighten the vehicle (steadied), and its brake pressure from 0 to 1
    /// (steadying).
    /// </summary>
    Wheel? steadied;
    float steadying;

    void DoESP()
    {
        if (velo <= 1)
            return;
        Vector3 up = Object.Up;
        Vector3 way = Maths.Normal(Maths.ProjectOnPlane(body!.Velocity, up));
        // Angle in radians between the vehicle's nose and its movement, positive if it moves to the right.
        float drift = MathF.Asin(
            Math.Clamp(Vector3.Dot(Vector3.Cross(Object.Forward, way), up), -1, 1)
        );
        if (!(MathF.Abs(drift) > 0.1f))
            return;
        Wheel? wheel = drift < 0 ? axles!.frontAxle.leftWheel : axles!.frontAxle.rightWheel;
        (steadied, steadying) = (wheel, Maths.Clamp01(brake + MathF.Abs(drift) * Aids.ESPStrength));
        maxThrottle = MathF.Max(
            maxThrottle - Aids.ESPStrength * MathF.Abs(drift),
            drivetrain!.Engine.idlethrottle
        );
    }

    /// <summary>
    /// Applies the anti-lock brakes: each wheel brakes as hard as its tyre grips, so that it keeps rolling and can be
    /// steered. The brake of a wheel that slides nevertheless is released. With <see cref="DrivingAids.ABSThreshold"/> above 0, wheels
    /// may nearly lock; below 0, they brake gently.
    /// </summary>
    void DoABS()
    {
        float limit = 0.6f + 0.1f * Aids.ABSThreshold;
        float share = 1 + 0.06f * Aids.ABSThreshold;
        float part = Maths.Clamp01(Clock.FixedStep * 20);
        foreach (Wheel wheel in allWheels)
        {
            Contavo solver = wheel.newContavo;
            ABSTriggered = solver.forwardFriction.slip >= limit;
            // Brake pressure, 0 to 1, up to which the tyre keeps its grip. The engine's braking already uses up a part of
            // that grip, so it is subtracted.
            float holds = MathF.Max(
                (share * solver.traction * wheel.radius - MathF.Abs(wheel.engineBrakeTorque))
                    / (2 * wheel.brakeFrictionTorque + 0.01f),
                0
            );
            if (!ABSTriggered)
                wheel.brake += (MathF.Min(brake, holds) - wheel.brake) * part;
            else if (brake > 0.05f)
                wheel.brake += (0.01f - wheel.brake) * part;
        }
    }

    /// <summary>Rolls a vehicle back that lies on its side or roof, by throttle and steering.</summary>
    void RollOver(Drivetrain d, bool onGround)
    {
        Vector3 up = Object.Up;
        Vector3 forward = Object.Forward;
        if (
            up.Y < 0.4f
            && throttleInput > 0.5f
            && forceMult > 0
            && MathF.Abs(forward.Y) < 0.4f
            && !cardynamics!.EveryWheelOnGround()
        )
        {
            angularVelo = MathF.Abs(Vector3.Dot(body!.AngularVelocity, forward));
            angMult = Maths.Clamp01(1 - angularVelo);
            framesUpsideDown++;
            if (framesUpsideDown >= 50)
                body.AddTorque(
                    forward
                        * (
                            angMult
                            * steerInput
                            * throttleInput
                            * forceMult
                            * 3
                            * Maths.Clamp01(0.65f - up.Y)
                        ),
                    ForceKind.VelocityChange
                );
        }
        else if (onGround && up.Y > 0.35f)
            framesUpsideDown = 0;
        else if (throttleInput <= 0.5f)
            forceMult = 1;
    }

    /// <summary>Damps the vehicle's rotation while no wheel touches the ground, and lets the driver tilt it a little.</summary>
    void ControlInAir(Drivetrain d)
    {
        secondsInAir += Clock.FixedStep;
        Vector3 up = Object.Up;
        Vector3 turning = body!.AngularVelocity;
        float size = Maths.Clamp01(up.Y + 0.3f) * MathF.Min(body.Velocity.Length() / 10, 1);
        Push(new Vector3(turning.X * -0.011f, turning.Y * -0.02f, turning.Z * -0.055f) * size);
        float steer = Math.Clamp(steerInput, -1, 1);
        Vector3 roll = Object.Forward * (0.025f * steer);
        if (tankSteer)
        {
            if (d.floating)
                return;
            Push(Object.Right * (-0.002f * d.Differentials.differentialSpeed * 0.2f));
            Push(roll * d.Differentials.differentialSpeed * 0.001f);
            return;
        }
        Lean(roll);
        Lean(up * (0.025f * steer));
        Lean(
            Object.Right
                * (-0.015f * (reverse ? brakeInput - throttleInput : throttleInput - brakeInput))
        );
    }

    /// <summary>Tilts a flying vehicle as the driver steers, but doesn't add to a tumble that is already fast.</summary>
    void Lean(Vector3 turn)
    {
        // Tilt the vehicle less during short hops, and while it hangs on its belly and hardly moves.
        turn *=
            Maths.Clamp01(4 * secondsInAir - 0.8f)
            * Maths.Clamp01(0.5f * body!.Velocity.Length() - 1);
        if (Vector3.Dot(body.AngularVelocity, Maths.Normal(turn)) < FastestLean)
            Push(turn);
    }

    void Push(Vector3 turn)
    {
        if (!float.IsNaN(turn.X))
            body!.AddTorque(turn, ForceKind.VelocityChange);
    }
}
