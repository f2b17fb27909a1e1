namespace Vostrane.Game;

/// <summary>A daily event with its mission, and the build of its vehicle once that has been read.</summary>
public sealed class DailyRaceInfoShort(DailyMissionInfo info)
{
    /// <summary>The type of the event's mission: 0 for a drive through checkpoints or a crawl, 1 for a race, 2 for a derby.</summary>
    public int dailyMissionType = (int)info.dailyMissionType;
    public int dailyMissionLevel = info.dailyMissionLevel;
    public int dailyMissionIndex = info.dailyMissionIndex;

    /// <summary>Name of the file that describes the event's vehicle: its model, parts and colours.</summary>
    public string presetName => info.presetName;

    VehiclePreset? build;

    /// <summary>Build of the event's vehicle. It is read when first needed, because only one event a day is played.</summary>
    public VehiclePreset preset => build ??= ReadPreset();

    /// <summary>Whether the player has the event's vehicle in his garage, so that it needn't be offered to him.</summary>
    public bool IsOwned =>
        GarageManager.Instance.Living()?.garageData.ownedVehicles is { } owned
        && owned.Exists(build => build.modelId == preset.modelId && build.IsFromEvent);

    /// <summary>
    /// Forgets the build with the damage and dirt of the last drive, so that it is read anew. Vehicles that already use it
    /// keep their copy.
    /// </summary>
    public void Renew() => build = null;

    /// <summary>Returns an undamaged build of the vehicle for the player to buy.</summary>
    public VehiclePreset TakeForSale()
    {
        Renew();
        VehiclePreset sold = preset;
        Renew();
        sold.MarkAsFromEvent();
        return sold;
    }

    /// <summary>Reads a separate copy of the build, which the caller may change.</summary>
    public VehiclePreset ReadPreset()
    {
        VehiclePreset? read = info.vehiclePreset is { } asset
            ? GarageManager.DeserializeStaticJsonPreset(asset)
            : null;
        if (read is null)
            Log.Error($"The event's vehicle {info.presetName} can't be read");
        read ??= new VehiclePreset(0);
        read.HandleNewParts();
        return read;
    }
}
