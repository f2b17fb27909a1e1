namespace Vostrane.Game;

/// <summary>The sections for wings, fuel tanks, the handling help and force feedback.</summary>
public partial class Setup
{
    void TakeWings()
    {
        List<Wing> wings = Object.GetAllInChildren<Wing>(true);
        for (int i = 0; i < wings.Count; i++)
        {
            string section = $"wing{i + 1}";
            Take(section, "dragCoefficient", ref wings[i].dragCoefficient);
            Take(section, "angleOfAttack", ref wings[i].angleOfAttack);
            Take(section, "area", ref wings[i].area);
        }
    }

    void TakeArcader()
    {
        if (Get<Arcader>() is not { } help)
            return;
        bool enabled = help.Enabled;
        Take("arcader", "enabled", ref enabled);
        help.Enabled = enabled;
        Take("arcader", "minVelocity", ref help.minVelocity);
        Take("arcader", "overallStrength", ref help.overallStrength);
        Take("arcader", "COGHelperStrength", ref help.COGHelperStrength);
        Take("arcader", "torqueHelperStrength", ref help.torqueHelperStrength);
        Take("arcader", "gripHelperStrength", ref help.gripHelperStrength);
    }

    void TakeFuelTanks()
    {
        List<FuelTank> tanks = Object.GetAllInChildren<FuelTank>(true);
        for (int i = 0; i < tanks.Count; i++)
        {
            FuelTank tank = tanks[i];
            string section = $"fuelTank-{i + 1}";
            (float capacity, float fuel) = (tank.tankCapacity, tank.currentFuel);
            (float weight, float density) = (tank.tankWeight, tank.fuelDensity);
            Take(section, "tankCapacity", ref capacity);
            Take(section, "currentFuel", ref fuel);
            Take(section, "tankWeight", ref weight);
            Take(section, "fuelDensity", ref density);
            (tank.tankCapacity, tank.currentFuel) = (capacity, fuel);
            (tank.tankWeight, tank.fuelDensity) = (weight, density);
        }
    }

    void TakeForceFeedBack()
    {
        if (Get<ForceFeedback>() is not { } wheel)
            return;
        Take("forcefeedback", "enabled", ref cardynamics.enableForceFeedback);
        Take("forcefeedback", "factor", ref wheel.factor);
        Take("forcefeedback", "multiplier", ref wheel.multiplier);
        Take("forcefeedback", "smoothingFactor", ref wheel.smoothingFactor);
        Take("forcefeedback", "clampValue", ref wheel.clampValue);
        Take("forcefeedback", "invertForceFeedback", ref wheel.invertForceFeedback);
    }
}
