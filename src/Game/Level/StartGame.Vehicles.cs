namespace Vostrane.Game;

public partial class StartGame
{
    /// <summary>What the underside of vehicles is made of: it slides.</summary>
    public PhysicsMaterial CarSkidplateMaterial = new()
    {
        Name = "SkidPlate",
        StaticFriction = 0.25f,
        DynamicFriction = 0.2f,
        FrictionCombine = Combine.Minimum,
    };

    /// <summary>Builds the selected vehicle anew from its record.</summary>
    public void SendRefresh()
    {
        if (selectedCar != null)
            selectedCar!.Get<CarUpgrader>()!.Refresh();
    }
}
