namespace Vostrane.Game;

/// <summary>The panel of a vehicle's qualities, which several menus share.</summary>
public partial class UIManager
{
    public VehicleStatsPanel? StatsPanel;

    /// <summary>The vehicle in focus: the selected one, that in the dealership, or that of the day's event.</summary>
    GameObject? StatsVehicle =>
        currentMenu == (int)MenusEnum.VehicleShop ? ShopVehicle.Living()?.Object
        : GameStateManager.Instance.dailyVehicleSelectedInMenu && Yard is { } yard ? yard.DailyCar
        : startGame == null ? null
        : startGame!.selectedCar;

    /// <summary>Fills the panel for the vehicle in focus.</summary>
    public void SetupStats()
    {
        if (
            StatsPanel is not { } panel
            || StatsVehicle is not { } vehicle
            || vehicle == null
            || vehicle.Get<CarUpgrader>() is not { vehicleInfo: not null } upgrader
        )
            return;
        upgrader.RefreshStatsOnly();
        panel.Show(upgrader, vehicle.Get<Drivetrain>());
    }
}
