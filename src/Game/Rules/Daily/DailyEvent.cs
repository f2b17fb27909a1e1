using System.Globalization;

namespace Vostrane.Game;

/// <summary>Today's event, and whether the player can still win it. The date is that of the account service.</summary>
public sealed class DailyEvent
{
    public static DailyEvent Current { get; private set; } = new();

    /// <summary>Resets the event, and waits for the service to send the date.</summary>
    public static void Begin()
    {
        Current = new();
        Season.TimeTold -= Prepare;
        Season.TimeTold += Prepare;
    }

    /// <summary>
    /// Determines the day's event when the service first sends the date. It stays the same while the game runs, even past
    /// midnight.
    /// </summary>
    static void Prepare()
    {
        if (Current.initedDaily)
            return;
        Current.InitDaily();
        BackendLogin.TellChanged();
    }

    /// <summary>All daily events, in the order in which they take place.</summary>
    public DailyRaceInfoShort[] dailyRaces = [];

    /// <summary>Today's event. <see cref="currentDailyRaceInfoIndex"/> is its index in <see cref="dailyRaces"/>.</summary>
    public DailyRaceInfoShort? currentDailyRaceInfo;
    public int currentDailyRaceInfoIndex;

    /// <summary>Whether today's event has been determined. It stays the same while the game runs.</summary>
    public bool initedDaily;

    /// <summary>Whether today's event can still be won.</summary>
    public bool dailyRacePending;

    // Date of the last event that was offered (lastUsedDailyDate), and of the last one that was completed
    // (lastCompletedDailyDate). They are texts, because they are only checked for equality.
    public string lastUsedDailyDate = "";
    public string lastCompletedDailyDate = "";

    /// <summary>How often a player may finish the day's event to win its gold.</summary>
    const int Tries = 3;

    static readonly Setting<int> finished = new("dailyFinished", 0);

    /// <summary>How often the player may still finish today's event to win its gold.</summary>
    public static int TriesLeft => Math.Max(0, Tries - finished.Value);

    /// <summary>Vehicle (model, parts and colours) in which today's event is driven.</summary>
    public VehiclePreset? dailyPreset => currentDailyRaceInfo?.preset;

    static string Today =>
        BackendLogin.Instance.Season.ServerTime.ToString("d", CultureInfo.InvariantCulture);

    void GetDailiesFromContainer() =>
        dailyRaces = [
            .. DailyMissionContainer
                .Read()
                .dailies.Select(static info => new DailyRaceInfoShort(info)),
        ];

    /// <summary>Reads the vehicle of the daily event whose vehicle file has this name; null if there is none.</summary>
    public VehiclePreset? ReadEventVehicle(string name)
    {
        if (dailyRaces.Length == 0)
            GetDailiesFromContainer();
        return Array.Find(dailyRaces, race => race.presetName == name)?.ReadPreset();
    }

    /// <summary>Moves on to the next event in the list, unless an event has already been offered on today's date.</summary>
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

    /// <summary>Determines today's event after the service has sent the date.</summary>
    public void InitDaily()
    {
        if (dailyRaces.Length == 0)
            GetDailiesFromContainer();
        if (dailyRaces.Length == 0)
            return;
        lastCompletedDailyDate = Preferences.GetText("lastCompletedDailyDate");
        lastUsedDailyDate = Preferences.GetText("lastUsedDailyDate");
        NeedToRollOverToNewRace();
        if (lastUsedDailyDate != Today)
            finished.Value = 0;
        if (lastCompletedDailyDate != Today)
            dailyRacePending = true;
        int place = Preferences.GetInt("lastUsedDailyRace");
        currentDailyRaceInfoIndex = (uint)place < (uint)dailyRaces.Length ? place : 0;
        currentDailyRaceInfo = dailyRaces[currentDailyRaceInfoIndex];
        Preferences.SetInt("lastUsedDailyRace", currentDailyRaceInfoIndex);
        Preferences.SetText("lastUsedDailyDate", Today);
        initedDaily = true;
    }

    /// <summary>Counts a finish of today's event. It is over if that has won the gold, or was the last try.</summary>
    public void Finish(bool hasGold)
    {
        finished.Value++;
        if (hasGold || TriesLeft == 0)
            ExpireDailyRace();
    }

    /// <summary>Marks today's event as completed, so that it can't be driven for its reward again.</summary>
    public void ExpireDailyRace()
    {
        dailyRacePending = false;
        lastCompletedDailyDate = Today;
        Preferences.SetText("lastCompletedDailyDate", Today);
        Preferences.SetInt("lastUsedDailyRace", currentDailyRaceInfoIndex);
        Preferences.Save();
    }
}
