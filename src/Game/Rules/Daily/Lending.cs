namespace Vostrane.Game;

/// <summary>Vehicles that come with a lesson or the day's event.</summary>
public static class Lending
{
    public static VehiclePreset? Build()
    {
        Session session = Session.Current;
        if (session.dailyRaceMode && DailyEvent.Current.dailyPreset is { } daily)
        {
            daily.gearShiftingType = SettingsDataManager.currentShiftingType.Value;
            return daily;
        }
        if (session is not { ftueActive: true, ftueStage: 2 })
            return null;
        GarageManager garage = GarageManager.Instance;
        return session.ftueCrawl ? garage.ftuePresetCrawl : garage.ftuePresetRace;
    }
}
