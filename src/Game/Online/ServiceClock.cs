namespace Vostrane.Game;

/// <summary>The time of the account service inside the game: the system's, or noon of the day that --date names.</summary>
sealed class ServiceClock : TimeProvider
{
    public override DateTimeOffset GetUtcNow() =>
        BackendLogin.ForcedDate is { } day
            ? new DateTimeOffset(day.Date, TimeSpan.Zero).AddHours(12).AddSeconds(Clock.RealTime)
            : base.GetUtcNow();
}
