using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>A vehicle in the truck show: what the service tells of it, and how it is built.</summary>
public sealed record ShowEntry(PlayerItem Item, VehiclePreset Build)
{
    public string Maker =>
        Item.Description == "" ? "PlayerName" : RoomNames.Plain(Item.Description);

    public bool IsOwn => Item.Creator == BackendLogin.Instance.hello;
}
