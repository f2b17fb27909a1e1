using System.Globalization;

namespace Vostrane.Game;

/// <summary>Today's event, and whether it is still open. The day is the account service's.</summary>
public sealed class DailyEvent
{
    public static DailyEvent Current { get; private set; } = new();

    /// <summary>Starts with the day still unknown.</summary>
    public static void Begin()
    {
        Current = new();
        Season.TimeTold -= Prepare;
        Season.TimeTold += Prepare;
    }

    /// <summary>Takes the day that the service told first: it stays that day while the game runs.</summary>
    static void Prepare()
    {
        if (Current.initedDaily)
            return;
        Current.InitDaily();
        BackendLogin.TellChanged();
    }

    /// <summary>Daily events in their order.</summary>
    public DailyRaceInfoShort[] dailyRaces = [];

    /// <summary>Today's event, and its index among all.</summary>
    public DailyRaceInfoShort? currentDailyRaceInfo;
    public int currentDailyRaceInfoIndex;

    /// <summary>The day is worked out; it stays that day while the game runs.</summary>
    public bool initedDaily;

    /// <summary>Today's event can still be won.</summary>
    public bool dailyRacePending;

    // Dates as text, which are only compared with each other.
    public string lastUsedDailyDate = "";
    public string lastCompletedDailyDate = "";

    /// <summary>The vehicle that today's event is driven in.</summary>
    public VehiclePreset? dailyPreset => currentDailyRaceInfo?.preset;

    static string Today =>
        BackendLogin.Instance.Season.ServerTime.ToString("d", CultureInfo.InvariantCulture);

    void GetDailiesFromContainer() =>
        dailyRaces = [
            .. DailyMissionContainer
                .Read()
                .dailies.Select(static info => new DailyRaceInfoShort(info)),
        ];

    /// <summary>The vehicle of that name as an event lends and sells it.</summary>
    public VehiclePreset? ReadEventVehicle(string name)
    {
        if (dailyRaces.Length == 0)
            GetDailiesFromContainer();
        return Array.Find(dailyRaces, race => race.presetName == name)?.ReadPreset();
    }

    /// <summary>Moves on by one event on each new day on which the game is started.</summary>
    void NeedToRollOverToNewRace()
    {
        Log.Info("needToRollOverToNewRace");
        if (
            BackendLogin.Instance.Season.ServerTime == DateTime.MinValue
            || lastUsedDailyDate == Today
            || !Preferences.Has("lastUsedDailyRace")
        )
            return;
        Preferences.SetInt("lastUsedDailyRace", Preferences.GetInt("lastUsedDailyRace") + 1);
        Preferences.Save();
    }

    /// <summary>Works out today's event, once the service has told what day it is.</summary>
    public void InitDaily()
    {
        if (dailyRaces.Length == 0)
            GetDailiesFromContainer();
        if (dailyRaces.Length == 0)
            return;
        lastCompletedDailyDate = Preferences.GetText("lastCompletedDailyDate");
        lastUsedDailyDate = Preferences.GetText("lastUsedDailyDate");
        NeedToRollOverToNewRace();
        if (lastCompletedDailyDate != Today)
            dailyRacePending = true;
        int place = Preferences.GetInt("lastUsedDailyRace");
        currentDailyRaceInfoIndex = (uint)place < (uint)dailyRaces.Length ? place : 0;
        currentDailyRaceInfo = dailyRaces[currentDailyRaceInfoIndex];
        Preferences.SetInt("lastUsedDailyRace", currentDailyRaceInfoIndex);
        Preferences.SetText("lastUsedDailyDate", Today);
        initedDaily = true;
    }

    /// <summary>Marks today's event as done.</summary>
    public void ExpireDailyRace()
    {
        dailyRacePending = false;
        lastCompletedDailyDate = Today;
        Preferences.SetText("lastCompletedDailyDate", Today);
        Preferences.SetInt("lastUsedDailyRace", currentDailyRaceInfoIndex);
        Preferences.Save();
    }
}
