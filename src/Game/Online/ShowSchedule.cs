using System.Globalization;

namespace Vostrane.Game;

/// <summary>State of the weekly truck show, read from the title data that the service sends to all players.</summary>
public sealed class ShowSchedule
{
    /// <summary>Phase of the show: 0 accepts entries, 1 is for voting, 2 is the pause until the next show.</summary>
    public int carShowState;

    /// <summary>
    /// Greatest number of vehicles in a show. <see cref="carShowEntryPriceGold"/> is the price in gold for entering one.
    /// </summary>
    public int carShowMaxParticipants = 200;
    public int carShowEntryPriceGold = 500;

    /// <summary>Number of the current show, which goes up by one each week.</summary>
    public int carShowIteration;
    public bool carShowAllowed;
    public bool carShowFreeMode;

    /// <summary>Sort expression for the list of the vehicle show's best entries: most five-star ratings first.</summary>
    public string TruckShowTopSorting = "rating/Count5Star desc, rating/average desc";

    // Weekdays on which each phase of the vehicle show begins, 0 for Sunday; one list for each phase.
    public List<int> CarShowPhase0Day = [];
    public List<int> CarShowPhase1Day = [];
    public List<int> CarShowPhase2Day = [];

    /// <summary>Keys of all values of this class in the title data.</summary>
    public static readonly string[] Keys =
    [
        "carShowState",
        "CarShowIteration",
        "carShowAllowed",
        "CarShowMaxParticipants",
        "CarShowEntryPriceGold",
        "CarShowPhase0DayOfWeek",
        "CarShowPhase1DayOfWeek",
        "CarShowPhase2DayOfWeek",
        "TruckShowTopSorting",
        "CarShowFreeMode",
    ];

    public bool CarShowSubmissionsOpen() => carShowAllowed && carShowState == 0;

    internal void Take(IReadOnlyDictionary<string, string> data)
    {
        Take("carShowState", ref carShowState);
        Take("CarShowMaxParticipants", ref carShowMaxParticipants);
        Take("CarShowEntryPriceGold", ref carShowEntryPriceGold);
        if (Take("CarShowIteration", ref carShowIteration))
            GameEventLogger.LogApi($"Got {carShowIteration} car show iteration");
        TakeDays("CarShowPhase0DayOfWeek", ref CarShowPhase0Day);
        TakeDays("CarShowPhase1DayOfWeek", ref CarShowPhase1Day);
        TakeDays("CarShowPhase2DayOfWeek", ref CarShowPhase2Day);
        if (data.TryGetValue("carShowAllowed", out string? allowed))
            carShowAllowed = IsTrue(allowed);
        if (data.TryGetValue("CarShowFreeMode", out string? free))
        {
            carShowFreeMode = IsTrue(free);
            if (carShowFreeMode && carShowState == 0)
                Notices.Current?.TellLater("carShowFreeMode");
        }
        if (data.TryGetValue("TruckShowTopSorting", out string? sorting))
        {
            TruckShowTopSorting = sorting;
            GameEventLogger.LogApi($"Got truck show sorting {sorting}");
        }

        bool Take(string key, ref int field)
        {
            if (!data.TryGetValue(key, out string? text))
                return false;
            field = TitleData.Whole(text);
            return true;
        }

        void TakeDays(string key, ref List<int> days)
        {
            if (data.TryGetValue(key, out string? text))
                days = StringToIntList(text);
        }

        static bool IsTrue(string text) => bool.TryParse(text, out bool value) && value;
    }

    /// <summary>Reads a list of whole numbers separated by commas, and skips everything else.</summary>
    static List<int> StringToIntList(string text)
    {
        List<int> numbers = [];
        foreach (string piece in text.Split(','))
            if (
                int.TryParse(
                    piece,
                    NumberStyles.Integer,
                    CultureInfo.InvariantCulture,
                    out int number
                )
            )
                numbers.Add(number);
        return numbers;
    }

    /// <summary>The current time (UTC) on the account service's clock, which decides when the truck show's phases begin.</summary>
    internal static DateTime ShowTime => new ServiceClock().GetUtcNow().UtcDateTime;

    /// <summary>
    /// The next date, today included, that falls on one of these weekdays. 0 stands for Sunday; days begin at midnight UTC.
    /// </summary>
    public static DateTime GetNextWeekday(List<int> daysOfWeek)
    {
        DateTime today = ShowTime.Date;
        for (int ahead = 0; ahead < 7; ahead++)
            if (daysOfWeek.Contains((int)today.AddDays(ahead).DayOfWeek))
                return today.AddDays(ahead);
        throw new ArgumentException("No matching days of week were found in the list.");
    }
}
