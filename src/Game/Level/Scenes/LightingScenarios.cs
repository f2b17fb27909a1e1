namespace Vostrane.Game;

/// <summary>
/// Switches a scene between day and night: sun or moon, sky, fog and stars. Lighting index 0 is night in levels, but day in
/// the scene behind the menu (the yard).
/// </summary>
public sealed class LightingScenarios : Component
{
    public bool DayFirst { get; set; }

    public int Count => 2;

    /// <summary>
    /// Switches to the lighting with this index. Always calls <c>onComplete</c>, because the caller may keep the screen dark
    /// until then.
    /// </summary>
    public void Load(int scenario, Action? onComplete)
    {
        Get<LevelInfo>()!.ShowLight(scenario == (DayFirst ? 1 : 0));
        onComplete?.Invoke();
    }
}
