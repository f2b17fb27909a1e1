namespace Vostrane.Game;

public partial class CarDamage
{
    // Health of the vehicle's worst spring, worst damper and worst wheel, each as a fraction from 0 to 1 (not in percent,
    // despite the names).
    float springHealthPercentage = 1;
    float damperHealthPercentage = 1;
    public float wheelHealthPercentage { get; private set; } = 1;

    /// <summary>Health of the worst spring, damper and wheel, 0 to 1; empty until first calculated.</summary>
    public float[] componentHealthPercentages { get; private set; } = [];

    /// <summary>
    /// Finds the lowest health of all springs, dampers and wheels, and saves the health of each wheel in the vehicle's build.
    /// </summary>
    public void RefreshComponentDamage()
    {
        Wheel[] wheels = Get<Axles>()!.allWheels;
        VehiclePreset? build = vehicleInfo!.vehiclePreset;
        (springHealthPercentage, damperHealthPercentage, wheelHealthPercentage) = (1, 1, 1);
        for (int i = 0; i < wheels.Length; i++)
        {
            Wheel wheel = wheels[i];
            float spring = wheel.Health.springHealth / wheel.Health.defaultSuspensionHealth;
            float damper = wheel.Health.damperHealth / wheel.Health.defaultSuspensionHealth;
            float hub = wheel.Health.hubHealth / wheel.Health.defaultHubHealth;
            springHealthPercentage = MathF.Min(springHealthPercentage, spring);
            damperHealthPercentage = MathF.Min(damperHealthPercentage, damper);
            wheelHealthPercentage = MathF.Min(
                wheelHealthPercentage,
                wheel.Health.isBroken ? 0 : hub
            );
            build?.NoteWheelHealth(i, new(spring, damper, hub));
        }
        build?.MarkMissingWheels(wheels.Length);
        componentHealthPercentages =
        [
            springHealthPercentage,
            damperHealthPercentage,
            wheelHealthPercentage,
        ];
    }

    public void RepairWheels(bool fullHeal)
    {
        foreach (Wheel wheel in Get<Axles>()!.allWheels)
            wheel.Health.UnBreak(fullHeal);
        RefreshComponentDamage();
    }

    /// <summary>Repairs the wheels just enough to drive on.</summary>
    public void PartialWheelRepair() => RepairWheels(false);
}
