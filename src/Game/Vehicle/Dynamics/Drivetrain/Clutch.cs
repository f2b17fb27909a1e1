namespace Vostrane.Game;

/// <summary>Lets engine and gearbox turn at different speeds, and says what impulse brings them together.</summary>
public class Clutch
{
    /// <summary>Newton metres; shown only.</summary>
    public float maxTorque;

    /// <summary>Engine less driveline, radians per second.</summary>
    public float speedDiff;

    /// <summary>0 open, 1 closed.</summary>
    public float clutch_position;

    public void SetClutchPosition(float value) => clutch_position = value;

    public float GetClutchPosition() => clutch_position;

    /// <summary>
    /// The impulse that, taken from the engine and given to the driveline, lets both leave the step at one speed. Speeds in
    /// radians per second at the clutch, impulses in newton metre seconds.
    /// </summary>
    public float GetDragImpulse(
        float engineSpeed,
        float driveSpeed,
        float engineInertia,
        float totalRotationalInertia,
        float ratio,
        float wheelImpulse,
        float engineTorqueImpulse
    )
    {
        speedDiff = engineSpeed - driveSpeed;
        float drivelineInertia = ratio == 0 ? 0 : totalRotationalInertia / (ratio * ratio);
        if (ratio == 0 || drivelineInertia + engineInertia == 0)
        {
            Log.Warning("Almost tried to divide by 0 ratio, returning zero to avoid nan");
            return 0;
        }
        float impulse =
            (
                drivelineInertia * engineTorqueImpulse
                + speedDiff * drivelineInertia * engineInertia
                - wheelImpulse / ratio * engineInertia
            ) / (drivelineInertia + engineInertia);
        if (float.IsFinite(impulse))
            return impulse;
        Log.Warning("DragImpulse is nan or inf");
        Log.Warning(
            $"engine_speed {engineSpeed}, drive_speed {driveSpeed}, engineInertia {engineInertia}, totalRotationalInertia {totalRotationalInertia}, ratio {ratio}, wheelImpulse {wheelImpulse}, engineTorqueImpulse {engineTorqueImpulse}"
        );
        return 0;
    }
}
