using System.Globalization;
using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>The date of the account service, and the holidays that follow from it.</summary>
public sealed class Season(BackendClient client)
{
    /// <summary>Time that the service sent last, converted to local time; the earliest possible date before that.</summary>
    public DateTime ServerTime = DateTime.MinValue;

    public bool isWinterHoliday;
    public bool isJulyHoliday { get; private set; }
    public bool isHalloweenHoliday { get; private set; }

    /// <summary>Whether today's holidays have been determined.</summary>
    public bool determinedHoliday { get; private set; }

    /// <summary>Raised when the service has sent its time, so that the date and the holidays are known.</summary>
    public static event Action? TimeTold;

    internal void StartCloudGetTime() => client.Run("GetServerTime", null, OnCloudGetTime);

    void OnCloudGetTime(JsonObject? result)
    {
        if (
            DateTime.TryParse(
                $"{result?["Time"]}",
                CultureInfo.InvariantCulture,
                DateTimeStyles.None,
                out DateTime time
            )
        )
            ServerTime = time;
        if (ServiceClock.ForcedDate is { } date)
            ServerTime = date.Date.AddHours(12);
        DetermineHoliday();
        TimeTold?.Invoke();
    }

    /// <summary>Determines today's holidays from the day and month; the year doesn't matter.</summary>
    public void DetermineHoliday()
    {
        var day = (ServerTime.Month, ServerTime.Day);
        isWinterHoliday = day is (12, >= 20) or (1, <= 8);
        isJulyHoliday = day is (7, <= 12);
        isHalloweenHoliday = day is (10, >= 25) or (11, <= 8);
        determinedHoliday = true;
    }
}
