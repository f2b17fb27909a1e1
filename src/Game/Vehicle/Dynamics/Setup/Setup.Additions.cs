/*
 * Carries values for wings, fuel tanks, the Arcader and force feedback from the loaded text to the
 * vehicle's components. TakeAll calls these methods last, after the axles and wheels. What the
 * vehicle has now serves as the default, so a key missing from the text leaves that value as it
 * was. Wings and tanks are matched to their sections by their place in the list, counted from 1.
 */
namespace Vostrane.Game;

/// <summary>Reads the sections of the vehicle's set-up file for wings, fuel tanks, driving aids and force feedback.</summary>
public partial class Setup
{
    void TakeWings()
    {
        List<Wing> wings = Object.GetAllInChildren<Wing>(true);
        for (int i = 0; i < wings.Count; i++)
        {
            string section = $"wing{i + 1}";
            text.Take(section, "dragCoefficient", ref wings[i].dragCoefficient);
            text.Take(section, "angleOfAttack", ref wings[i].angleOfAttack);
            text.Take(section, "area", ref wings[i].area);
        }
    }

    void TakeArcader()
    {
        if (Get<Arcader>() is not { } help)
            return;
        // Take writes through a ref, so the switch goes through a local and is then set back,
        // unchanged if the key is missing.
        bool enabled = help.Enabled;
        text.Take("arcader", "enabled", ref enabled);
        help.Enabled = enabled;
        help.Read(text);
    }

    void TakeFuelTanks()
    {
        List<FuelTank> tanks = Object.GetAllInChildren<FuelTank>(true);
        for (int i = 0; i < tanks.Count; i++)
        {
            FuelTank tank = tanks[i];
            string section = $"fuelTank-{i + 1}";
            // The tank gets all four values in one call, its own standing in for missing ones.
            tank.Fit(
                text.Number(section, "tankCapacity", tank.tankCapacity),
                text.Number(section, "currentFuel", tank.currentFuel),
                text.Number(section, "tankWeight", tank.tankWeight),
                text.Number(section, "fuelDensity", tank.fuelDensity)
            );
        }
    }

    void TakeForceFeedBack()
    {
        if (Get<ForceFeedback>() is not { } wheel)
            return;
        // The enabled flag belongs to cardynamics, not to the wheel, but is read only if there is
        // a ForceFeedback component.
        cardynamics.MeasureSteering(
            text.Flag("forcefeedback", "enabled", cardynamics.enableForceFeedback)
        );
        text.Take("forcefeedback", "factor", ref wheel.factor);
        text.Take("forcefeedback", "multiplier", ref wheel.multiplier);
        text.Take("forcefeedback", "smoothingFactor", ref wheel.smoothingFactor);
        text.Take("forcefeedback", "clampValue", ref wheel.clampValue);
        text.Take("forcefeedback", "invertForceFeedback", ref wheel.invertForceFeedback);
    }
}
