using System.Globalization;
using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>The service's time, and the holidays that follow from it.</summary>
public sealed class Season(BackendClient client)
{
    /// <summary>The time that the service told last, as it is here; the earliest date until then.</summary>
    public DateTime ServerTime = DateTime.MinValue;

    public bool isWinterHoliday;
    public bool isJulyHoliday { get; private set; }
    public bool isHalloweenHoliday { get; private set; }

    /// <summary>The holidays are known.</summary>
    public bool determinedHoliday { get; private set; }

    /// <summary>The service's day is known, and with it the holidays.</summary>
    public static event Action? TimeTold;

    /// <summary>Asks the service for its time.</summary>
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

    /// <summary>Finds today's holiday by day and month; the year never counts.</summary>
    public void DetermineHoliday()
    {
        var day = (ServerTime.Month, ServerTime.Day);
        isWinterHoliday = day is (12, >= 20) or (1, <= 8);
        isJulyHoliday = day is (7, <= 12);
        isHalloweenHoliday = day is (10, >= 25) or (11, <= 8);
        determinedHoliday = true;
    }
}
