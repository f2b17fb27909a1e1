namespace Vostrane.Game;

/// <summary>Times in seconds that pedals and steering take for their whole range.</summary>
public sealed record DriverSpec
{
    public float throttleTime { get; init; } = 0.1f;
    public float throttleReleaseTime { get; init; } = 0.1f;
    public float maxThrottleInReverse { get; init; } = 1;
    public float brakesTime { get; init; } = 0.1f;
    public float brakesReleaseTime { get; init; } = 0.1f;
    public float steerTime { get; init; } = 0.1f;
    public float steerReleaseTime { get; init; } = 0.1f;

    /// <summary>Additional seconds of steering time for each metre per second of speed.</summary>
    public float veloSteerTime { get; init; } = 0.015f;
    public float veloSteerReleaseTime { get; init; } = 0.05f;

    /// <summary>Returns the times given in a vehicle's configuration file; missing ones keep their value.</summary>
    public DriverSpec With(SetupText text, string section) =>
        new()
        {
            throttleTime = text.Number(section, "throttleTime", throttleTime),
            throttleReleaseTime = text.Number(section, "throttleReleaseTime", throttleReleaseTime),
            maxThrottleInReverse = text.Number(
                section,
                "maxThrottleInReverse",
                maxThrottleInReverse
            ),
            brakesTime = text.Number(section, "brakesTime", brakesTime),
            brakesReleaseTime = text.Number(section, "brakesReleaseTime", brakesReleaseTime),
            steerTime = text.Number(section, "steerTime", steerTime),
            steerReleaseTime = text.Number(section, "steerReleaseTime", steerReleaseTime),
            veloSteerTime = text.Number(section, "veloSteerTime", veloSteerTime),
            veloSteerReleaseTime = text.Number(
                section,
                "veloSteerReleaseTime",
                veloSteerReleaseTime
            ),
        };
}
