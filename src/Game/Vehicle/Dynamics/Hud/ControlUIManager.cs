namespace Vostrane.Game;

/// <summary>The driving screen: its controls write into the selected vehicle's controller, and follow it.</summary>
public partial class ControlUIManager : Component
{
    /// <summary>A press that began before the vehicle took over.</summary>
    public bool queuedHandbrake;
    public bool queuedThrottle;

    // Work of the driving screen, which may not be there.
    partial void RefreshAvailableControls();

    /// <summary>The vehicle may offer other controls than before.</summary>
    public void RefreshAvailableControlsWithWait() => RefreshAvailableControls();

    MobileCarController? Driver =>
        GameObject.FindFirst<StartGame>()?.selectedMobileCarController as MobileCarController;

    public void SetCruiseControl(bool on)
    {
        if (Driver is { } driver)
            driver.cruiseControl = on && driver.drivetrain!.gear > driver.drivetrain.neutral;
    }

    public void RelayUiCrawlGas(float value) => Driver?.SetUICrawlThrottleInput(value);

    /// <summary>Steps high range and low range.</summary>
    public void CycleDriveMode()
    {
        if (Driver is { } driver)
            driver.ToggleRange(!driver.drivetrain!.lowGearEngaged);
    }

    public void ToggleDiffs()
    {
        if (Driver is { } driver)
            driver.drivetrain!.lockedDiffs = !driver.drivetrain.lockedDiffs;
    }
}
