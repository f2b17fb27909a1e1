namespace Vostrane.Game;

public sealed partial class VehiclePaint
{
    VehicleWrapper? wrapper;

    /// <summary>Wrapper that lays wraps onto this vehicle; made when it first has any.</summary>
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

    /// <summary>Texels along a side of the texture that wraps are laid into.</summary>
    public int wrapTexRes
    {
        get
        {
            int quality = SettingsDataManager.qualityLevel.Value;
            return vehicle.aiCar ? 256 + 128 * quality
                : vehicle.NotMyCar() ? 384 + 128 * quality
                // The yard holds many of the player's own; only the one that is being worked on is looked at so closely.
                // With less, a name on the door can't be read.
                : GameStateManager.isMenu && wrapper is not { preview: true } ? 1536
                : Renderer.DrawsByProcessor && !GameStateManager.isMenu ? 1536
                : 1024 + 512 * quality;
        }
    }
}
