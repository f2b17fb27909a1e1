namespace Vostrane.Game;

/// <summary>The panel of a vehicle's qualities, which several menus share.</summary>
public partial class UIManager
{
    public VehicleStatsPanel? StatsPanel;

    /// <summary>Fills the panel for the vehicle in focus.</summary>
    public void SetupStats()
    {
        if (
            StatsPanel is not { } panel
            || startGame == null
            || startGame!.selectedCar == null
            || startGame.selectedCar!.Get<CarUpgrader>() is not { vehicleInfo: not null } upgrader
        )
            return;
        upgrader.RefreshStatsOnly();
        panel.Show(upgrader, startGame.selectedCar.Get<Drivetrain>());
    }
}
