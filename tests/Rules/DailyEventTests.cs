/*
 * Plays through the calendar of the daily event by setting the server's time and starting the
 * event anew. StartOn stands for a start of the game on a given day in March; what has to outlast
 * it is kept in Preferences, which the constructor clears so that each test begins with the first
 * event. The remaining tests check the table of events against the missions, and the price of the
 * vehicle.
 */
namespace Vostrane.Tests;

/// <summary>The day's event: one after the other, once a day, and for sale afterwards.</summary>
public sealed class DailyEventTests : GameFixture
{
    public DailyEventTests()
    {
        foreach (string key in (string[])["lastUsedDailyRace", "lastUsedDailyDate"])
            Preferences.Delete(key);
    }

    static void StartOn(int day)
    {
        BackendLogin.Instance.Season.ServerTime = new DateTime(2026, 3, day, 9, 30, 0);
        // Cleared first, so that a true value afterwards can only come from InitDaily, as after a
        // real start.
        DailyEvent.Current.dailyRacePending = false;
        DailyEvent.Current.InitDaily();
    }

    [Fact]
    public void EachDayOnWhichTheGameIsStartedBringsTheNextEventOnce()
    {
        StartOn(1);
        Assert.Equal(
            (0, true),
            (DailyEvent.Current.currentDailyRaceInfoIndex, DailyEvent.Current.dailyRacePending)
        );
        StartOn(1);
        Assert.Equal(
            (0, true),
            (DailyEvent.Current.currentDailyRaceInfoIndex, DailyEvent.Current.dailyRacePending)
        );
        DailyEvent.Current.ExpireDailyRace();
        StartOn(1);
        Assert.Equal(
            (0, false),
            (DailyEvent.Current.currentDailyRaceInfoIndex, DailyEvent.Current.dailyRacePending)
        );
        // A few days without playing count as one.
        StartOn(5);
        StartOn(5);
        Assert.Equal(
            (1, true),
            (DailyEvent.Current.currentDailyRaceInfoIndex, DailyEvent.Current.dailyRacePending)
        );
        // Pretends that the last event was used, so the next day has to wrap round to index 0.
        Preferences.SetInt("lastUsedDailyRace", DailyEvent.Current.dailyRaces.Length - 1);
        StartOn(6);
        Assert.Equal(
            (0, true),
            (DailyEvent.Current.currentDailyRaceInfoIndex, DailyEvent.Current.dailyRacePending)
        );
    }

    [Fact]
    public void ItsGoldCanBeTriedForThreeTimesADay()
    {
        StartOn(1);
        // Two failures before the restart and one after it make three, which ends the event. A
        // success, as on the second day, ends it at the first try.
        DailyEvent.Current.Finish(false);
        DailyEvent.Current.Finish(false);
        // Starting the game again brings no more tries.
        StartOn(1);
        Assert.True(DailyEvent.Current.dailyRacePending);
        DailyEvent.Current.Finish(false);
        Assert.False(DailyEvent.Current.dailyRacePending);
        StartOn(2);
        DailyEvent.Current.Finish(true);
        Assert.False(DailyEvent.Current.dailyRacePending);
    }

    [Fact]
    public void EveryEventHasItsMissionAndAVehicleOfItsOwn()
    {
        StartOn(1);
        Assert.True(DailyEvent.Current.dailyRaces.Length >= 7);
        MissionSelectionManager missions = Ui.Get<MissionSelectionManager>()!;
        missions.DeserializeMissionInfos();
        foreach (DailyRaceInfoShort daily in DailyEvent.Current.dailyRaces)
        {
            // Levels count from 1, the array from 0.
            SerializedMissionInfoContainer infos = missions.allMissionInfos[
                daily.dailyMissionLevel - 1
            ];
            int count = daily.dailyMissionType switch
            {
                0 => infos.missionInfos.Count,
                1 => infos.raceInfos.Count,
                _ => infos.derbyInfos.Count,
            };
            Assert.InRange(daily.dailyMissionIndex, 0, count - 1);
            Assert.Equal(daily.presetName, daily.preset.vehicleName);
        }
        Assert.Distinct(DailyEvent.Current.dailyRaces.Select(static daily => daily.preset.modelId));
    }

    /// <summary>
    /// Rounded to the nearest ten, not cut off: three fifths of 123,456 are 74,073.6 and go down to
    /// 74,070, while 7,407 goes up to 7,410.
    /// </summary>
    [Theory]
    [InlineData(123_456, 74_070)]
    [InlineData(12_345, 7_410)]
    [InlineData(0, 0)]
    public void TheVehicleCostsThreeFifthsInWholeTens(int worth, int price) =>
        Assert.Equal(price, new DailyOffer(worth).Points);
}
