namespace Vostrane.Game;

public partial class CarUpgrader
{
    /// <summary>
    /// Forward grip of the front wheels, as a multiple of the stock vehicle's. The rear wheels aren't included, despite the
    /// name.
    /// </summary>
    public float totalGripMult => Spec.Front.forwardGripFactor / Stock.Front.forwardGripFactor;

    /// <summary>Applies the driving aids that the player has chosen in the settings to the vehicle that he drives.</summary>
    public void RefreshAssists()
    {
        if (aiCar || cMCC == null)
            return;
        DrivingAssistanceManager.ApplyTo(cMCC!);
    }

    /// <summary>Works out the height of the centre of mass: better suspensions lower it.</summary>
    void CalculateCenterOfMass()
    {
        if (tCom == null)
            return;
        float y = defaultComHeight * (1 - 0.075f * SuspUpgradeLevel);
        y = MathF.Min(y < 0.1f ? 0.1f : y, 10);
        y = MathF.Max(y, FindMinComHeight());
        tCom!.LocalPosition = tCom.LocalPosition with { Y = y };
        vehicleInfo!.vCom.Balance(tCom.LocalPosition, firstRefresh);
        Get<CarDynamics>()!.PlanCenterOfMass(tCom.LocalPosition);
    }

    /// <summary>Returns the lowest allowed height of the centre of mass, a little below the body's lowest point.</summary>
    float FindMinComHeight()
    {
        Vector3[] corners = vehicleInfo!.Size.BodyCorners;
        if (corners.Length == 0)
            return -10;
        Vector3 lowest = corners.MinBy(static corner => corner.Y);
        Log.Detail($"Lowest vertex is at {lowest}");
        return lowest.Y - 0.35f;
    }

    void UpdateCosmetics()
    {
        // Tall tyres pick up more mud, which slows the vehicle down until it has flown off.
        cAxles!.mudMult = Spec.FrontWheel.radius > 0.7f ? 1.75f : 1;
        cAxles.SetWheels();
        Get<CarDynamics>()!.SetUpWheels();
        vehicleInfo!.RefreshRearSteering();
        if (Driver != null)
            Driver!.UpdateWheels();
        Drivetrain d = cDrivetrain!;
        d.Engine.ResetRPM();
        if (aiCar)
            d.Engine.LimitRival(CarEngine.SpeedLimitOf((int)EngUpgradeLevel) - 5);
        else
            d.Engine.SetEngineUpgradeLevel();
        foreach (Wheel wheel in cAxles.allWheels)
        {
            wheel.upgradeLevel = WhlUpgradeLevel;
            wheel.RefreshNewWheel(false);
        }
    }
}
