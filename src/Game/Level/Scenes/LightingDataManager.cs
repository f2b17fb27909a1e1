/*
 * Passes requests for day or night to the object's LightingScenarios, looked up on first use and
 * then kept.
 */
namespace Vostrane.Game;

/// <summary>Switches a level between its day and its night.</summary>
public sealed class LightingDataManager : Component
{
    /// <summary>
    /// These indices hold only while DayFirst is false; otherwise 0 means day.
    /// </summary>
    const int Night = 0;
    const int Day = 1;

    LightingScenarios? lld;

    public void LoadDay(Action? onComplete) => Load(Day, onComplete);

    public void LoadNight(Action? onComplete) => Load(Night, onComplete);

    void Load(int scenario, Action? onComplete)
    {
        if (lld == null)
            lld = Get<LightingScenarios>();
        // Without that component, onComplete isn't called.
        if (lld != null)
            lld!.Load(scenario, onComplete);
    }
}
