using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Switches the yard (the scene behind the menu, where the player's vehicles stand) between day and night, while the screen
/// is dark.
/// </summary>
public sealed class LightmapLoader : Component
{
    LightingScenarios? lld;

    /// <summary>Index of the lighting that was requested last.</summary>
    int current;
    bool toggling;

    protected override void OnFirstFrame() => StartRoutine(Begin());

    IEnumerator Begin()
    {
        while (GameStateManager.loadedLevelS != LevelList.Menu)
            yield return null;
        LoadLightmap(current, static () => Log.Info("Loaded 0"));
    }

    /// <summary>Switches to the lighting with this index, or to the next one for -1.</summary>
    public void CycleLightmap(int id)
    {
        if (toggling || id == current || Link() is not { } scenarios)
            return;
        current =
            id != -1 ? id
            : current + 1 < scenarios.Count ? current + 1
            : 0;
        toggling = true;
        Notices.Current?.InTheDark(
            done => LoadLightmap(current, done),
            () =>
            {
                Log.Info($"Loaded {current}");
                toggling = false;
            }
        );
    }

    void LoadLightmap(int id, Action? onComplete) => Link()?.Load(id, onComplete);

    LightingScenarios? Link() => lld != null ? lld : lld = Get<LightingScenarios>();
}
