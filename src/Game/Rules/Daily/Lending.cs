namespace Vostrane.Game;

/// <summary>
/// Vehicles lent to the player for a lesson or the daily event. Their gearbox is set to the player's preferred way of
/// shifting.
/// </summary>
public static class Lending
{
    public static VehiclePreset? Build()
    {
        if (Find() is not { } lent)
            return null;
        lent.ShiftBy(SettingsDataManager.currentShiftingType.Value);
        return lent;
    }

    static VehiclePreset? Find()
    {
        Session session = Session.Current;
        if (session.dailyRaceMode && DailyEvent.Current.dailyPreset is { } daily)
            return daily;
        if (session is not { ftueActive: true, ftueStage: 2 })
            return null;
        GarageManager garage = GarageManager.Instance;
        return session.ftueCrawl ? garage.ftuePresetCrawl : garage.ftuePresetRace;
    }
}
