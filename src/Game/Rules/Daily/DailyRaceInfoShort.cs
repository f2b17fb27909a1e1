namespace Vostrane.Game;

/// <summary>An event as it is played: which mission it is, and the vehicle's build.</summary>
public sealed class DailyRaceInfoShort(DailyMissionInfo info)
{
    /// <summary>The kind of event: 0 is a run or crawl, 1 a race, 2 a derby.</summary>
    public int dailyMissionType = (int)info.dailyMissionType;
    public int dailyMissionLevel = info.dailyMissionLevel;
    public int dailyMissionIndex = info.dailyMissionIndex;

    /// <summary>The name of the event's vehicle.</summary>
    public string presetName => info.presetName;

    VehiclePreset? build;

    /// <summary>The vehicle's build. It is read when first needed: of all events only one is played a day.</summary>
    public VehiclePreset preset => build ??= ReadPreset();

    /// <summary>Drops the build, and with it the dents and dirt of the last drive. A vehicle that uses it keeps its copy.</summary>
    public void Renew() => build = null;

    /// <summary>The percentage that a vehicle bought from an event loses when it is sold again.</summary>
    const int DailySaleDiscount = 43;

    /// <summary>Hands over the vehicle as good as new, to be bought.</summary>
    public VehiclePreset TakeForSale()
    {
        Renew();
        VehiclePreset sold = preset;
        Renew();
        sold.auxValues[AuxIndex.SaleDiscount] = DailySaleDiscount;
        return sold;
    }

    /// <summary>A build of its own for the caller.</summary>
    public VehiclePreset ReadPreset()
    {
        VehiclePreset? read = info.vehiclePreset is { } asset
            ? GarageManager.DeserializeStaticJsonPreset(asset)
            : null;
        if (read is null)
            Log.Error($"The event's vehicle {info.presetName} can't be read");
        read ??= new VehiclePreset(0);
        BuildMigration.HandleNewParts(read);
        return read;
    }
}
