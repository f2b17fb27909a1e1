namespace Vostrane.Game;

/// <summary>
/// Steering by keyboard, which knows only left, right and neither. The steering angle suits the speed: a tap corrects,
/// and a held key soon turns the vehicle as fast as the ground will hold it.
/// </summary>
public sealed class KeySteering(CarController driver)
{
    /// <summary>Speed in metres a second below which a held key simply turns the wheels all the way.</summary>
    const float Manoeuvring = 2.5f;

    /// <summary>
    /// Fastest turn in radians a second that a key asks for. Without a limit, a vehicle sliding in mud would spin once it
    /// reached firm ground.
    /// </summary>
    const float MostTurning = 0.9f;

    /// <summary>
    /// Seconds until a held key steers as hard as the tyres' grip allows, at low and at high speed. At high speed, a slow
    /// rise would first feel weak and then sudden.
    /// </summary>
    static readonly (float Slow, float Fast) rise = (0.6f, 0.5f);

    /// <summary>Speeds in metres a second between which the slow-speed values blend into the high-speed values.</summary>
    static readonly (float From, float To) fastRoad = (10, 22);

    /// <summary>
    /// How fast the steering returns to the middle after a key is released, at low and at high speed: the fraction of full
    /// steering that is lost in each second. The next press continues from what is left, so that a long bend can be driven in
    /// several presses.
    /// </summary>
    static readonly (float Slow, float Fast) forgetting = (0.55f, 1.2f);

    /// <summary>
    /// Extra steering in a bend, which makes up for the tyres' sideways slip. In degrees, it is this value times the
    /// wheelbase in metres, divided by the speed in metres a second.
    /// </summary>
    const float SlipAngle = 9;

    /// <summary>Seconds of holding a key after which the steering begins to get sharper, and after which it is sharpest.</summary>
    static readonly (float From, float To) sharpening = (0.6f, 1.1f);

    /// <summary>
    /// Changes after a steering key has been held for long. The vehicle may turn faster than the tyres' usual grip allows, by
    /// the fraction SharpTurning; and SharpSlipAngle is added to SlipAngle, so that the wheels are steered further.
    /// </summary>
    const float SharpTurning = 0.45f;
    const float SharpSlipAngle = 12;

    /// <summary>
    /// Strength of the countersteering that ends a turn when no steering key is held. With 1, the wheels are steered for a
    /// turn to the other side that is as fast as the present one.
    /// </summary>
    const float Calming = 1.6f;

    /// <summary>
    /// How strongly the wheels are steered against a turn that is faster than the tyres' grip allows, while a key is held.
    /// Without this, full throttle on loose ground would spin the vehicle. The excess turning speed is multiplied by this
    /// factor.
    /// </summary>
    const float Catching = 2;

    /// <summary>
    /// Steering of tracked vehicles, which brakes the tracks of one side by levers. FastestTurn is the fastest turn in
    /// radians a second. LeverPull is how far a lever is pulled for each radian a second of the wanted turn, and LeverGain
    /// how much further for each one that is still missing; 1 is fully pulled.
    /// </summary>
    const float FastestTurn = 0.45f;
    const float LeverPull = 0.6f;
    const float LeverGain = 1.5f;

    /// <summary>
    /// Tank steering: seconds until a held key pulls the levers fully. They rise evenly, because levers act at once and small
    /// corrections would make the vehicle weave.
    /// </summary>
    const float LeverRise = 0.9f;

    /// <summary>
    /// Speed in metres a second up to which one side's wheels may be stopped completely; at higher speeds that would tip the
    /// vehicle over.
    /// </summary>
    const float Pivoting = 9;

    /// <summary>
    /// Seconds for which each press steers at least, at low and at high speed. Without this, a quick tap at speed would end
    /// before the wheels have turned.
    /// </summary>
    static readonly (float Slow, float Fast) shortestPress = (0.12f, 0.3f);

    int side;
    float held;

    /// <summary>Seconds since the key went down.</summary>
    float pressed;

