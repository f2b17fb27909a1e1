using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>A vehicle in the truck show: its entry at the service, and the build.</summary>
public sealed record ShowEntry(PlayerItem Item, VehiclePreset Build)
{
    public string Maker =>
        Item.Description == "" ? "PlayerName" : RoomNames.Plain(Item.Description);

    /// <summary>
    /// Returns the vehicle for a player who has bought or won it, marked as a copy, so that he can't enter it in the truck
    /// show.
    /// </summary>
    public VehiclePreset TakeCopy()
    {
        Build.MarkAsCopy(Item.Id);
        return Build;
    }

    public bool IsOwn => Item.Creator == BackendLogin.Instance.hello;
}
