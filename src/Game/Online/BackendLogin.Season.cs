namespace Vostrane.Game;

/// <summary>The calendar that holidays follow.</summary>
public partial class BackendLogin
{
    /// <summary>The time that the backend told last. Without one it is this device's when the game started.</summary>
    public DateTime ServerTime = DateTime.Now;

    /// <summary>From 20 December to 8 January, whatever the year.</summary>
    public bool isWinterHoliday => (ServerTime.Month, ServerTime.Day) is (12, >= 20) or (1, <= 8);
}
