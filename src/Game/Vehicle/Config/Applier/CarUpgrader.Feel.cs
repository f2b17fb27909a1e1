namespace Vostrane.Game;

/// <summary>An upgrade's effects on the road, in figures that the workshop shows before the player buys it.</summary>
public partial class CarUpgrader
{
    /// <summary>The speed in metres a second that the figures are about: 80 km/h.</summary>
    const float Brisk = 80 / 3.6f;

    /// <summary>
    /// Deceleration in metres a second squared that stock tyres reach on gravel. Better tyres and upgrades raise it.
    /// </summary>
    const float GripOnGravel = 5.6f;

    /// <summary>Share of the engine's torque that is left at the wheels, and the speed, as a fraction of the red line, at which the clutch lets a vehicle start.</summary>
    const float LeftAtWheels = 0.8f;
    const float StartSpeed = 0.45f;

    /// <summary>Seconds from the throttle to the first movement.</summary>
    const float Reacting = 0.5f;

    /// <summary>
    /// Works out how long the vehicle takes from a standstill to 80 km/h on gravel, in seconds, and how far it brakes from there,
    /// in metres, with another level of an upgrade.
    /// </summary>
    public (float Sprint, float Braking) FeelWith(int upgrade, int level)
    {
        VehicleSpec spec = SpecWith(LevelsWith(upgrade, level));
        float grip = GripOnGravel * (spec.Front.forwardGripFactor + 0.05f) / (ForwardGrip + 0.05f);
        if (wheelMan is { Front.Installed.Tire: var tyre })
            grip *= OnGravel(tyre) / OnGravel(WheelManager.defaultTireIndex);
        return (SprintOf(spec, grip), Brisk * Brisk / (2 * grip));

        static float OnGravel(int tyre) =>
            WheelCatalogue.Tyre(tyre).GetInChildren<TireReference>(true)
                is { myFrictions: { } grip }
                ? grip.offroadGripMult + 0.05f
                : 1.05f;
    }

    /// <summary>Seconds to 80 km/h with given values, if the tyres allow an acceleration of <c>grip</c>.</summary>
    float SprintOf(VehicleSpec spec, float grip)
    {
        const float step = 0.02f;
        float[] ratios = cDrivetrain!.Gearbox.gearRatios;
        int gear = cDrivetrain.Gearbox.first;
        float radius = spec.RearWheel.radius;
        float mass = Get<RigidBody>()!.Mass;
        float time = Reacting;
        for (float speed = 0; speed < Brisk && time < 60; time += step)
        {
            float turns = ratios[gear] * spec.Gearbox.finalDriveRatio / radius;
            float rpm = speed * turns / EngineSpec.RPM2angularVelo;
            if (rpm > spec.Gearbox.shiftUpRPM && gear < ratios.Length - 1)
            {
                gear++;
                time += spec.Gearbox.shiftTime;
                continue;
            }
            float torque = spec.Engine.TorqueAt(MathF.Max(rpm, StartSpeed * spec.Engine.maxRPM));
            float pull = LeftAtWheels * spec.Engine.mixturePowerMult * torque * turns / mass;
            speed += MathF.Min(pull, grip) * step;
        }
        return time;
    }
}
