namespace Vostrane.Game;

/// <summary>Switches its object off in levels, so that it exists only in the menu.</summary>
public sealed class MenuDisabler : Component
{
    protected override void OnFirstFrame() =>
        Object.Active = GameStateManager.loadedLevelNameS == "menu";
}
