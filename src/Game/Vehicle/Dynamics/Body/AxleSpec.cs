namespace Vostrane.Game;

/// <summary>
/// Values of an axle's springs, dampers, brakes, steering and grip. They never change; a changed build creates new ones.
/// </summary>
public sealed record AxleSpec
{
    /// <summary>Suspension travel in metres.</summary>
    public float suspensionTravel { get; init; } = 0.2f;

    /// <summary>Stiffness of the springs: twice the force in newtons with which a fully compressed spring pushes.</summary>
    public float suspensionRate { get; init; } = 20000;
    public float bumpRate { get; init; } = 4000;
    public float reboundRate { get; init; } = 4000;

    // Shape of the spring and damper curves: 0 is linear, 1 fully progressive.
    public float springProgressiveness { get; init; }
    public float damperProgressiveness { get; init; }

    /// <summary>
    /// How fast a wheel can drop, in spring lengths per second; short, stiff and lightly damped suspensions are faster.
    /// </summary>
    public float dropSpeed
    {
        get
        {
            float a = 1 - Maths.Clamp01(suspensionTravel / 0.2f);
            float b = Maths.Clamp01((suspensionRate - 40000) / 30000);
            float c = Maths.Clamp01((1500 - MathF.Min(bumpRate, reboundRate)) / 1000);
            return 1.5f + 14.5f * Maths.Clamp01((a + b + c) / 3);
        }
    }

    /// <summary>Rate of the anti-roll bar in newtons per metre.</summary>
    public float antiRollBarRate { get; init; } = 10000;

    /// <summary>Camber of the wheels in degrees, at most 15.</summary>
    public float camber
    {
        get;
        init => field = Math.Clamp(value, -15, 15);
    }

    /// <summary>Angle of the wheels in degrees when fully steered.</summary>
    public float maxSteeringAngle { get; init; }

    /// <summary>Highest torque of the brakes in newton metres.</summary>
    public float brakeFrictionTorque { get; init; } = 1500;
    public float handbrakeFrictionTorque { get; init; }
    public float forwardGripFactor { get; init; } = 1;
    public float sidewaysGripFactor { get; init; } = 1;

    /// <summary>Returns the axle with the values from a vehicle's configuration file.</summary>
    public AxleSpec With(SetupText text, string axle)
    {
        (string springs, string brakes, string tyres) = (
            $"suspensions-{axle}",
            $"brakes-{axle}",
            $"tires-{axle}"
        );
        return new()
        {
            suspensionTravel = text.Number(springs, "suspensionTravel", suspensionTravel),
            suspensionRate = text.Number(springs, "suspensionRate", suspensionRate),
            bumpRate = text.Number(springs, "bumpRate", bumpRate),
            reboundRate = text.Number(springs, "reboundRate", reboundRate),
            antiRollBarRate = text.Number(springs, "antiRollBarRate", antiRollBarRate),
            camber = text.Number(springs, "camber", camber),
            maxSteeringAngle = text.Number(springs, "maxSteeringAngle", maxSteeringAngle),
            brakeFrictionTorque = text.Number(brakes, "brakeFrictionTorque", brakeFrictionTorque),
            handbrakeFrictionTorque = text.Number(
                brakes,
                "handbrakeFrictionTorque",
                handbrakeFrictionTorque
            ),
            forwardGripFactor = text.Number(tyres, "forwardGripFactor", forwardGripFactor),
            sidewaysGripFactor = text.Number(tyres, "sidewaysGripFactor", sidewaysGripFactor),
        };
    }
}
