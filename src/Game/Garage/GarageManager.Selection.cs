namespace Vostrane.Game;

/// <summary>The selected vehicle: the one that the yard shows, the workshop changes and levels begin with.</summary>
public partial class GarageManager
{
    const string SelectedKey = "activeGarageId";

    int selected;

    /// <summary>Index of the selected vehicle among the owned ones; 0 if the garage has become smaller since.</summary>
    public int activeGarageId => (uint)selected < (uint)OwnedCount ? selected : 0;

    /// <summary>The selected vehicle's build.</summary>
    public VehiclePreset GetActiveVehiclePreset() => garageData.ownedVehicles![activeGarageId];

    /// <summary>
    /// Selects an owned vehicle and saves the choice. The vehicle on screen stays until the next scene is loaded; <see
    /// cref="SelectVehicleAtIndex"/> replaces it at once.
    /// </summary>
    public void Select(int place)
    {
        selected = place;
        Preferences.SetInt(SelectedKey, place);
        Preferences.Save();
    }

    /// <summary>Selects an owned vehicle and shows it at once: in the yard, or in a level in place of the present vehicle.</summary>
    /// <param name="garageIndex">Index of the vehicle among the owned ones.</param>
    /// <param name="stays">Whether it appears where the present vehicle stands in the level, not at the level's start.</param>
    public void SelectVehicleAtIndex(int garageIndex, bool stays = false)
    {
        if ((uint)garageIndex >= (uint)OwnedCount)
        {
            Log.Error(
                $"Index out of range for {garageIndex}, garage only has {OwnedCount} vehicles"
            );
            return;
        }
        Select(garageIndex);
        if (GameStateManager.isMenu)
            VehicleSpawner.Current.Living()?.ChangeCarWithoutReload(garageIndex);
        else
            VehicleSpawner.Current.Living()?.SwapVehicle(GetActiveVehiclePreset(), stays);
    }
}
