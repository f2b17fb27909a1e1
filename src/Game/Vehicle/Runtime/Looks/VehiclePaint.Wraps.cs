namespace Vostrane.Game;

public sealed partial class VehiclePaint
{
    VehicleWrapper? wrapper;

    /// <summary>Component that applies wraps to this vehicle; created when first needed.</summary>
    public VehicleWrapper Wrapper => wrapper.Living() ?? AddVehicleWrapper();

    VehicleWrapper AddVehicleWrapper()
    {
        GameObject layers = new("WrapLayers", vehicle.Object);
        if (vehicle.Object.Find("COM") is { } middle)
            (layers.LocalPosition, layers.LocalRotation) = (
                middle.LocalPosition,
                middle.LocalRotation
            );
        wrapper = layers.Add<VehicleWrapper>();
        wrapper.vehicleInfo = vehicle;
        return wrapper;
    }

    /// <summary>Side length in pixels of the texture that all wraps are drawn into.</summary>
    public int wrapTexRes
    {
        get
        {
            int quality = SettingsDataManager.qualityLevel.Value;
            return vehicle.aiCar ? 256 + 128 * quality
                : vehicle.NotMyCar() ? 384 + 128 * quality
                // In the menu, only a vehicle that is open in the wrap editor needs full detail. The others get 1536 pixels:
                // with fewer, a name written on a door couldn't be read.
                : GameStateManager.isMenu && wrapper is not { preview: true } ? 1536
                : Renderer.DrawsByProcessor && !GameStateManager.isMenu ? 1536
                : 1024 + 512 * quality;
        }
    }
}
