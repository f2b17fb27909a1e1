namespace Vostrane.Game;

/// <summary>
/// Moves pedals and steering gradually to where the inputs want them, as a driver's feet and hands would. Times are in
/// seconds for the whole way from one end to the other.
/// </summary>
public abstract partial class CarController
{
    /// <summary>Whether pedals and steering move gradually, and don't jump to the inputs.</summary>
    public bool smoothInput { get; private set; } = true;

    public void SmoothPedals(bool smooth) => smoothInput = smooth;

    /// <summary>How quickly the driver moves pedals and steering.</summary>
    public DriverSpec Spec { get; private set; } = new();

    public void Fit(DriverSpec spec) => Spec = spec;

    /// <summary>
    /// Factor on the speed with which steering and pressed pedals follow the inputs. For a rival in a multiplayer room, it is
    /// also the number of frames from one reading of his inputs to the next.
    /// </summary>
    public int slowFactor { get; private set; } = 3;
    float lowGearSteerTime = 0.95f;
    float lowGearSteerReleaseTime = 0.9f;
    float lowGearThrottleTime = 0.5f;
    float lowGearThrottleReleaseTime = 0.5f;
    bool inputIsTryingToSteer;

    bool LowRangeStyle => drivetrain!.Gearbox.lowGearEngaged && (!analogThrottle || reverse);

    void SmoothSteer()
    {
        inputIsTryingToSteer = MathF.Abs(steerInput) > 0.01f;
        if (steerInput == steering)
            return;
        float over = velo - 2;
        float a = Maths.Clamp01(over * 0.125f);
        a *= a;
        bool slow = Aids.slowSteeringOn && GameStateManager.loadedLevelS != LevelList.Menu;
        bool left = steerInput < steering;
        bool returning = !slow && (left ? steering > 0 : steering < 0);
        bool low = drivetrain!.Gearbox.lowGearEngaged;
        float time = returning
            ? (low ? lowGearSteerReleaseTime : Spec.steerReleaseTime)
                + over * Spec.veloSteerReleaseTime
            : (low ? lowGearSteerTime : Spec.steerTime) + over * Spec.veloSteerTime;
        // The time gets longer with speed, counted from 2 m/s. Below 2 m/s it gets shorter, so keep it above 0: the rate is
        // divided by it.
        float rate = Aids.steerSens / 10f / MathF.Max(time, 0.01f);
        if (left ? steerInput < 0 && steering > 0 : steerInput > 0 && steering < 0)
            rate *=
                1
                + MathF.Abs(MathF.Abs(steering) - MathF.Abs(steerInput))
                    * Aids.steerCorrectionFactor;
        if (slow)
            rate *= inputIsTryingToSteer ? Math.Clamp(a, 0.36f, 0.6f) : a;
        steering = Maths.MoveTowards(steering, steerInput, Clock.FixedStep * rate * slowFactor);
    }

    void SmoothThrottle()
    {
        float step = Aids.pedalSens / 10f * Clock.FixedStep;
        bool low = LowRangeStyle;
        float fall = step / (low ? lowGearThrottleReleaseTime : Spec.throttleReleaseTime);
        if (throttleInput <= 0 || drivetrain!.Gearbox.changingGear && drivetrain.Gearbox.automatic)
        {
            throttle = low && brake >= 0.5f ? 0 : throttle - fall;
            return;
        }
        if (throttleInput < throttle)
            throttle = MathF.Max(throttle - fall, throttleInput);
        else
            throttle = MathF.Min(
                throttle + step / (low ? lowGearThrottleTime : Spec.throttleTime) * slowFactor,
                throttleInput
            );
        if (low && brake >= 0.5f)
            throttle = 0;
    }

    void smoothBrakes()
    {
        float step = Aids.pedalSens / 10f * Clock.FixedStep;
        if (brakeInput <= 0)
            brake -= step / Spec.brakesReleaseTime;
        else if (brakeInput < brake)
            brake = MathF.Max(brake - step / Spec.brakesReleaseTime, brakeInput);
        else
            brake = MathF.Min(brake + step / Spec.brakesTime * slowFactor, brakeInput);
    }
}
