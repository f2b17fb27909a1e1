namespace Vostrane.Game;

/// <summary>The wheels that are tried on in the workshop.</summary>
public partial class UIManager
{
    public WheelSetupMenuManager? wheelSetupMenuManager;

    // Twin wheels chosen on the axles.
    public bool frontDually;
    bool rearDually;

    /// <summary>The rear axle is edited.</summary>
    public bool rearWheelsSelected;

    public void SetDually(bool set)
    {
        if (rearWheelsSelected)
            rearDually = set;
        else
            frontDually = set;
        if (CurrentWheelManager != null && currentMenu == (int)MenusEnum.WheelModMenu)
            CalcRimAndTirePrice(false);
    }

    /// <summary>The build that the shop sold the vehicle as, if it comes from there.</summary>
    public bool HasDefaultPreset(out VehiclePreset? preset)
    {
        preset =
            GarageManager.Instance.GetActiveVehiclePreset().sourcePresetName is { Length: > 0 } name
            && Yard is { } yard
                ? yard.FindPreset(name, out _, out _)
                : null;
        return preset is not null;
    }
}
