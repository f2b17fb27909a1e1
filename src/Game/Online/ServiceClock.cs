namespace Vostrane.Game;

/// <summary>The time of the account service inside the game: the system's, or noon of the day that --date names.</summary>
public sealed class ServiceClock : TimeProvider
{
    /// <summary>The day that counts instead of today, for try-outs.</summary>
    public static DateTime? ForcedDate { get; set; }

    public override DateTimeOffset GetUtcNow() =>
        ForcedDate is { } day
            ? new DateTimeOffset(day.Date, TimeSpan.Zero).AddHours(12).AddSeconds(Clock.RealTime)
            : base.GetUtcNow();
}
