namespace Vostrane.Game;

/// <summary>Vehicle names as the screen shows them.</summary>
static class VehicleNames
{
    /// <summary>The name that its owner gave it, or else its model's.</summary>
    public static string Of(VehiclePreset build) =>
        build.vehicleName.Length > 0
            ? build.vehicleName
            : ((DefaultAttachmentData.ReadableVehicleNames)build.modelId)
                .ToString()
                .Replace('_', ' ');

    /// <summary>The name of the vehicle in the level, which may be a borrowed one.</summary>
    public static string Driven =>
        PlayerVehicle.Current is { vehiclePreset: { } build } ? Of(build) : "";

    /// <summary>The name of the vehicle that the player selected.</summary>
    public static string Selected =>
        GarageManager.Instance.garageData.ownedVehicles is { Count: > 0 }
            ? Of(GarageManager.Instance.GetActiveVehiclePreset())
            : "";
}
