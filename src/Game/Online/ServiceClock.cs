namespace Vostrane.Game;

/// <summary>
/// Clock of the account service inside the game: the system's time, or noon of the day given by the start option --date.
/// </summary>
public sealed class ServiceClock : TimeProvider
{
    /// <summary>Date used instead of today's, for tests.</summary>
    public static DateTime? ForcedDate { get; set; }

    public override DateTimeOffset GetUtcNow() =>
        ForcedDate is { } day
            ? new DateTimeOffset(day.Date, TimeSpan.Zero).AddHours(12).AddSeconds(Clock.RealTime)
            : base.GetUtcNow();
}
