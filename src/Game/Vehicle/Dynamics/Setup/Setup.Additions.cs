namespace Vostrane.Game;

/// <summary>The sections for wings, fuel tanks, the handling help and force feedback.</summary>
public partial class Setup
{
    void ExchangeWings()
    {
        List<Wing> wings = Object.GetAllInChildren<Wing>(true);
        for (int i = 0; i < wings.Count; i++)
        {
            string section = $"wing{i + 1}";
            Exchange(section, "dragCoefficient", ref wings[i].dragCoefficient);
            Exchange(section, "angleOfAttack", ref wings[i].angleOfAttack);
            Exchange(section, "area", ref wings[i].area);
        }
    }

    void ExchangeArcader()
    {
        if (Get<Arcader>() is not { } help)
            return;
        bool enabled = help.Enabled;
        Exchange("arcader", "enabled", ref enabled);
        help.Enabled = enabled;
        Exchange("arcader", "minVelocity", ref help.minVelocity);
        Exchange("arcader", "overallStrength", ref help.overallStrength);
        Exchange("arcader", "COGHelperStrength", ref help.COGHelperStrength);
        Exchange("arcader", "torqueHelperStrength", ref help.torqueHelperStrength);
        Exchange("arcader", "gripHelperStrength", ref help.gripHelperStrength);
    }

    void ExchangeFuelTanks()
    {
        List<FuelTank> tanks = Object.GetAllInChildren<FuelTank>(true);
        for (int i = 0; i < tanks.Count; i++)
        {
            FuelTank tank = tanks[i];
            string section = $"fuelTank-{i + 1}";
            (float capacity, float fuel) = (tank.tankCapacity, tank.currentFuel);
            (float weight, float density) = (tank.tankWeight, tank.fuelDensity);
            Exchange(section, "tankCapacity", ref capacity);
            Exchange(section, "currentFuel", ref fuel);
            Exchange(section, "tankWeight", ref weight);
            Exchange(section, "fuelDensity", ref density);
            (tank.tankCapacity, tank.currentFuel) = (capacity, fuel);
            (tank.tankWeight, tank.fuelDensity) = (weight, density);
        }
    }

    void ExchangeForceFeedBack()
    {
        if (Get<ForceFeedback>() is not { } wheel)
            return;
        Exchange("forcefeedback", "enabled", ref cardynamics.enableForceFeedback);
        Exchange("forcefeedback", "factor", ref wheel.factor);
        Exchange("forcefeedback", "multiplier", ref wheel.multiplier);
        Exchange("forcefeedback", "smoothingFactor", ref wheel.smoothingFactor);
        Exchange("forcefeedback", "clampValue", ref wheel.clampValue);
        Exchange("forcefeedback", "invertForceFeedback", ref wheel.invertForceFeedback);
    }
}