    /// <summary>Returns the steering from -1 to 1 for the key that is held: -1 left, 1 right, 0 neither.</summary>
    public float Steer(int key)
    {
        Wheel front = driver.axles!.frontAxle.leftWheel!;
        Wheel rear = driver.axles.rearAxle.leftWheel!;
        float speed = driver.drivetrain!.velo;
        float fast = Maths.Clamp01((speed - fastRoad.From) / (fastRoad.To - fastRoad.From));
        float whole = driver.tankSteer ? LeverRise : Maths.Lerp(rise.Slow, rise.Fast, fast);
        float shortest = Maths.Lerp(shortestPress.Slow, shortestPress.Fast, fast);
        if (key == 0 && pressed > 0 && pressed < shortest)
            key = side;
        pressed =
            key == 0 ? 0
            : key == side ? pressed + Clock.Delta
            : Clock.Delta;
        if (key == 0)
            held = MathF.Max(
                held - Maths.Lerp(forgetting.Slow, forgetting.Fast, fast) * Clock.Delta,
                0
            );
        else
            (held, side) = (key == side ? MathF.Min(held + Clock.Delta / whole, 1) : 0, key);
        // How much sharper the steering is after a long press of a key, 0 to 1. At low speed it stays 0, because vehicles
        // turn sharply enough there.
        float sharp =
            MathF.Min(2 * fast, 1)
            * Maths.Clamp01((pressed - sharpening.From) / (sharpening.To - sharpening.From));
        float most = front.SteeringLock + MathF.Abs(rear.SteeringLock);
        float turning = Vector3.Dot(driver.body!.AngularVelocity, driver.Object.Up);
        // When reversing, steering is mirrored, because the nose swings to the other side.
        if (driver.drivetrain.signedVelo < 0)
            turning = -turning;
        float hold = MathF.Min(
            (1 + SharpTurning * sharp) * front.Grip.Hold.Preset.SidewaysHold,
            Stands(front)
        );
        float sharpest = MathF.Min(hold / MathF.Max(speed, Manoeuvring), MostTurning);
        // Turning speed in excess of what the tyres' grip allows, in radians per second. It is ignored in handbrake turns.
        float beyond =
            most == 0 || driver.handbrakeInput > 0.1f ? 0 : MathF.Max(key * turning - sharpest, 0);
        if (speed < Manoeuvring && beyond == 0)
            return key;
        speed = MathF.Max(speed, Manoeuvring);
        if (driver.tankSteer)
            return Levers(key * held * sharpest, turning, speed);
        // Steering rises quickly at first: a quarter of the time brings nearly half of it.
        float share = 1 - (1 - held) * (1 - held);
        float wanted = key * share * sharpest;
        float wheelbase = front.Object.LocalPosition.Z - rear.Object.LocalPosition.Z;
        float lockPerTurn = wheelbase / speed * Angles.ToDegrees;
        if (key == 0)
            return Math.Clamp(-Calming * turning * lockPerTurn / most, -1, 1);
        // The vehicle's present turning speed. If it turns away from the side of the key, the speed counts more, so that the
        // wheels are steered further.
        float left = key * turning < 0 ? Calming * turning : turning;
        float degrees =
            (wanted + (1 + sharp) * (wanted - left) - key * Catching * beyond) * lockPerTurn
            + key * (SlipAngle + SharpSlipAngle * sharp) * wheelbase / speed;
        return Math.Clamp(degrees / most, -1, 1);
    }

    /// <summary>
    /// Sideways acceleration in metres a second squared at which a tall vehicle still keeps all its wheels on the ground.
    /// </summary>
    float Stands(Wheel front) =>
        0.7f
        * 9.81f
        * MathF.Abs(front.Object.LocalPosition.X)
        / MathF.Max(driver.body!.CentreOfMass.Y, 0.3f);

    /// <summary>
    /// Tank steering by keys: brakes one side as much as the wanted turn needs, and the other side to end the turn.
    /// </summary>
    static float Levers(float wanted, float turning, float speed)
    {
        wanted = Math.Clamp(wanted, -FastestTurn, FastestTurn);
        float most = MathF.Min(Pivoting / speed, 1);
        // Pulls more than the wanted turn needs, because steering levers hardly do anything at first.
        float pull = LeverPull * wanted + LeverGain * (wanted - turning);
        return Math.Clamp(MathF.Sign(pull) * MathF.Sqrt(MathF.Abs(pull)), -most, most);
    }
}
