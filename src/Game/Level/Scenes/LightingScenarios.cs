namespace Vostrane.Game;

/// <summary>
/// Switches a scene between its two lightings: sun or moon, sky, fog and stars. Lighting 0 is the night in levels, but the
/// day in the yard.
/// </summary>
public sealed class LightingScenarios : Component
{
    public bool DayFirst { get; set; }

    public int Count => 2;

    /// <summary>Switches to a lighting and always calls <c>onComplete</c>, because the screen stays dark until then.</summary>
    public void Load(int scenario, Action? onComplete)
    {
        Get<LevelInfo>()!.ShowLight(scenario == (DayFirst ? 1 : 0));
        onComplete?.Invoke();
    }
}
