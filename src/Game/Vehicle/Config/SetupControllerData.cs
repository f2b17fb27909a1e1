namespace Vostrane.Game;

/// <summary>Driver's reaction times, in seconds from one end of a pedal or the steering to the other.</summary>
[Serializable]
public class SetupControllerData
{
    public float throttleTime = 1;
    public float throttleReleaseTime = 0.5f;
    public float maxThrottleInReverse = 1;
    public float brakesTime = 0.6f;
    public float brakesReleaseTime = 0.3f;
    public float steerTime = 0.3f;
    public float steerReleaseTime = 0.3f;

    // Added for each metre per second of speed.
    public float veloSteerTime = 0.04f;
    public float veloSteerReleaseTime = 0.04f;

    internal void Read(TextSection section)
    {
        throttleTime = section.Number("throttleTime", throttleTime);
        throttleReleaseTime = section.Number("throttleReleaseTime", throttleReleaseTime);
        maxThrottleInReverse = section.Number("maxThrottleInReverse", maxThrottleInReverse);
        brakesTime = section.Number("brakesTime", brakesTime);
        brakesReleaseTime = section.Number("brakesReleaseTime", brakesReleaseTime);
        steerTime = section.Number("steerTime", steerTime);
        steerReleaseTime = section.Number("steerReleaseTime", steerReleaseTime);
        veloSteerTime = section.Number("veloSteerTime", veloSteerTime);
        veloSteerReleaseTime = section.Number("veloSteerReleaseTime", veloSteerReleaseTime);
    }
}
